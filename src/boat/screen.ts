/** The boat mode, as the other folders use it. */

import { news, operation } from "../base/operation";

/** Opens the boat mode unless it is open: the boat can move, and STOP must be at hand. */
export const bringStop = operation("bringStop", (): void => {});
export const closeBoatMode = operation("closeBoatMode", (): void => {});
/** Closes the side panels of the boat mode. */
export const closeSides = operation("closeSides", (): void => {});
/** The boat mode is about to open: listeners close what covers the page. */
export const boatModeOpens = news();
export const boatModeOpened = news();

export type SidePanel = "#qPanel" | "#qSettings";
/** A side panel was asked for, or closed by its own button. */
export const sideSwitched = news<[panel: SidePanel]>();
