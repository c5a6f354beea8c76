/** What other rooms ask of the boat's own map. */

import { operation } from "../base/operation";

/** Repaints the boat's own map. */
export const requestBoatMap = operation((): void => {});
/** A notice over the boat's map; empty takes it away. */
export const boatToast = operation((_text: string, _shownFor?: number): void => {});
