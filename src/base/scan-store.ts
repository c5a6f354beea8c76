/** The device's scan store: recordings and downloaded scans, each under a text key whose prefix tells what it is. */

import { database } from "./database";

export const idbDo = database("qlm-skeny", "zip");
