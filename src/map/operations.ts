/** What other rooms ask of the bottom map and its drawer. */

import { operation } from "../base/operation";

/** The bottom map: full redraw, overlays only, gesture frame with a full redraw soon after. */
export const drawMap = operation("drawMap", (): void => {});
export const compose = operation("compose", (): void => {});
export const requestGestureRedraw = operation("requestGestureRedraw", (): void => {});
export const drawLegend = operation("drawLegend", (): void => {});
export const closeMapPopup = operation("closeMapPopup", (): void => {});
/** Shows the map modes that the grid has data for. */
export const updateModeButtons = operation("updateModeButtons", (): void => {});
/** Shows what belongs to the features that are on. */
export const updateOptionControls = operation("updateOptionControls", (): void => {});
/** Opens or closes the options drawer. */
export const menuOpen = operation("menuOpen", (_open: boolean): void => {});
/** Empties the map's canvases: there is no grid. */
export const clearMap = operation("clearMap", (): void => {});
