/**
 * The boat's own map: its metric frame and camera. The depth grid has a frame of its own: points are converted
 * between the two through degrees.
 */

import { app } from "../app/state";
import { Tablet, type TabletFix } from "../app/tablet";
import { type LatLon, METRES_PER_DEGREE, metresPerLon } from "../base/geo";
import { operation } from "../base/operation";
import { type DepthGrid, filledDepthAt } from "../scan/grid";
import { Auto } from "./auto";
import { Course } from "./course";
import { Live } from "./live";
import { planDropped } from "./news";

/** Limits of the zoom, in metres a pixel. */
const FINEST = 0.03;
const COARSEST = 300;
/** The frame's origin was only guessed until the boat tells its position: it moves there when that is farther away, in metres. */
const FAR = 2000;

/** Repaints the map. */
export const requestBoatMap = operation("requestBoatMap", (): void => {});

/** A point of the map in canvas pixels. */
export type CanvasPoint = [x: number, y: number];

export const distance = (a: CanvasPoint, b: CanvasPoint) => Math.hypot(b[0] - a[0], b[1] - a[1]);

/** Scale in metres per pixel until something is shown or the angler zooms. */
export const UNTOUCHED_SCALE = 0.5;

export const AM = {
  /** The tablet's position, under its published name. */
  get me(): TabletFix | null {
    return Tablet.fix;
  },
  set me(fix) {
    Tablet.fix = fix;
  },

  /** Origin in degrees, NaN before the first position; whether the boat has confirmed it; metres per degree. */
  lat0: Number.NaN,
  lon0: Number.NaN,
  fromBoat: false,
  kx: 1,
  ky: METRES_PER_DEGREE,

  /** Middle of the view in metres, and whether it follows the boat. */
  cx: 0,
  cy: 0,
  follow: true,
  /** Metres a pixel, and the turn in radians; a positive one turns the map counterclockwise. */
  mpp: UNTOUCHED_SCALE,
  rot: 0,
  /** Size of the canvas in pixels, as painted last. */
  W: 0,
  H: 0,
  /** What is shown: depths or hardness of the bottom, lines, quality of the link. */
  showDepth: true,
  showHard: false,
  showLines: true,
  showLink: false,
  /** The fingers on the map in the order of pressing, each with its position on the canvas. */
  ptr: new Map<number, [number, number]>(),
  /** The boat's way, in metres; the newest point is the last one. */
  trail: [] as [number, number][],
  /** Two rings around a point, for 5 s from `t` by `steadyNow`, `dy` pixels above it. */
  _flash: null as { la: number; lo: number; t: number; dy: number } | null,

  /**
   * Saving of the tiles around the middle of the view: whether it is under way, whether it is to be aborted, the middle of the
   * last complete save, and when the last one failed, by `steadyNow`.
   */
  _saving: false,
  _abort: false,
  _saved: null as LatLon | null,
  _noNet: Number.NEGATIVE_INFINITY,

  xy: (lat: number, lon: number): [number, number] => [(lon - AM.lon0) * AM.kx, (lat - AM.lat0) * AM.ky],
  ll: (x: number, y: number) => ({ lat: AM.lat0 + y / AM.ky, lon: AM.lon0 + x / AM.kx }),

  /** Metres → pixels of the canvas, and back. */
  toS(x: number, y: number): [number, number] {
    const [cos, sin] = [Math.cos(AM.rot), Math.sin(AM.rot)];
    const [dx, dy] = [x - AM.cx, y - AM.cy];
    return [AM.W / 2 + (cos * dx - sin * dy) / AM.mpp, AM.H / 2 - (sin * dx + cos * dy) / AM.mpp];
  },
  toW(px: number, py: number): [number, number] {
    const [cos, sin] = [Math.cos(AM.rot), Math.sin(AM.rot)];
    const [u, v] = [(px - AM.W / 2) * AM.mpp, (AM.H / 2 - py) * AM.mpp];
    return [AM.cx + cos * u + sin * v, AM.cy - sin * u + cos * v];
  },

  /** Zooms and turns the map so that what lay under `from` then lies under `to`. */
  zoomAt(from: readonly [number, number], to: readonly [number, number], factor: number, turn: number): void {
    if (!Number.isFinite(AM.lat0)) return;
    const before = AM.toW(...from);
    AM.mpp = Math.max(FINEST, Math.min(COARSEST, AM.mpp * factor));
    AM.rot += turn;
    const after = AM.toW(...to);
    AM.cx += before[0] - after[0];
    AM.cy += before[1] - after[1];
    if (Math.abs(to[0] - from[0]) + Math.abs(to[1] - from[1]) > 2) AM.follow = false;
    requestBoatMap();
  },

  setFollow(on: boolean): void {
    AM.follow = on;
    const { lastPosition } = Auto;
    if (on && lastPosition) [AM.cx, AM.cy] = AM.xy(lastPosition.lat, lastPosition.lon);
    requestBoatMap();
  },

  /** Centres the map on a point, and no longer follows the boat. */
  goTo(lat: number, lon: number): void {
    if (!Number.isFinite(AM.lat0)) return;
    AM.follow = false;
    [AM.cx, AM.cy] = AM.xy(lat, lon);
    requestBoatMap();
  },

  /** The first position sets the frame's origin; the boat's first one confirms or moves it. After that it stays. */
  origin(lat: number, lon: number, fromBoat: boolean): void {
    const known = Number.isFinite(AM.lat0);
    if (known && (AM.fromBoat || !fromBoat || Math.hypot(...AM.xy(lat, lon)) <= FAR)) {
      AM.fromBoat ||= fromBoat;
      return;
    }
    Object.assign(AM, {
      lat0: lat,
      lon0: lon,
      kx: metresPerLon(lat),
      cx: 0,
      cy: 0,
    });
    AM.fromBoat = fromBoat;
    AM.trail = [];
    // The drawn area and its route are in metres of the old frame.
    if (known) dropPlan();
  },
};

/** The middle of the boat's map, or else where the bottom map lies. */
export function positionOfMap(): LatLon | null {
  if (Number.isFinite(AM.lat0)) return AM.ll(AM.cx, AM.cy);
  const { grid } = app;
  return grid && Number.isFinite(grid.lat0) ? { lat: grid.lat0, lon: grid.lon0 } : null;
}

/** The bottom that it shows: the bottom map's grid, and over it the one that the boat is measuring. */
export function shownGrids(): DepthGrid[] {
  const { grid } = app;
  const { S2 } = Live;
  return [...(grid && !grid.empty ? [grid] : []), ...(S2 ? [S2] : [])];
}

/** Depth at a point of the map, NaN where nothing was measured. */
export function depthOnBoatMap(la: number, lo: number): number {
  const depths = shownGrids().map((grid) => filledDepthAt(grid, la, lo));
  return depths.findLast((depth) => !Number.isNaN(depth)) ?? Number.NaN;
}

/** Transforms the context: a point in metres is then drawn at (x, −y). */
export function drawInMetres(ctx: CanvasRenderingContext2D, ratio: number): void {
  const k = ratio / AM.mpp;
  const [cos, sin] = [Math.cos(AM.rot) * k, Math.sin(AM.rot) * k];
  const east = (ratio * AM.W) / 2 - (cos * AM.cx - sin * AM.cy);
  const south = (ratio * AM.H) / 2 + (sin * AM.cx + cos * AM.cy);
  ctx.setTransform(cos, -sin, sin, cos, east, south);
}

function dropPlan(): void {
  Auto.rect = null;
  Course.planned([]);
  planDropped();
}
