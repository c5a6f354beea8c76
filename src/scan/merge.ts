/** Joins the shown scans to one track in a local frame, chooses the lattice, and makes the grid from the gridded job. */

import { METRES_PER_LAT, metresPerLon } from "../base/geo";
import { unfinished } from "./finish";
import {
  type DepthGrid,
  eastOf,
  type Frame,
  type GridJob,
  type GridSet,
  type Lattice,
  northOf,
} from "./grid";
import { knownValues } from "./order";
import type { LoadedScan, ScanPoint } from "./records";
import { splitTrips } from "./trips";

/** The grid reaches this far beyond the track, in metres. */
const MARGIN = 6;
/** The longer side is divided into this many cells, or fewer so that none is smaller than the smallest, in metres. */
const MOST_CELLS = 300;
const SMALLEST_CELL = 0.5;
/** Points that are read, or written, before the page may go on with something else. */
const READ_AT_ONCE = 50_000;
const WRITTEN_AT_ONCE = 20_000;

export interface Merge {
  job: GridJob;
  /** Makes the grid from the gridded job; until then the points of the scans stay as the shown grid needs them. */
  fin: (set: GridSet) => DepthGrid;
  /** The same in steps. From the first step on, the points fit only the new grid. */
  finSteps: (set: GridSet) => Generator<void, DepthGrid>;
}

/** The shown scans one after the other. */
interface Track {
  shown: LoadedScan[];
  pts: ScanPoint[];
  /** How many points each scan has here: it may lose some before the grid is made. */
  sizes: number[];
}

/** The track with its points as the arrays that the worker needs. */
interface JoinedScans extends Track {
  read: ReturnType<typeof layersOf>;
}

/** A track in its frame, on its lattice. */
export interface PlacedTrack {
  frame: Frame;
  job: GridJob;
}

/** `tripGap` is the pause in ms after which a new trip begins. */
export const mergeScans = (scans: readonly LoadedScan[], tripGap: number): Merge =>
  mergeJoined(joinScans(scans), tripGap);

export const isShown = ({ on, prep }: LoadedScan) => on && prep.pts.length > 0;

export function joinedTrack(scans: readonly LoadedScan[]): Track {
  const shown = scans.filter(isShown);
  if (!shown.length) throw new Error("Turn on at least one scan.");
  // `flatMap` would take ten times as long.
  const pts = ([] as ScanPoint[]).concat(...shown.map((scan) => scan.prep.pts));
  return { shown, pts, sizes: shown.map((scan) => scan.prep.pts.length) };
}

export function joinScans(scans: readonly LoadedScan[]): JoinedScans {
  const track = joinedTrack(scans);
  const read = layersOf(track.pts.length);
  readPoints(track.pts, read, 0, track.pts.length);
  return { ...track, read };
}

/** Like `joinScans`, for years of scans: `breathe` lets the page respond between the parts. */
export async function joinInParts(
  scans: readonly LoadedScan[],
  breathe: () => Promise<void>,
): Promise<JoinedScans> {
  const track = joinedTrack(scans);
  const { length } = track.pts;
  const read = layersOf(length);
  for (let from = 0; from < length; from += READ_AT_ONCE) {
    if (from) await breathe();
    readPoints(track.pts, read, from, Math.min(length, from + READ_AT_ONCE));
  }
  return { ...track, read };
}

export const mergeJoined = (joined: JoinedScans, tripGap: number): Merge =>
  mergePlaced(joined, placed(joined), tripGap);

export function mergePlaced(
  { shown, pts, sizes }: Track,
  { frame, job }: PlacedTrack,
  tripGap: number,
): Merge {
  const temperatures = shown.map((scan) => scan.prep.temp).filter((temp) => !Number.isNaN(temp));
  const drop = sum(shown.map((scan) => scan.prep.dropSpike));

  function* finSteps(set: GridSet): Generator<void, DepthGrid> {
    const { cur, rawH, rawW, rawM, rawE, cd, dmin, dmax, finished } = set;
    const { nx, ny, step, xmin, ymin } = job;
    writeScans(pts, shown, sizes);
    for (let from = 0; from < pts.length; from += WRITTEN_AT_ONCE) {
      yield;
      writeValues(pts, job, set, from, Math.min(pts.length, from + WRITTEN_AT_ONCE));
    }
    yield;
    return {
      ...unfinished(cur),
      ...frame,
      nx,
      ny,
      step,
      xmin,
      ymin,
      filledRaw: cur,
      rawH,
      rawW,
      rawM,
      rawE,
      pts,
      trips: splitTrips(pts, tripGap),
      dmin,
      dmax,
      clo: dmin,
      chi: dmax,
      temp: temperatures.length ? sum(temperatures) / temperatures.length : Number.NaN,
      dist: cd[cd.length - 1],
      area: knownValues(cur).length * step ** 2,
      n: shown.length,
      drop,
      total: pts.length + drop,
      ...finished,
    };
  }
  const fin = (set: GridSet) => {
    const steps = finSteps(set);
    let step = steps.next();
    while (!step.done) step = steps.next();
    return step.value;
  };
  return { job, fin, finSteps };
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

const layersOf = (n: number) => ({
  xs: new Float64Array(n),
  ys: new Float64Array(n),
  ts: new Float64Array(n),
  br: new Uint8Array(n),
  d: new Float64Array(n),
  h: new Float64Array(n),
  w: new Float64Array(n),
  m: new Float64Array(n),
  e: new Float64Array(n),
});

/** Reads the points into arrays, once: the objects are scattered in the memory, and slow to go through again and again. */
function readPoints(
  pts: readonly ScanPoint[],
  { xs, ys, ts, br, d, h, w, m, e }: JoinedScans["read"],
  from: number,
  to: number,
): void {
  for (let i = from; i < to; i++) {
    const point = pts[i];
    xs[i] = point.lo;
    ys[i] = point.la;
    ts[i] = point.t;
    br[i] = point.seg ? 1 : 0;
    d[i] = point.d;
    h[i] = point.h;
    w[i] = point.w;
    m[i] = point.m;
    e[i] = point.e;
  }
}

/** Puts the track into its local frame. The degrees in its arrays become metres. */
export function placed({ read, sizes }: JoinedScans): PlacedTrack {
  const { xs, ys, ts, br, d, h, w, m, e } = read;
  let first = 0;
  for (const size of sizes) {
    br[first] = 1;
    first += size;
  }
  const frame = frameAround(xs, ys);
  // The map shows mud only beside hardness.
  const hard = hasValue(h);
  const job = {
    ...latticeAround(xs, ys),
    xs,
    ys,
    ts,
    br,
    d,
    h: hard ? h : null,
    w: hard ? w : null,
    m: hard && hasValue(m) ? m : null,
    e: hasValue(e) ? e : null,
  };
  return { frame, job };
}

/** The frame that has the middle of these points as its origin. The degrees in both arrays become metres of the frame. */
function frameAround(longitudes: Float64Array, latitudes: Float64Array): Frame {
  const lon0 = mean(longitudes);
  const lat0 = mean(latitudes);
  const frame = { lat0, lon0, kx: metresPerLon(lat0), ky: METRES_PER_LAT };
  for (let i = 0; i < longitudes.length; i++) {
    longitudes[i] = eastOf(frame, longitudes[i]);
    latitudes[i] = northOf(frame, latitudes[i]);
  }
  return frame;
}

function mean(values: Float64Array): number {
  let total = 0;
  for (let i = 0; i < values.length; i++) total += values[i];
  return total / values.length;
}

const hasValue = (values: Float64Array) => values.some((value) => !Number.isNaN(value));

function latticeAround(xs: Float64Array, ys: Float64Array): Lattice {
  const [xmin, width] = widened(xs);
  const [ymin, height] = widened(ys);
  const step = Math.max(SMALLEST_CELL, Math.max(width, height) / MOST_CELLS);
  return { step, nx: Math.ceil(width / step) + 1, ny: Math.ceil(height / step) + 1, xmin, ymin };
}

/** Where the values begin and how far they reach, with the margin. */
function widened(values: Float64Array): [from: number, length: number] {
  let least = Number.POSITIVE_INFINITY;
  let greatest = Number.NEGATIVE_INFINITY;
  for (let i = 0; i < values.length; i++) {
    if (values[i] < least) least = values[i];
    if (values[i] > greatest) greatest = values[i];
  }
  return [least - MARGIN, greatest + MARGIN - (least - MARGIN)];
}

function writeScans(pts: readonly ScanPoint[], scans: readonly LoadedScan[], sizes: readonly number[]): void {
  let i = 0;
  for (let number = 0; number < scans.length; number++) {
    for (let k = 0; k < sizes[number]; k++, i++) {
      pts[i].first = k === 0;
      pts[i].sc = scans[number];
    }
  }
}

function writeValues(
  pts: readonly ScanPoint[],
  { xs, ys, br }: GridJob,
  set: GridSet,
  from: number,
  to: number,
): void {
  const { hn, wn, mn, dl, hl, wl, ml, cd } = set;
  for (let i = from; i < to; i++) {
    const point = pts[i];
    point.br = br[i] === 1;
    point.x = xs[i];
    point.y = ys[i];
    point.cd = cd[i];
    point.dl = dl[i];
    if (hn) point.hn = hn[i];
    if (wn) point.wn = wn[i];
    if (mn) point.mn = mn[i];
    if (hl) point.hl = hl[i];
    if (wl) point.wl = wl[i];
    if (ml) point.ml = ml[i];
  }
}
