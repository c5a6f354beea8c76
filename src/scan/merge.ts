/** Joins the shown scans to one track in a local frame, chooses the lattice, and makes the grid once it is gridded. */

import { METRES_PER_LAT, metresPerLon } from "../base/geo";
import { unfinished } from "./finish";
import type { DepthGrid, Frame, GridJob, GridSet, Lattice } from "./grid";
import { normaliseByDepth } from "./levelling";
import { knownValues, percentile } from "./order";
import type { LoadedScan, ScanPoint } from "./records";
import { splitTrips } from "./trips";

/** The grid reaches this far beyond the track, in metres. */
const MARGIN = 6;
/** The longer side is divided into so many cells, but none is smaller than the smallest, in metres. */
const MOST_CELLS = 300;
const SMALLEST_CELL = 0.5;
/** A longer step between two soundings is an error of the position: no boat covers it, in metres. */
const LONGEST_STEP = 5;

export interface Merge {
  job: GridJob;
  /** Makes the grid from the gridded job; until then the points of the scans stay as the shown grid needs them. */
  fin: (set: GridSet) => DepthGrid;
}

/** `tripGap` is the pause in ms after which a new trip begins. */
export function mergeScans(scans: readonly LoadedScan[], tripGap: number): Merge {
  const shown = scans.filter((scan) => scan.on && scan.prep.pts.length > 0);
  if (!shown.length) throw new Error("Turn on at least one scan.");
  const pts = shown.flatMap((scan) => scan.prep.pts);
  const sizes = shown.map((scan) => scan.prep.pts.length);
  const frame = frameOf(pts);
  const job = jobOf(pts, sizes, frame);
  const temperatures = shown.map((scan) => scan.prep.temp).filter((temp) => !Number.isNaN(temp));
  const drop = sum(shown.map((scan) => scan.prep.dropSpike));

  const fin = ({ cur, rawH, rawW, rawM, rawE, finished, ...levelled }: GridSet): DepthGrid => {
    const { nx, ny, step, xmin, ymin } = job;
    writeScans(pts, shown, sizes);
    writeValues(pts, job, levelled);
    const dist = writeDistances(pts);
    const depths = job.d.slice();
    const dmin = percentile(depths, 0.005);
    const dmax = percentile(depths, 0.995);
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
      dist,
      area: knownValues(cur).length * step ** 2,
      n: shown.length,
      drop,
      total: pts.length + drop,
      ...finished,
    };
  };
  return { job, fin };
}

const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);

function frameOf(pts: readonly ScanPoint[]): Frame {
  let lat0 = 0;
  let lon0 = 0;
  for (const { la, lo } of pts) {
    lat0 += la;
    lon0 += lo;
  }
  lat0 /= pts.length;
  lon0 /= pts.length;
  return { lat0, lon0, kx: metresPerLon(lat0), ky: METRES_PER_LAT };
}

function jobOf(pts: readonly ScanPoint[], sizes: readonly number[], { lat0, lon0, kx, ky }: Frame): GridJob {
  const n = pts.length;
  const xs = new Float64Array(n);
  const ys = new Float64Array(n);
  const ts = new Float64Array(n);
  const br = new Uint8Array(n);
  const d = new Float64Array(n);
  const h = new Float64Array(n);
  const w = new Float64Array(n);
  const m = new Float64Array(n);
  const e = new Float64Array(n);
  for (let i = 0; i < n; i++) {
    const point = pts[i];
    xs[i] = (point.lo - lon0) * kx;
    ys[i] = (point.la - lat0) * ky;
    ts[i] = point.t;
    br[i] = point.seg ? 1 : 0;
    d[i] = point.d;
    h[i] = point.h;
    w[i] = point.w;
    m[i] = point.m;
    e[i] = point.e;
  }
  let first = 0;
  for (const size of sizes) {
    br[first] = 1;
    first += size;
  }
  // The map shows mud only beside hardness.
  const hard = hasValue(h);
  return {
    ...latticeAround(xs, ys),
    xs,
    ys,
    ts,
    br,
    d,
    hn: hard ? normaliseByDepth(d, h) : null,
    wn: hard ? normaliseByDepth(d, w) : null,
    mn: hard && hasValue(m) ? normaliseByDepth(d, m) : null,
    en: hasValue(e) ? e : null,
  };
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

type Levelled = Pick<GridSet, "dl" | "hl" | "wl" | "ml">;

function writeValues(pts: readonly ScanPoint[], job: GridJob, set: Levelled): void {
  for (let i = 0; i < pts.length; i++) {
    const point = pts[i];
    point.br = job.br[i] === 1;
    point.x = job.xs[i];
    point.y = job.ys[i];
    point.dl = set.dl[i];
    if (job.hn) point.hn = job.hn[i];
    if (job.wn) point.wn = job.wn[i];
    if (job.mn) point.mn = job.mn[i];
    if (set.hl) point.hl = set.hl[i];
    if (set.wl) point.wl = set.wl[i];
    if (set.ml) point.ml = set.ml[i];
  }
}

/** Writes each point's distance along the track and returns the whole length. */
function writeDistances(pts: readonly ScanPoint[]): number {
  let distance = 0;
  for (let i = 0; i < pts.length; i++) {
    const point = pts[i];
    if (!point.br) {
      const dx = point.x - pts[i - 1].x;
      const dy = point.y - pts[i - 1].y;
      distance += Math.min(LONGEST_STEP, Math.sqrt(dx * dx + dy * dy));
    }
    point.cd = distance;
  }
  return distance;
}
