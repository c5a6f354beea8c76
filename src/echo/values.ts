/**
 * The echo values of a sonar picture, one a pixel: columns are time, rows are depth. A value is a sample's code, 0 to 255,
 * made fractional by smoothing; −1 is no data. It reads nothing but its parameters, so workers make slices of one picture.
 */

import { firstAtOrAfter } from "../base/search";

export interface EchoParams {
  /** Times of the pings, ascending, and their samples; a sample is `bin` metres deep. */
  T: Float64Array;
  A: readonly Uint8Array[];
  bin: number;
  /** Depth of the surface ring below the transducer, and the samples of a ping that are used. */
  kRing: number;
  kMax: number;
  /** With `lock`, the first row lies `L0` metres below each column's bottom `colB`; else at the depth `y0`. */
  lock: boolean;
  colB: Float32Array;
  L0: number;
  y0: number;
  /** Metres a row. */
  dpp: number;
  /** Time at the left edge and across the whole picture, in ms. */
  ta: number;
  span: number;
  pw: number;
  ph: number;
  /** Median interval of the pings in ms, 0 when unknown. */
  gap: number;
  /** Smoothing in time (ms) and depth (cm), and the strength of the sharpening. */
  sigT: number;
  sigV: number;
  sharp: number;
  /** The columns to make; all of them when missing. */
  x0?: number;
  x1?: number;
}

/** A column farther than this from any ping is empty, in ms. */
const NEAREST = 300;
/** Gaussians end at so many sigmas. */
const REACH = 2.5;
/** The mean of several pings is pulled this far towards their strongest one: a fish is seen by few. */
const PEAK_SHARE = 0.45;
/** Least weight of a ping that counts for the peak, and of one that counts for the column's depth. */
const PEAK_WEIGHT = 0.5;
const DEPTH_WEIGHT = 0.05;
/** The ring below the transducer is dimmed, and brightens again over this many metres. */
const RING_FACTOR = 0.45;
const RING_FADE = 0.05;

/** `x1 − x0` values a row, from the top row down. */
export function echoV(params: EchoParams): Float32Array {
  const { pw, ph } = params;
  const x0 = params.x0 ?? 0;
  const x1 = params.x1 ?? pw;
  // Sharpening looks one column to each side.
  const from = Math.max(0, x0 - 1);
  const width = Math.min(pw, x1 + 1) - from;
  const values = new Float32Array(width * ph).fill(-1);
  fillColumns(params, values, from, width);
  if (params.sharp > 0) sharpen(params, values, from, width, x0, x1);
  if (!params.lock) dimRing(params, values, width);
  return width === x1 - x0 ? values : columnsOf(values, width, ph, x0 - from, x1 - x0);
}

function columnsOf(values: Float32Array, width: number, rows: number, from: number, n: number): Float32Array {
  const cut = new Float32Array(n * rows);
  for (let j = 0; j < rows; j++) {
    const row = j * width + from;
    cut.set(values.subarray(row, row + n), j * n);
  }
  return cut;
}

/** One column of the picture while it is made. */
interface Column {
  /** Value of each sample, before and after the smoothing in depth. */
  level: Float64Array;
  profile: Float64Array;
  peak: Uint8Array;
  /** Samples that count. */
  length: number;
}

/** How far a column looks around in time and depth: sigmas in ms and samples, half its own width and its reach in ms. */
function smoothingOf({ bin, sigT, sigV, gap, span, pw }: Omit<EchoParams, "T" | "A">) {
  const sigmaV = sigV / (bin * 100);
  const smooth = sigT > 0 || sigmaV > 0;
  const sigmaT = smooth ? Math.max(sigT, 0.6 * gap) : sigT;
  const half = span / pw / 2;
  return { sigmaV, smooth, sigmaT, half, radius: half + REACH * sigmaT + 1 };
}

/** Columns whose pings are needed on each side: sharpening uses one more, whose bottom is a median over three more. */
const BESIDE = 4;

/** The pings that the columns `x0` up to `x1` are made of: the first one, and the one behind the last. */
export function pingsFor(
  T: Float64Array,
  params: Omit<EchoParams, "T" | "A">,
  x0: number,
  x1: number,
): [number, number] {
  const { ta, span, pw } = params;
  const { radius } = smoothingOf(params);
  const column = span / pw;
  const from = firstAtOrAfter(T, ta + (x0 - BESIDE) * column - radius);
  const to = firstAtOrAfter(T, ta + (x1 + BESIDE) * column + radius);
  return [Math.max(0, from - 1), Math.min(T.length, to + 1)];
}

function fillColumns(params: EchoParams, values: Float32Array, from: number, width: number): void {
  const { T, A, kMax, lock, colB, L0, y0, dpp, ta, span, pw, ph } = params;
  const { sigmaV, smooth, sigmaT, half, radius } = smoothingOf(params);
  const bell = bellOf(sigmaV);
  const column: Column = {
    level: new Float64Array(kMax),
    profile: new Float64Array(kMax),
    peak: new Uint8Array(kMax),
    length: 0,
  };
  const rows = new Rows(params, smooth);
  if (!lock) rows.place(y0);

  let first = firstAtOrAfter(T, ta);
  let end = first;
  for (let x = 0; x < width; x++) {
    const centre = ta + ((from + x + 0.5) / pw) * span;
    while (first < T.length && T[first] < centre - radius) first++;
    if (end < first) end = first;
    while (end < T.length && T[end] <= centre + radius) end++;
    let a = first;
    let b = end;
    if (a === b) {
      a = nearestOf(T, first, centre);
      if (a < 0) continue;
      b = a + 1;
    }
    if (smooth) blend(column, T, A, a, b, centre, half, sigmaT, kMax, bell);
    else strongest(column, A, a, b, kMax);
    if (lock) rows.place(colB[from + x] + L0);
    rows.write(column.profile, column.length, values, x, width, ph, dpp);
  }
}

/** The ping nearest to a time, the later of two equally near ones; −1 when it is too far away. */
function nearestOf(times: Float64Array, later: number, t: number): number {
  const before = later > 0 ? t - times[later - 1] : Number.POSITIVE_INFINITY;
  const after = later < times.length ? times[later] - t : Number.POSITIVE_INFINITY;
  if (Math.min(before, after) > NEAREST) return -1;
  return before < after ? later - 1 : later;
}

/** Weights of the smoothing in depth, from −reach to reach. */
function bellOf(sigma: number): Float64Array {
  const reach = Math.ceil(REACH * sigma);
  return Float64Array.from({ length: 2 * reach + 1 }, (_, i) =>
    sigma > 0 ? Math.exp(-((i - reach) ** 2) / (2 * sigma * sigma)) : 1,
  );
}

/** Without smoothing a column shows the strongest of its pings. */
function strongest(column: Column, A: EchoParams["A"], a: number, b: number, kMax: number): void {
  const { profile } = column;
  profile.fill(0);
  column.length = 0;
  for (let i = a; i < b; i++) {
    const ping = A[i];
    const n = Math.min(ping.length, kMax);
    for (let k = 0; k < n; k++) if (ping[k] > profile[k]) profile[k] = ping[k];
    if (ping.length > column.length) column.length = ping.length;
  }
}

/** The pings around the column's time, weighted by their distance from it, then smoothed in depth. */
function blend(
  column: Column,
  T: Float64Array,
  A: EchoParams["A"],
  a: number,
  b: number,
  centre: number,
  half: number,
  sigma: number,
  kMax: number,
  bell: Float64Array,
): void {
  const { level, peak } = column;
  level.fill(0);
  peak.fill(0);
  column.length = 0;
  const spread = 2 * Math.max(sigma, 1) ** 2;
  let weights = 0;
  for (let i = a; i < b; i++) {
    const ping = A[i];
    const away = Math.max(0, Math.abs(T[i] - centre) - half);
    const weight = Math.exp(-(away * away) / spread);
    weights += weight;
    const n = Math.min(ping.length, kMax);
    for (let k = 0; k < n; k++) level[k] += weight * ping[k];
    if (weight > PEAK_WEIGHT) for (let k = 0; k < n; k++) if (ping[k] > peak[k]) peak[k] = ping[k];
    if (weight > DEPTH_WEIGHT && ping.length > column.length) column.length = ping.length;
  }
  const share = 1 / (weights || 1);
  for (let k = 0; k < kMax; k++) {
    const mean = level[k] * share;
    level[k] = peak[k] > mean ? mean + PEAK_SHARE * (peak[k] - mean) : mean;
  }
  smoothDepth(level, column.profile, kMax, bell);
}

function smoothDepth(level: Float64Array, profile: Float64Array, n: number, bell: Float64Array): void {
  if (bell.length === 1) {
    profile.set(level);
    return;
  }
  const reach = bell.length >> 1;
  let whole = 0;
  for (let i = 0; i < bell.length; i++) whole += bell[i];
  for (let k = 0; k < n; k++) {
    const low = Math.max(0, reach - k);
    const high = Math.min(bell.length, n - k + reach);
    let sum = 0;
    for (let i = low; i < high; i++) sum += bell[i] * level[k + i - reach];
    let weights = whole;
    if (high - low < bell.length) {
      weights = 0;
      for (let i = low; i < high; i++) weights += bell[i];
    }
    profile[k] = sum / weights;
  }
}

/** Which samples each row shows. Computed once, or for every column in the view that is locked to the bottom. */
class Rows {
  /** Rows above the water's surface are left out. */
  private first = 0;
  private readonly top: Float64Array;
  private readonly sample: Int32Array;
  /** The last sample of a row that spans several; else how far the row lies towards the next sample. */
  private readonly last: Int32Array;
  private readonly share: Float64Array;
  private readonly spans: boolean;

  constructor(
    private readonly params: EchoParams,
    private readonly smooth: boolean,
  ) {
    const { ph, dpp, bin } = params;
    this.spans = dpp > bin;
    this.top = new Float64Array(ph);
    this.sample = new Int32Array(ph);
    this.last = new Int32Array(ph);
    this.share = new Float64Array(ph);
  }

  place(top: number): void {
    const { ph, dpp, bin, kMax } = this.params;
    this.first = 0;
    for (let j = 0; j < ph; j++) {
      const z = top + j * dpp;
      this.top[j] = z;
      if (z < 0) {
        this.first = j + 1;
        continue;
      }
      if (this.spans) {
        const k = Math.floor(z / bin);
        this.sample[j] = k;
        this.last[j] = Math.min(kMax - 1, Math.max(k, Math.ceil((z + dpp) / bin) - 1));
      } else {
        const u = (z + dpp / 2) / bin - 0.5;
        const k = Math.max(0, Math.floor(u));
        this.sample[j] = k;
        this.share[j] = u - k;
      }
    }
  }

  write(
    profile: Float64Array,
    length: number,
    values: Float32Array,
    x: number,
    width: number,
    ph: number,
    dpp: number,
  ): void {
    const { top, sample, last, share, smooth } = this;
    const { bin, kMax } = this.params;
    const deepest = length * bin;
    for (let j = this.first, at = x + this.first * width; j < ph; j++, at += width) {
      if (top[j] >= deepest) break;
      const k = sample[j];
      if (dpp > bin) {
        let sum = 0;
        let highest = 0;
        for (let i = k; i <= last[j]; i++) {
          sum += profile[i];
          if (profile[i] > highest) highest = profile[i];
        }
        values[at] = smooth ? (last[j] < k ? 0 : sum / (last[j] - k + 1)) : highest;
      } else {
        values[at] =
          k + 1 < kMax
            ? profile[k] * (1 - share[j]) + profile[k + 1] * share[j]
            : profile[Math.min(k, kMax - 1)];
      }
    }
  }
}

/**
 * Moves each value away from the mean of its neighbourhood, except in the picture's outermost rows and columns. The sum over
 * three rows is kept for each column, because three neighbouring values need it.
 */
function sharpen(
  { pw, ph, sharp }: EchoParams,
  values: Float32Array,
  from: number,
  width: number,
  x0: number,
  x1: number,
): void {
  const low = Math.max(x0, 1) - from;
  const high = Math.min(x1, pw - 1) - from;
  // Copies of three rows, since `values` is changed in place.
  let above = values.slice(0, width);
  let middle = values.slice(width, 2 * width);
  let below = new Float32Array(width);
  const sums = new Float64Array(width);
  const counts = new Uint8Array(width);
  for (let j = 1; j < ph - 1; j++) {
    below.set(values.subarray((j + 1) * width, (j + 2) * width));
    for (let x = 0; x < width; x++) {
      const [a, b, c] = [above[x], middle[x], below[x]];
      sums[x] = Math.max(a, 0) + Math.max(b, 0) + Math.max(c, 0);
      counts[x] = (a < 0 ? 0 : 1) + (b < 0 ? 0 : 1) + (c < 0 ? 0 : 1);
    }
    const row = j * width;
    for (let x = low; x < high; x++) {
      const value = middle[x];
      if (value < 0) continue;
      const mean = (sums[x - 1] + sums[x] + sums[x + 1]) / (counts[x - 1] + counts[x] + counts[x + 1]);
      values[row + x] = Math.min(255, Math.max(0, value + sharp * (value - mean)));
    }
    const free = above;
    above = middle;
    middle = below;
    below = free;
  }
}

function dimRing({ kRing, bin, y0, dpp, ph }: EchoParams, values: Float32Array, width: number): void {
  const ring = kRing * bin;
  for (let j = 0; j < ph; j++) {
    const z = y0 + j * dpp;
    if (z >= ring) return;
    const fade = Math.max(0, z - (ring - RING_FADE)) / RING_FADE;
    const factor = RING_FACTOR + (1 - RING_FACTOR) * fade;
    for (let at = j * width; at < (j + 1) * width; at++) if (values[at] > 0) values[at] *= factor;
  }
}
