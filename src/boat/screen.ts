/** The boat-mode screen, as the rooms below it know it. */

import { news, operation } from "../base/operation";

/** Opens it unless it is open: the boat can move, and STOP must be at hand. */
export const bringStop = operation("bringStop", (): void => {});
export const closeBoatMode = operation("closeBoatMode", (): void => {});
/** Closes its side panels while it is open. */
export const closeSides = operation("closeSides", (): void => {});
/** It stands open. */
export const boatModeOpened = news();
