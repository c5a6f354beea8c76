/** What other rooms ask of the boat-mode screen. */

import { news } from "../base/operation";

export type Side = "#qPanel" | "#qSettings";

/** A side panel of that screen was asked for, or closed by its own button. */
export const sideSwitched = news<[panel: Side]>();
