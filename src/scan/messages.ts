/** Why a file can't become a map, in words for the user. */

import type { Texts } from "../texts";

/** Handed to the readers, so that a worker can use them too. */
export type ScanMessages = Texts["scan"]["errors"];

export const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));
