/** What happens on the boat-mode screen. */

import { news } from "../base/operation";

export type Side = "#qPanel" | "#qSettings";

/** Nothing else may cover the page now. */
export const boatModeOpens = news();
/** A side panel was asked for, or closed by its own button. */
export const sideSwitched = news<[panel: Side]>();
