/** What other rooms ask of the recorded sonar. */

import { news, operation } from "../base/operation";
import type { LoadedScan, Snag } from "../scan/records";
import type { EchoPane } from "./state";

/** The recorded sonar: build anew, build in the background, paint again. */
export const renderEcho = operation("renderEcho", (): void => {});
export const rebuildEcho = operation("rebuildEcho", (): void => {});
export const drawEcho = operation("drawEcho", (): void => {});
/** One pane; only `drawEcho` calls it. */
export const drawEchoPane = operation("drawEchoPane", (_pane: EchoPane): void => {});
/** The chart of the hours and depths of all fish, while its card is shown. */
export const drawFishDepthChart = operation("drawFishDepthChart", (): void => {});
/** Cuts the shown window, or a kept picture of the trip, out to end at this time; false when it doesn't cover it. */
export const echoSlice = operation("echoSlice", (_t: number): boolean => false);
export const echoFromCache = operation("echoFromCache", (_t: number): boolean => false);
/** Branches, stumps and the like in a scan's recorded sonar. */
export const detectSnags = operation("detectSnags", (_scan: LoadedScan): Snag[] => []);
export const drawSnagMark = operation(
  "drawSnagMark",
  (_ctx: CanvasRenderingContext2D, _x: number, _y: number, _label: string, _left?: boolean): void => {},
);
/** A scan has got its sonar: what all its pictures need is measured while the map is made. */
export const sonarRead = news<[LoadedScan]>();
/** Weak echoes are to be lifted, or no longer: sonar pictures and buttons follow. */
export const toneChanged = news();
/** Fits the map, and the sonar below or beside it, to the room they have. */
export const relayoutEcho = news();
