/** What other rooms ask of the places at the water. */

import { operation } from "../base/operation";

/** Makes a place current and gathers its scans; settles once they are on the map. */
export const openPlace = operation("openPlace", (_id: string): Promise<unknown> => Promise.resolve());
