/** What the readers tell the user when a file can't become a map. Handed to them, so that a worker can use them too. */

import type { Texts } from "../texts";

export type ScanMessages = Texts["scan"]["errors"];
