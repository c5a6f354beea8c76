/** Events about the places at the water. */

import { news } from "../base/operation";

/** Another place is being opened: nothing of it is shown yet. */
export const placeOpened = news();
/** The angler begins at a new place. */
export const placeMade = news();
