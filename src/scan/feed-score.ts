/** Rates every cell of the depth grid for baiting: an edge close by, a hard bottom, no weed, not too shallow. */

import { blurNaN } from "./finish";
import { type DepthGrid, type Layer, latitudeOf, longitudeOf } from "./grid";
import { knownValues, percentile } from "./order";

export interface FeedSpot {
  /** Column and row of the cell, its local position and its coordinates. */
  i: number;
  k: number;
  x: number;
  y: number;
  la: number;
  lo: number;
  /** Depth in metres, slope in degrees. */
  d: number;
  sl: number;
  /** Shares of edge, hard bottom and weed, 0 to 1. */
  e: number;
  h: number;
  w: number;
  /** The score as a share of the best spot's. */
  sc: number;
}

export interface FeedResult {
  /** The layers that the result was computed from. */
  z: Layer;
  h: Layer | null;
  /** 0 to 1 for each cell, NaN without a score. */
  score: Float32Array;
  /** The best spots, best first. */
  top: FeedSpot[];
}

const MOST_SPOTS = 5;
/** Spots lie at least this far apart, in metres. */
const SPACING = 15;
/** A spot below this share of the best one is no recommendation. */
const WORST_SHARE = 0.35;
/** An edge attracts fish around it: its steepness is spread over this many metres. */
const EDGE_REACH = 2;

/** The grid's rating; computed again only when its depth or hardness layer was replaced. */
export function feedScore(grid: DepthGrid): FeedResult {
  for (const rating = rateFeeding(grid); !rating.next().done; );
  return grid._feed!;
}

/** Like `feedScore`, in steps. The result is in `grid._feed`. */
export function* rateFeeding(grid: DepthGrid): Generator<void> {
  const { z, hz, wz, hzlo, wzlo } = grid;
  if (grid._feed && grid._feed.z === z && grid._feed.h === hz) return;
  const raw = new Float64Array(z.length).fill(Number.NaN);
  const terms = {
    e: new Float32Array(z.length),
    h: new Float32Array(z.length),
    w: new Float32Array(z.length),
  };
  if (hz) {
    const edges = edgeGrid(grid);
    yield;
    const steepest = divisor(percentile(knownValues(edges), 0.98));
    const hardRange = divisor(grid.hzhi - hzlo);
    const weedRange = divisor(grid.wzhi - wzlo);
    for (let at = 0; at < z.length; at++) {
      if (Number.isNaN(z[at]) || Number.isNaN(hz[at]) || Number.isNaN(edges[at])) continue;
      const edge = Math.min(1, edges[at] / steepest);
      const hard = share((hz[at] - hzlo) / hardRange);
      const weed = wz && !Number.isNaN(wz[at]) ? share((wz[at] - wzlo) / weedRange) : 0;
      const deepEnough = Math.min(1, Math.max(0.2, (z[at] - 0.5) / 0.7));
      raw[at] = edge ** 0.6 * hard ** 0.8 * (1 - weed) ** 0.7 * deepEnough;
      terms.e[at] = edge;
      terms.h[at] = hard;
      terms.w[at] = weed;
    }
  }
  yield;
  const full = divisor(percentile(knownValues(raw), 0.99));
  const score = new Float32Array(raw.length);
  for (let at = 0; at < raw.length; at++) score[at] = Math.min(1, raw[at] / full);
  grid._feed = { z, h: hz, score, top: bestSpots(grid, raw, terms) };
}

/** How steep it is around each cell, 0 to 1 before the spreading. */
function edgeGrid({ z, s, nx, ny, step }: DepthGrid): Layer {
  const slopes = knownValues(s);
  const usual = percentile(slopes, 0.5);
  const range = divisor(percentile(slopes, 0.95) - usual);
  const steepness = new Float64Array(z.length);
  for (let at = 0; at < z.length; at++) {
    steepness[at] = Number.isNaN(z[at]) ? Number.NaN : share((s[at] - usual) / range);
  }
  return blurNaN(steepness, nx, ny, EDGE_REACH / step);
}

function bestSpots(
  grid: DepthGrid,
  raw: Float64Array,
  terms: Record<"e" | "h" | "w", Float32Array>,
): FeedSpot[] {
  const { nx, step } = grid;
  const free = raw.slice();
  const top: FeedSpot[] = [];
  let best = 0;
  while (top.length < MOST_SPOTS) {
    const at = highest(free);
    if (at < 0) break;
    if (!top.length) best = raw[at];
    if (raw[at] < WORST_SHARE * best) break;
    const i = at % nx;
    const k = (at - i) / nx;
    const x = grid.xmin + i * step;
    const y = grid.ymin + k * step;
    top.push({
      i,
      k,
      x,
      y,
      la: latitudeOf(grid, y),
      lo: longitudeOf(grid, x),
      d: grid.z[at],
      sl: grid.s[at],
      e: terms.e[at],
      h: terms.h[at],
      w: terms.w[at],
      sc: best ? raw[at] / best : 0,
    });
    clearAround(free, grid, i, k);
  }
  return top;
}

/** The first cell with the highest value, −1 when no value is left. */
function highest(values: Float64Array): number {
  let found = -1;
  for (let at = 0; at < values.length; at++) {
    if (values[at] > (found < 0 ? -1 : values[found])) found = at;
  }
  return found;
}

/** Rules out the cells that are closer to a chosen one than the spacing. */
function clearAround(values: Float64Array, { nx, ny, step }: DepthGrid, i: number, k: number): void {
  const reach = SPACING / step;
  const around = Math.ceil(reach);
  for (let row = Math.max(0, k - around); row <= Math.min(ny - 1, k + around); row++) {
    for (let column = Math.max(0, i - around); column <= Math.min(nx - 1, i + around); column++) {
      if (Math.hypot(column - i, row - k) < reach) values[row * nx + column] = Number.NaN;
    }
  }
}

/** Limits to 0 to 1; NaN stays. */
const share = (value: number) => Math.min(1, Math.max(0, value));

/** A range of 0 or NaN becomes 1, so that values can be divided by it. */
const divisor = (value: number) => value || 1;
