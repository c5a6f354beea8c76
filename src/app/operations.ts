/**
 * Operations that rooms call across the house. Each begins empty; the room that performs it, and later ones that add a
 * step, extend it from their set-up. So an early subject reaches a later one without importing it.
 */

import { extensible } from "../base/extensible";

/** The bottom map: full redraw, overlays only, gesture frame with a full redraw soon after. */
export const drawMap = extensible((): void => {});
export const compose = extensible((): void => {});
export const requestGestureRedraw = extensible((): void => {});
/** Sizes the map box for the current grid. */
export const layoutMap = extensible((): void => {});
export const drawLegend = extensible((): void => {});
/** Shows the map modes that the grid has data for. */
export const updateModeButtons = extensible((): void => {});
/** Opens or closes the options drawer. */
export const menuOpen = extensible((_open: boolean): void => {});

/** The grid from the shown scans, at once or in the worker. */
export const rebuild = extensible((): void => {});
export const rebuildAsync = extensible((): Promise<void> => Promise.resolve());
/** Moves the replay cursor; `throttle` limits the figures beside it while dragging. */
export const setPlay = extensible((_t: number, _throttle?: boolean): void => {});
export const pausePlayback = extensible((): void => {});

/** The recorded sonar: build anew, build in the background, paint again. */
export const renderEcho = extensible((): void => {});
export const rebuildEcho = extensible((): void => {});
export const drawEcho = extensible((): void => {});

export const renderPinList = extensible((): void => {});
/** Sends pins and settings to the account. */
export const pushAccountState = extensible((): void => {});
/** Says why something needs an approved account. */
export const showAccessNotice = extensible((): void => {});
/** Repaints the boat's own map. */
export const requestBoatMap = extensible((): void => {});
/** Draws the 3-D scene again while it is open. */
export const build3dScene = extensible((): void => {});
/** The boat or the tablet has moved. */
export const boatMoved = extensible((_la: number, _lo: number): void => {});
