/** Finds the bottom in each column of a sonar picture: first from the track, then more exactly from the pings. */

import { firstAtOrAfter } from "../base/search";
import type { DepthGrid } from "../scan/grid";
import { knownValues, percentile } from "../scan/order";
import type { Pings, RecordedTrip } from "../scan/records";

interface TimeAxis {
  /** Time at the left edge and across the picture in ms, and its width. */
  ta: number;
  span: number;
  pw: number;
}

/** Points within this time of a column count for it, in ms. */
const AROUND = 500;
/** Points this far outside the picture still count for its greatest depth. */
const MARGIN = 1000;

const columnTime = ({ ta, span, pw }: TimeAxis, x: number) => ta + ((x + 0.5) / pw) * span;

/** 5th and 95th percentile of the track's hardness; null without any. */
const quantiles = new WeakMap<DepthGrid, readonly [number, number] | null>();

export function hardnessRange(grid: DepthGrid): readonly [number, number] | null {
  let range = quantiles.get(grid);
  if (range === undefined) {
    const { pts } = grid;
    const values = new Float64Array(pts.length);
    for (let i = 0; i < pts.length; i++) values[i] = pts[i].hl;
    const known = knownValues(values);
    range = known.length ? [percentile(known, 0.05), percentile(known, 0.95)] : null;
    quantiles.set(grid, range);
  }
  return range;
}

export interface TrackColumns {
  colB: Float32Array;
  colH: Float32Array;
  /** The greatest depth in the picture. */
  deep: number;
}

export function trackColumns(grid: DepthGrid, { i0, i1, maxd }: RecordedTrip, axis: TimeAxis): TrackColumns {
  const { pts } = grid;
  const range = hardnessRange(grid);
  const { ta, span, pw } = axis;
  const colB = new Float32Array(pw);
  const colH = new Float32Array(pw).fill(Number.NaN);
  let deep = 0;
  let at = i0;
  /** Points from `first` up to `end` lie around the column; these are their sums. */
  let first = i0;
  let end = i0;
  let depths = 0;
  let hardness = 0;
  let hard = 0;
  for (let x = 0; x < pw; x++) {
    const time = columnTime(axis, x);
    while (at < i1 && pts[at + 1].t <= time) at++;
    const { t, d } = pts[at];
    if (d > deep && t >= ta - MARGIN && t <= ta + span + MARGIN) deep = d;
    for (; end <= i1 && pts[end].t <= time + AROUND; end++) {
      depths += pts[end].d;
      if (Number.isNaN(pts[end].hl)) continue;
      hardness += pts[end].hl;
      hard++;
    }
    for (; first < end && pts[first].t < time - AROUND; first++) {
      depths -= pts[first].d;
      if (Number.isNaN(pts[first].hl)) continue;
      hardness -= pts[first].hl;
      hard--;
    }
    colB[x] = end > first ? depths / (end - first) : d;
    if (hard && range) colH[x] = (hardness / hard - range[0]) / (range[1] - range[0] || 1);
  }
  return { colB, colH, deep: deep || maxd };
}

/** The last ping at or before each column's time; −1 where it is more than `reach` ms away. */
function pingsBefore(times: Float64Array, axis: TimeAxis, reach: number): Int32Array {
  const pings = new Int32Array(axis.pw);
  let i = Math.max(0, firstAtOrAfter(times, axis.ta) - 1);
  for (let x = 0; x < axis.pw; x++) {
    const time = columnTime(axis, x);
    while (i + 1 < times.length && times[i + 1] <= time) i++;
    pings[x] = Math.abs(times[i] - time) <= reach ? i : -1;
  }
  return pings;
}

function strongest(ping: Uint8Array, dec: Pings["dec"], first: number, last: number): number {
  let peak = 0;
  for (let k = first; k <= last; k++) if (dec[ping[k]] > peak) peak = dec[ping[k]];
  return peak;
}

/** How far the bottom's echo may lie from the track's depth, by how much it exceeds the water, and where its edge begins. */
const SEARCH = 0.4;
const OUT_OF_WATER = 3;
const EDGE = 0.4;
/** The bottom is the median over so many columns to each side, of which at least `MIN_FOUND` must have an echo. */
const SMOOTHING = 3;
const MIN_FOUND = 3;

/** Moves the bottom to where its echo begins, in place. */
export function sharpenBottom(
  colB: Float32Array,
  { t, a, dec, bin }: Pings,
  wp99: number,
  axis: TimeAxis,
): void {
  const half = Math.round(SEARCH / bin);
  const found = new Float32Array(colB.length).fill(Number.NaN);
  const pings = pingsBefore(t, axis, 500);
  for (let x = 0; x < colB.length; x++) {
    if (pings[x] < 0) continue;
    const ping = a[pings[x]];
    const bottom = Math.round(colB[x] / bin);
    if (bottom - half < 2 || bottom + half >= ping.length) continue;
    const peak = strongest(ping, dec, bottom - half, bottom + half);
    if (peak < OUT_OF_WATER * wp99) continue;
    let edge = bottom - half;
    while (edge < bottom + half && dec[ping[edge]] < EDGE * peak) edge++;
    found[x] = edge * bin;
  }

  const around = new Float32Array(2 * SMOOTHING + 1);
  for (let x = 0; x < colB.length; x++) {
    let n = 0;
    for (let i = Math.max(0, x - SMOOTHING); i <= Math.min(colB.length - 1, x + SMOOTHING); i++) {
      if (!Number.isNaN(found[i])) around[n++] = found[i];
    }
    if (n >= MIN_FOUND) colB[x] = around.subarray(0, n).sort()[n >> 1];
  }
}

const SECOND_HALF = 0.06;
/** An echo so many times above the water has the full strength. */
const FULL_STRENGTH = Math.log(15);

/** Strength of the echo at twice the bottom's depth, from 0 to 1; NaN where there is none. */
export function secondEcho(
  colB: Float32Array,
  { t, a, dec, bin }: Pings,
  wp99: number,
  axis: TimeAxis,
): Float32Array {
  const half = Math.round(SECOND_HALF / bin);
  const strengths = new Float32Array(colB.length).fill(Number.NaN);
  const pings = pingsBefore(t, axis, 1000);
  for (let x = 0; x < colB.length; x++) {
    if (pings[x] < 0) continue;
    const ping = a[pings[x]];
    const at = Math.round((2 * colB[x]) / bin);
    if (at - half < 0 || at + half >= ping.length) continue;
    const peak = strongest(ping, dec, at - half, at + half);
    strengths[x] = Math.min(1, Math.log(Math.max(1, peak / wp99)) / FULL_STRENGTH);
  }
  return strengths;
}
