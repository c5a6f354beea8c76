/** What other rooms ask of the recorded sonar. */

import { operation } from "../base/operation";
import type { LoadedScan, Snag } from "../scan/records";
import type { EchoPane } from "./state";

/** The recorded sonar: build anew, build in the background, paint again. */
export const renderEcho = operation((): void => {});
export const rebuildEcho = operation((): void => {});
export const drawEcho = operation((): void => {});
/** One pane; only `drawEcho` calls it. */
export const drawEchoPane = operation((_pane: EchoPane): void => {});
/** The chart of the hours and depths of all fish, while its card is shown. */
export const drawFishDepthChart = operation((): void => {});
/** Cuts the shown window, or a kept picture of the trip, out to end at this time; false when it doesn't cover it. */
export const echoSlice = operation((_t: number): boolean => false);
export const echoFromCache = operation((_t: number): boolean => false);
/** Branches, stumps and the like in a scan's recorded sonar. */
export const detectSnags = operation((_scan: LoadedScan): Snag[] => []);
export const drawSnagMark = operation(
  (_ctx: CanvasRenderingContext2D, _x: number, _y: number, _label: string, _left?: boolean): void => {},
);
/** Weak echoes are to be lifted, or no longer: sonar pictures and buttons follow. */
export const toneChanged = operation((): void => {});
/** Fits the map, and the sonar below or beside it, to the room they have. */
export const relayoutEcho = operation((): void => {});
