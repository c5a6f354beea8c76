/**
 * Turns the values along the track into layers of the lattice. Runs in the grid worker, or on the page when there is no
 * worker.
 */

import { finished } from "./finish";
import { type GridJob, type GridSet, type Lattice, type Layer, nodeAt } from "./grid";
import { bell, type Kernel, sumAlongColumns, sumAlongRows } from "./kernel";
import { levelA, normaliseByDepth } from "./levelling";
import { medianOf, percentile } from "./order";

/** Soundings of two passes that differ by more lie on a drop-off, in metres. */
const CROSSING_LIMIT = 0.6;
/** Gaps in the depths are filled this far from a sounding, in metres. */
const FILL_DISTANCE = 3.5;
/** A longer step between two soundings is an error of the position: no boat covers it, in metres. */
const LONGEST_STEP = 5;
/** Width of the bell that fills gaps in the depths, and of the one that spreads an attribute, in metres. */
const FILL_WIDTH = 1.5;
const ATTRIBUTE_WIDTH = 2.5;
/** A node gets an attribute only where the weights of the values around it add up to more. */
const MIN_COUNT = 0.5;

export function gridsOf(job: GridJob): GridSet {
  const { xs, ys, ts, br } = job;
  const normalise = (values: Float64Array | null) => values && normaliseByDepth(job.d, values);
  const level = (values: Float64Array | null) => values && levelA(xs, ys, ts, br, values);
  const spread = (values: Float64Array | null) => values && kgridA(xs, ys, values, job, ATTRIBUTE_WIDTH);
  const dl = levelA(xs, ys, ts, br, job.d, CROSSING_LIMIT);
  const hn = normalise(job.h);
  const wn = normalise(job.w);
  const mn = normalise(job.m);
  const hl = level(hn);
  const wl = level(wn);
  const ml = level(mn);
  const el = level(job.e);
  const depths = job.d.slice();
  const set: GridSet = {
    hn,
    wn,
    mn,
    dl,
    hl,
    wl,
    ml,
    el,
    cur: gridFill(xs, ys, dl, job) ?? new Float64Array(job.nx * job.ny).fill(Number.NaN),
    rawH: spread(hl),
    rawW: spread(wl),
    rawM: spread(ml),
    rawE: spread(el),
    cd: distancesAlong(job),
    dmin: percentile(depths, 0.005),
    dmax: percentile(depths, 0.995),
  };
  if (job.smoothing !== undefined) {
    set.finished = finished({ ...job, ...set, filledRaw: set.cur }, job.smoothing);
  }
  return set;
}

function distancesAlong({ xs, ys, br }: GridJob): Float64Array {
  const distances = new Float64Array(xs.length);
  for (let i = 1; i < xs.length; i++) {
    const step = br[i] ? 0 : Math.hypot(xs[i] - xs[i - 1], ys[i] - ys[i - 1]);
    distances[i] = distances[i - 1] + Math.min(LONGEST_STEP, step);
  }
  return distances;
}

/** The median of the values on each node, small gaps filled from the nodes around; null without any value. */
export function gridFill(
  xs: Float64Array,
  ys: Float64Array,
  values: Float64Array,
  lattice: Lattice,
): Layer | null {
  const { nx, ny, step } = lattice;
  const medians = nodeMedians(xs, ys, values, lattice);
  const sums = new Float64Array(nx * ny);
  const counts = new Float64Array(nx * ny);
  let occupied = 0;
  for (let at = 0; at < medians.length; at++) {
    if (Number.isNaN(medians[at])) continue;
    sums[at] = medians[at];
    counts[at] = 1;
    occupied++;
  }
  if (!occupied) return null;

  const kernel = bell(Math.max(1, FILL_WIDTH / step));
  const smoothSums = smooth(sums, lattice, kernel);
  const smoothCounts = smooth(counts, lattice, kernel);
  const distances = stepsToData(counts, nx);
  const farthest = Math.ceil(FILL_DISTANCE / step);
  for (let at = 0; at < medians.length; at++) {
    if (counts[at] || distances[at] > farthest || smoothCounts[at] <= 0.0001) continue;
    medians[at] = smoothSums[at] / smoothCounts[at];
  }
  return medians;
}

/** The mean of the values around each node, weighted by a bell of this width in metres; NaN away from all values. */
export function kgridA(
  xs: Float64Array,
  ys: Float64Array,
  values: Float64Array,
  lattice: Lattice,
  width: number,
): Layer {
  const sums = new Float64Array(lattice.nx * lattice.ny);
  const counts = new Float64Array(sums.length);
  for (let i = 0; i < values.length; i++) {
    const at = nodeAt(lattice, xs[i], ys[i]);
    if (at < 0 || Number.isNaN(values[i])) continue;
    sums[at] += values[i];
    counts[at]++;
  }
  const kernel = bell(width / lattice.step);
  const means = smooth(sums, lattice, kernel);
  const smoothCounts = smooth(counts, lattice, kernel);
  for (let at = 0; at < means.length; at++) {
    means[at] = smoothCounts[at] > MIN_COUNT ? means[at] / smoothCounts[at] : Number.NaN;
  }
  return means;
}

const smooth = (layer: Layer, { nx, ny }: Lattice, kernel: Kernel) =>
  sumAlongColumns(sumAlongRows(layer, nx, ny, kernel), nx, ny, kernel);

function nodeMedians(xs: Float64Array, ys: Float64Array, values: Float64Array, lattice: Lattice): Layer {
  const nodes = new Int32Array(values.length);
  const ends = new Int32Array(lattice.nx * lattice.ny + 1);
  for (let i = 0; i < values.length; i++) {
    nodes[i] = Number.isNaN(values[i]) ? -1 : nodeAt(lattice, xs[i], ys[i]);
    if (nodes[i] >= 0) ends[nodes[i] + 1]++;
  }
  for (let at = 1; at < ends.length; at++) ends[at] += ends[at - 1];
  const sorted = new Float64Array(values.length);
  for (let i = 0; i < values.length; i++) {
    if (nodes[i] >= 0) sorted[ends[nodes[i]]++] = values[i];
  }
  // By now each entry of `ends` has moved from the start of its node's values to their end.
  const medians = new Float64Array(lattice.nx * lattice.ny);
  for (let at = 0; at < medians.length; at++) medians[at] = medianOf(sorted, at ? ends[at - 1] : 0, ends[at]);
  return medians;
}

/** Distance of each node to the nearest one with data in node steps, found in one sweep up and one down. */
function stepsToData(counts: Layer, nx: number): Float32Array {
  const steps = Float32Array.from(counts, (count) => (count ? 0 : 1e9));
  for (const [first, last, direction] of [
    [0, steps.length, 1],
    [steps.length - 1, -1, -1],
  ]) {
    const previousRow = -direction * nx;
    for (let at = first; at !== last; at += direction) {
      const column = at % nx;
      const hasRow = at + previousRow >= 0 && at + previousRow < steps.length;
      let least = steps[at];
      if (hasRow) least = Math.min(least, steps[at + previousRow] + 1);
      if (column > 0) {
        if (direction > 0) least = Math.min(least, steps[at - 1] + 1);
        if (hasRow) least = Math.min(least, steps[at + previousRow - 1] + Math.SQRT2);
      }
      if (column < nx - 1) {
        if (direction < 0) least = Math.min(least, steps[at + 1] + 1);
        if (hasRow) least = Math.min(least, steps[at + previousRow + 1] + Math.SQRT2);
      }
      steps[at] = least;
    }
  }
  return steps;
}
