/** What other rooms ask of the boat-mode screen. */

import { news, operation } from "../base/operation";

export type Side = "#qPanel" | "#qSettings";

/** Closes the side panels of the boat-mode screen while that is open. */
export const closeSides = operation("closeSides", (): void => {});
/** A side panel of that screen was asked for, or closed by its own button. */
export const sideSwitched = news<[panel: Side]>();
/** Writes into the autopilot panel's message line; empty hides it. */
export const panelMessage = operation("panelMessage", (_text: string): void => {});
