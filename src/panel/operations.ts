/** What other rooms ask of the boat-mode screen. */

import { operation } from "../base/operation";

/** Closes the side panels of the boat-mode screen while that is open. */
export const closeSides = operation((): void => {});
/** Writes into the autopilot panel's message line; empty hides it. */
export const panelMessage = operation((_text: string): void => {});
