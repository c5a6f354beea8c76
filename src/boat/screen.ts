/** The boat-mode screen, as the other rooms know it. */

import { news, operation } from "../base/operation";

/** Opens it unless it is open: the boat can move, and STOP must be at hand. */
export const bringStop = operation("bringStop", (): void => {});
export const closeBoatMode = operation("closeBoatMode", (): void => {});
/** Closes its side panels while it is open. */
export const closeSides = operation("closeSides", (): void => {});
/** It is about to open: nothing else may cover the page now. */
export const boatModeOpens = news();
/** It stands open. */
export const boatModeOpened = news();

export type SidePanel = "#qPanel" | "#qSettings";
/** A side panel was asked for, or closed by its own button. */
export const sideSwitched = news<[panel: SidePanel]>();
