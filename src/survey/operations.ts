/** What other rooms ask of the scans and their grid. */

import { operation } from "../base/operation";

/** The grid from the shown scans, made in the worker. Whoever waits for it calls `rebuildAwaited`. */
export const rebuild = operation("rebuild", (): void => {});
/** The shown grid follows the slider of the smoothing, as soon as the worker has it. */
export const smoothAnew = operation("smoothAnew", (): void => {});
/** Fills the card of the best feeding spots from the grid's result, unless it shows that one already. */
export const renderFeedList = operation("renderFeedList", (): void => {});
/** The boat has moved. */
export const boatMoved = operation("boatMoved", (): void => {});
