/** What other rooms ask of the 3-D view. */

import { operation } from "../base/operation";

/** Moves the boat of the 3-D view to the replay cursor. */
export const update3dBoat = operation("update3dBoat", (): void => {});
/** Draws the 3-D scene again while it is open. */
export const build3dScene = operation("build3dScene", (): void => {});
