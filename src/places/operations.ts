/** What other rooms ask of the places at the water. */

import { news, operation } from "../base/operation";

/** Makes a place current and gathers its scans; settles once they are on the map. */
export const openPlace = operation("openPlace", (_id: string): Promise<unknown> => Promise.resolve());

/** Another place is being opened: nothing of it is shown yet. */
export const placeOpened = news();
/** The angler begins at a new place. */
export const placeMade = news();
