/** What the recorded sonar shows at the moment. The builder writes it, and everything that is drawn over the picture reads it. */

import { app } from "../app/state";
import type { RecordedTrip } from "../scan/records";

/** Per column of a picture: depth of the bottom, its hardness from 0 to 1, and the second echo's strength. */
export interface EchoColumns {
  colB: Float32Array;
  colH: Float32Array;
  /** Null while the second echo isn't shown. */
  colE2: Float32Array | null;
}

/** A wide picture that windows of one length are cut from. */
export interface EchoStrip extends EchoColumns {
  /** Times of its edges, its width and that of a window in device pixels, length of a window in ms. */
  xa: number;
  xb: number;
  pw: number;
  vpw: number;
  win: number;
}

export type EchoRange = "auto" | "lock" | "full";

export interface EchoState extends EchoColumns {
  /** Depths at the top and the foot. */
  y0: number;
  y1: number;
  /** Depth that no zoom goes beyond. */
  deepest: number;
  /** The zoom that it was built for, as in `echo`. */
  zoomSpan: number;
  zoomTop: number;
  range: EchoRange;
  /** Times at the left and the right edge, and between them. */
  ta: number;
  tb: number;
  span: number;
  r: RecordedTrip;
  /** A window of the trip, cut from the strip `X`. */
  live: boolean;
  X?: EchoStrip;
  /** The picture's first column that is shown. */
  from: number;
  /** Made from sonar, recorded or computed. */
  son: boolean;
}

export interface EchoPane {
  cv: HTMLCanvasElement;
  ctx: CanvasRenderingContext2D;
  main: boolean;
  /** In sight, or nearly so. */
  near: boolean;
  /** Key of its palette. */
  pal(): string;
  /** The whole picture as it was built, and the one that is shown: the same, or a window of it that fingers stretch. */
  full: HTMLCanvasElement | null;
  img: HTMLCanvasElement | null;
}

/** The sonar's own settings on the page. */
export type EchoSwitchId = "eFish" | "eHardLine";
export type EchoChoiceId =
  | "eGain"
  | "eNoise"
  | "eView"
  | "eRange"
  | "eBeam"
  | "eSmT"
  | "eSmV"
  | "eSharp"
  | "eFishS"
  | "ePal"
  | "ePal2"
  | "ePal3";

export const echo = {
  /** The current picture. */
  shown: null as EchoState | null,
  /** Filled at the start: the main pane, then the two in other colours. */
  panes: [] as EchoPane[],
  /** Where a pointer hovers over a pane, in its pixels. */
  cursor: null as { cv: HTMLCanvasElement; x: number; y: number } | null,
  /** Zoomed by hand to so many metres, from this depth on; 0 is not zoomed. */
  zoomSpan: 0,
  zoomTop: 0,
};

/** Returns whether the depths were zoomed. */
export function endZoom(): boolean {
  const wasZoomed = echo.zoomSpan > 0;
  Object.assign(echo, { zoomSpan: 0, zoomTop: 0 });
  return wasZoomed;
}

/** Whether a pane is drawn: not while it is hidden or, except for the main pane, scrolled out of sight. */
export const isShown = ({ cv, main, near }: EchoPane) =>
  (main || near) && cv.offsetParent !== null && cv.clientWidth > 0;

/** The trip of the replay. */
export const selectedTrip = (): RecordedTrip | undefined => app.grid?.trips[app.sel];
