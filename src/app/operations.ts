/**
 * Operations that rooms call across the house. Each begins empty; the room that performs it, and later ones that add a
 * step, extend it from their set-up. So an early subject reaches a later one without importing it.
 */

import { extensible } from "../base/extensible";
import type { LoadedScan, Snag } from "../scan/records";

/** The bottom map: full redraw, overlays only, gesture frame with a full redraw soon after. */
export const drawMap = extensible((): void => {});
export const compose = extensible((): void => {});
export const requestGestureRedraw = extensible((): void => {});
export const drawLegend = extensible((): void => {});
export const closeMapPopup = extensible((): void => {});
/** Shows the map modes that the grid has data for. */
export const updateModeButtons = extensible((): void => {});
/** Shows what belongs to the features that are on. */
export const updateOptionControls = extensible((): void => {});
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

/** Paints the live sonar again from what it has shown. */
export const redrawLiveEcho = extensible((): void => {});

export const renderPinList = extensible((): void => {});
/** Sends pins and settings to the account. */
export const pushAccountState = extensible((): void => {});
/** Says why something needs an approved account. */
export const showAccessNotice = extensible((): void => {});
/** Repaints the boat's own map. */
export const requestBoatMap = extensible((): void => {});
/** Empties the map's canvases: there is no grid. */
export const clearMap = extensible((): void => {});
/** Fits the map, and the sonar below or beside it, to the room they have. */
export const relayoutEcho = extensible((): void => {});
/** Cuts the shown window, or a kept picture of the trip, out to end at this time; false when it doesn't cover it. */
export const echoSlice = extensible((_t: number): boolean => false);
export const echoFromCache = extensible((_t: number): boolean => false);
/** Fills the card of the best feeding spots from the grid's result, unless it shows that one already. */
export const renderFeedList = extensible((): void => {});
/** Moves the boat of the 3-D view to the replay cursor. */
export const update3dBoat = extensible((): void => {});
/** Tries the deletions that the account has not heard of. */
export const flushServerDeletes = extensible((): Promise<void> => Promise.resolve());
/** Fills the dialog "My scans" anew while it is open. */
export const renderMyScans = extensible((): void => {});
/** Draws the 3-D scene again while it is open. */
export const build3dScene = extensible((): void => {});
/** The boat or the tablet has moved. */
export const boatMoved = extensible((): void => {});

/** A notice over the boat's map; empty takes it away. */
export const boatToast = extensible((_text: string): void => {});
/** Drops the boat's planned area and route. */
export const clearBoatPlan = extensible((): void => {});
/** Closes the side panels of the boat-mode screen while that is open. */
export const closeSides = extensible((): void => {});
/** Branches, stumps and the like in a scan's recorded sonar. */
export const detectSnags = extensible((_scan: LoadedScan): Snag[] => []);
export const drawSnagMark = extensible(
  (_ctx: CanvasRenderingContext2D, _x: number, _y: number, _label: string, _left?: boolean): void => {},
);
