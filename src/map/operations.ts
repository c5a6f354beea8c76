/** What other rooms ask of the bottom map and its drawer. */

import { operation } from "../base/operation";

/** The bottom map: full redraw, overlays only, gesture frame with a full redraw soon after. */
export const drawMap = operation((): void => {});
export const compose = operation((): void => {});
export const requestGestureRedraw = operation((): void => {});
export const drawLegend = operation((): void => {});
export const closeMapPopup = operation((): void => {});
/** Shows the map modes that the grid has data for. */
export const updateModeButtons = operation((): void => {});
/** Shows what belongs to the features that are on. */
export const updateOptionControls = operation((): void => {});
/** Opens or closes the options drawer. */
export const menuOpen = operation((_open: boolean): void => {});
/** Empties the map's canvases: there is no grid. */
export const clearMap = operation((): void => {});
