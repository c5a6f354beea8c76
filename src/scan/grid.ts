/** The depth grid: a square lattice of nodes in a local metric frame. Rows run from south to north; NaN is no data. */

import type { StoredPoint } from "../base/geo";
import type { FeedResult } from "./feed-score";
import type { FinishedLayers } from "./finish";
import type { RecordedTrip, ScanPoint } from "./records";
import type { ShapeSet } from "./shapes";

export type Layer = Float64Array;

/** Spreads a palette over the depths that occur. */
export interface StretchCurve {
  /** The depth layer that it was made for, and that layer's range. */
  z: Layer;
  lo: number;
  hi: number;
  /** Depth → position on the palette, and back. */
  t: (depth: number) => number;
  inv: (position: number) => number;
}

/** x = (lon − lon0) · kx metres east, y = (lat − lat0) · ky metres north; node (i, j) is at index j · nx + i. */
export interface Frame {
  lat0: number;
  lon0: number;
  kx: number;
  ky: number;
}

export interface Lattice {
  step: number;
  nx: number;
  ny: number;
  xmin: number;
  ymin: number;
}

export interface DepthGrid extends Frame, Lattice {
  /** Median depth per node with small gaps filled; smoothed for show; smoothed by at least 1.6 m. */
  filledRaw: Layer;
  z: Layer;
  zg: Layer;
  /** Rate of change of the depth east and north (metres per metre), and the slope in degrees. */
  gx: Layer;
  gy: Layer;
  s: Layer;
  zmin: number;
  zmax: number;
  /** Depth colour range of the boat's map. */
  clo: number;
  chi: number;
  /** Hardness, weed, mud and second echo: gridded, then smoothed; null without any value. */
  rawH: Layer | null;
  rawW: Layer | null;
  rawM: Layer | null;
  rawE: Layer | null;
  hz: Layer | null;
  wz: Layer | null;
  mz: Layer | null;
  ez: Layer | null;
  /** 5th and 95th percentile of the smoothed layers. */
  hzlo: number;
  hzhi: number;
  wzlo: number;
  wzhi: number;
  mzlo: number;
  mzhi: number;
  pts: ScanPoint[];
  trips: RecordedTrip[];
  dmin: number;
  dmax: number;
  temp: number;
  dist: number;
  area: number;
  n: number;
  drop: number;
  total: number;
  /** Only on the map without scans. */
  empty?: boolean;
  /** Caches of their owners, keyed on the layers they were computed from. */
  _feed?: FeedResult;
  _shapes?: ShapeSet;
  _ds?: StretchCurve;
}

/** The input of gridding: one element per merged point, plus the lattice. Self-contained, so that a worker can take it. */
export interface GridJob extends Lattice {
  xs: Float64Array;
  ys: Float64Array;
  ts: Float64Array;
  br: Uint8Array;
  d: Float64Array;
  /** Hardness, weed, mud and second echo, as in the points; null without any value. */
  h: Float64Array | null;
  w: Float64Array | null;
  m: Float64Array | null;
  e: Float64Array | null;
  /** In metres. If it is given, the worker finishes the grid as well. */
  smoothing?: number;
}

/** The result of gridding one job: values per point, with the typical one at their depth taken out, then levelled; and the grids. */
export interface GridSet {
  hn: Float64Array | null;
  wn: Float64Array | null;
  mn: Float64Array | null;
  dl: Float64Array;
  hl: Float64Array | null;
  wl: Float64Array | null;
  ml: Float64Array | null;
  el: Float64Array | null;
  cur: Layer;
  rawH: Layer | null;
  rawW: Layer | null;
  rawM: Layer | null;
  rawE: Layer | null;
  /** Track distance of each point from the first one. */
  cd: Float64Array;
  /** The range of depths, without the rarest ones. */
  dmin: number;
  dmax: number;
  /** The rest of the grid, when the job named a smoothing. */
  finished?: FinishedLayers;
}

/** Degrees → metres of the frame. */
export const eastOf = (frame: Frame, lo: number) => (lo - frame.lon0) * frame.kx;
export const northOf = (frame: Frame, la: number) => (la - frame.lat0) * frame.ky;
export const toLocal = (frame: Frame, { la, lo }: StoredPoint) => ({
  x: eastOf(frame, lo),
  y: northOf(frame, la),
});

/** Metres of the frame → degrees. */
export const latitudeOf = (frame: Frame, y: number) => frame.lat0 + y / frame.ky;
export const longitudeOf = (frame: Frame, x: number) => frame.lon0 + x / frame.kx;

/** Index of the node nearest to a local position, −1 outside the lattice. Halves go up, also for negatives. */
export function nodeAt(grid: Lattice, x: number, y: number): number {
  const i = Math.floor((x - grid.xmin) / grid.step + 0.5);
  const j = Math.floor((y - grid.ymin) / grid.step + 0.5);
  return i >= 0 && j >= 0 && i < grid.nx && j < grid.ny ? j * grid.nx + i : -1;
}

/** Depth at a position in degrees, also in the filled gaps; NaN where there is none. */
export function filledDepthAt(grid: DepthGrid, la: number, lo: number): number {
  const node = nodeAt(grid, eastOf(grid, lo), northOf(grid, la));
  return node < 0 ? Number.NaN : grid.zg[node];
}

/** Depth at the nearest node, NaN where there is none. */
export function depthAt(grid: DepthGrid, x: number, y: number): number {
  const node = nodeAt(grid, x, y);
  return node < 0 ? Number.NaN : grid.z[node];
}
