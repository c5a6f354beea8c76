/**
 * What the sonar says of the bottom under each point: hardness, weed, mud and second echo, measured on the ping nearest to
 * it in time. Stretches in which the boat lay idle without sonar go first.
 */

import { distKm } from "../base/geo";
import { medianOf } from "./order";
import type { PreparedScan, ScanPoint, SonarLog } from "./records";

const nearest = (value: number) => Math.floor(value + 0.5);

/** Reused for every ping; grows to the longest one. */
let amplitudes = new Float64Array(4096);
let smooth = new Float64Array(256);
let sorted = new Float64Array(4096);

function roomFor(n: number): void {
  if (amplitudes.length < n) amplitudes = new Float64Array(2 * n);
  if (sorted.length < n) sorted = new Float64Array(2 * n);
}

/** Smoothing kernels by their width; there are only a few. */
const kernels = new Map<number, Float64Array>();

function kernelOf(sigma: number): Float64Array {
  let kernel = kernels.get(sigma);
  if (!kernel) {
    kernel = Float64Array.from({ length: 4 * sigma + 1 }, (_, i) =>
      Math.exp(-((i - 2 * sigma) ** 2) / (2 * sigma * sigma)),
    );
    kernels.set(sigma, kernel);
  }
  return kernel;
}

/** A hard bottom answers short and sharp, a soft one trails: NaN when that can't be measured. */
export function echoHardness(v: ArrayLike<number>, j: number, s: number, n = v.length): number {
  const k = nearest(0.15 / s);
  if (j - k < 1 || j + k >= n - 1) return Number.NaN;
  const sigma = Math.max(1, nearest(0.03 / s));
  const kernel = kernelOf(sigma);
  const reach = 2 * sigma;
  const from = j - k;
  // The tail may begin anywhere in the window, and ends 0.35 m after it.
  const tailFrom = nearest(0.1 / s);
  const tailTo = nearest(0.35 / s);
  const end = Math.min(n, j + k + Math.max(1, tailTo));
  if (smooth.length < end - from) smooth = new Float64Array(2 * (end - from));
  let done = from;
  /** Smoothed values up to an end; most pings need only a part of them. */
  const smoothTo = (to: number) => {
    for (; done < to; done++) {
      const first = Math.max(-reach, -done);
      const last = Math.min(reach, n - 1 - done);
      let sum = 0;
      let weights = 0;
      for (let i = first; i <= last; i++) {
        const weight = kernel[i + reach];
        sum += weight * v[done + i];
        weights += weight;
      }
      smooth[done - from] = weights ? sum / weights : 0;
    }
  };

  smoothTo(j + k + 1);
  let peak = 0;
  for (let i = 0; i <= 2 * k; i++) if (smooth[i] > peak) peak = smooth[i];
  if (!(peak > 0)) return Number.NaN;
  let edge = j + k;
  for (let x = from; x < j + k; x++) {
    if (smooth[x - from] >= 0.4 * peak) {
      edge = x;
      break;
    }
  }
  const a = edge + tailFrom;
  const b = Math.min(n, edge + tailTo);
  if (b - a < 5) return Number.NaN;
  smoothTo(b);
  let tail = 0;
  for (let x = a; x < b; x++) tail += smooth[x - from];
  return Math.log(peak + 30) - 0.5 * Math.log(tail / (b - a) + 30);
}

/** A point has sonar when a ping lies this close to it, in ms. */
const HAS_SONAR = 2000;
/** Idle: longer than this without sonar, and within so many metres. */
const IDLE_TIME = 120_000;
const IDLE_REACH = 15;
const SEAM_POINTS = 5;

/** Returns how many points went. */
export function dropIdleStretches(prep: PreparedScan, log: SonarLog): number {
  const { pts } = prep;
  if (log.t.length < 2 || pts.length < 10) return 0;
  const idle = idlePoints(pts, log.t);
  if (!idle) return 0;
  const rest = pts.filter((_, i) => !idle[i]);
  const kept = withoutSeamSpikes(rest);
  const dropped = pts.length - kept.length;
  prep.pts = kept;
  prep.dropIdle = (prep.dropIdle ?? 0) + dropped;
  return dropped;
}

/** Marks of the points to drop; null when there are none. */
function idlePoints(pts: readonly ScanPoint[], times: Float64Array): Uint8Array | null {
  const marks = new Uint8Array(pts.length);
  let any = false;
  let p = 0;
  let runStart = -1;
  for (let i = 0; i <= pts.length; i++) {
    let sonar = true;
    if (i < pts.length) {
      const { t } = pts[i];
      while (p < times.length - 1 && times[p + 1] <= t) p++;
      sonar =
        Math.abs(t - times[p]) <= HAS_SONAR ||
        (p + 1 < times.length && Math.abs(times[p + 1] - t) <= HAS_SONAR);
    }
    if (!sonar) {
      if (runStart < 0) runStart = i;
      continue;
    }
    if (runStart >= 0 && isIdle(pts, runStart, i)) {
      marks.fill(1, runStart, i);
      any = true;
    }
    runStart = -1;
  }
  return any ? marks : null;
}

function isIdle(pts: readonly ScanPoint[], from: number, to: number): boolean {
  if (pts[to - 1].t - pts[from].t <= IDLE_TIME) return false;
  const stride = Math.max(1, Math.floor((to - from) / 64));
  const start = [pts[from].la, pts[from].lo] as const;
  for (let i = from; i < to; i += stride) {
    if (distKm(start, [pts[i].la, pts[i].lo]) * 1000 >= IDLE_REACH) return false;
  }
  return true;
}

/** Where a long pause lies between two points, the sonar may have begun with false deep echoes. */
function withoutSeamSpikes(pts: ScanPoint[]): ScanPoint[] {
  const marks = new Uint8Array(pts.length);
  /** Marks those of a side's next points that lie far deeper than the ones beyond them. */
  const check = (refFrom: number, refTo: number, from: number, to: number) => {
    const depths = pts.slice(Math.max(0, refFrom), Math.max(0, refTo)).map(({ d }) => d);
    if (depths.length <= 3) return;
    const limit = 1.8 * depths.sort((a, b) => a - b)[depths.length >> 1] + 1;
    for (let i = Math.max(0, from); i < Math.min(pts.length, to); i++) if (pts[i].d > limit) marks[i] = 1;
  };
  for (let i = 1; i < pts.length; i++) {
    if (pts[i].t - pts[i - 1].t <= IDLE_TIME) continue;
    check(i - 16, i - 5, i - SEAM_POINTS, i);
    check(i + 5, i + 16, i, i + SEAM_POINTS);
  }
  return pts.filter((_, i) => !marks[i]);
}

const NEAREST_PING = 250;

/** Upper median of the amplitudes from `from` up to, not including, `to`; 0 for none. */
function medianAmplitude(from: number, to: number): number {
  const n = to - from;
  if (n <= 0) return 0;
  for (let i = 0; i < n; i++) sorted[i] = amplitudes[from + i];
  return medianOf(sorted, 0, n);
}

function greatest(from: number, to: number): number {
  let peak = 0;
  for (let i = from; i <= to; i++) if (amplitudes[i] > peak) peak = amplitudes[i];
  return peak;
}

export function bottomAttributes(prep: PreparedScan, log: SonarLog | null): void {
  if (!log) return;
  dropIdleStretches(prep, log);
  const { t: times, a: pings, bin: s, dec, max } = log;
  const u = Math.max(1, nearest(0.0208 / s));
  const k = nearest(0.15 / s);
  let p = 0;
  for (const point of prep.pts) {
    while (p + 1 < times.length && Math.abs(times[p + 1] - point.t) <= Math.abs(times[p] - point.t)) p++;
    point.h = point.w = point.m = point.e = Number.NaN;
    if (!(Math.abs(times[p] - point.t) <= NEAREST_PING)) continue;
    const ping = pings[p];
    const n = ping.length;
    const j = nearest(point.d / s);
    if (j < 12 * u || j + 6 * u >= n) continue;
    roomFor(n);
    for (let i = 0; i < n; i++) amplitudes[i] = dec[ping[i]];

    const from = Math.max(0, j - k);
    const to = Math.min(n - 1, j + k);
    const peak = greatest(from, to);
    let edge = j + k;
    for (let x = from; x < Math.min(n, j + k); x++) {
      if (amplitudes[x] >= 0.4 * peak) {
        edge = x;
        break;
      }
    }
    point.h = echoHardness(amplitudes, j, s, n);
    point.w = weed(j, u) / max;
    point.m = mud(edge, peak, n, nearest(1.2 / s)) * s;
    if (point.d >= 0.8) point.e = secondEcho(j, k, n, nearest(0.3 / s), peak);
  }
}

function weed(j: number, u: number): number {
  const a = Math.max(2, Math.floor(0.3 * j));
  const floor = medianAmplitude(a, Math.max(a + 1, Math.floor(0.55 * j)));
  const from = Math.max(1, j - 20 * u);
  const to = j - 3 * u;
  let sum = 0;
  for (let i = from; i < to; i++) sum += Math.max(0, amplitudes[i] - floor);
  return sum / (to - from);
}

/** Samples from the edge to the end of the strong echo; short gaps are bridged. */
function mud(edge: number, peak: number, n: number, longest: number): number {
  let end = edge;
  let misses = 0;
  for (let x = edge; x < edge + longest && x < n; x++) {
    if (amplitudes[x] >= 0.3 * peak) {
      end = x;
      misses = 0;
    } else if (++misses > 3) {
      break;
    }
  }
  return end - edge;
}

function secondEcho(j: number, k: number, n: number, reach: number, first: number): number {
  if (2 * j + reach + 2 >= n || j - k <= 1) return Number.NaN;
  const second = greatest(2 * j - reach, 2 * j + reach);
  const floor = medianAmplitude(nearest(1.25 * j), nearest(1.75 * j));
  if (!(first - floor > 50)) return Number.NaN;
  return 10 * Math.log10(Math.max(1, second - floor) / (first - floor));
}
