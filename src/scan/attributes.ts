/**
 * Measures the bottom at each point of a scan from its echo: how hard it is, how much weed stands on it, how thick the mud
 * is and how strong the second echo. All lengths below are metres, all times ms.
 */

import { distKm } from "../base/geo";
import { medianOf } from "./order";
import { cutLog, readPings } from "./pings";
import type { ArrivingPings, PreparedScan, ScanPoint, SonarLog } from "./records";

/** The nearest ping describes a point only within this time of it. */
const NEAREST_PING = 250;
/** Distances from the bottom are counted in steps of this length, however long a sample is. */
const STEP = 0.0208;
/** The bottom's echo is looked for this far above and below its depth. */
const BOTTOM_WINDOW = 0.15;
/** The echo begins where it first reaches this share of its peak. */
const EDGE = 0.4;

const SMOOTHING = 0.03;
const TAIL = { from: 0.1, to: 0.35 };
const MIN_TAIL_SAMPLES = 5;
/** Added before taking logarithms, so that noise in weak echoes counts little. */
const HARDNESS_OFFSET = 30;

const MUD_SEARCH = 1.2;
const MUD_ECHO = 0.3;
/** Up to this many weaker samples in a row still lie within the mud. */
const MUD_MISSES = 3;

const SECOND_ECHO_WINDOW = 0.3;
/** In shallower water the second echo lies in the first one. */
const SECOND_ECHO_DEPTH = 0.8;
const MIN_FIRST_ECHO = 50;

/** Weights of the smoothing for `sigma` samples, and their sum. */
interface Bell {
  sigma: number;
  weights: Float64Array;
  sum: number;
}

let bell = makeBell(1);
/** Smoothed amplitudes around one bottom. */
let smooth = new Float64Array(128);

function makeBell(sigma: number): Bell {
  const weights = Float64Array.from({ length: 4 * sigma + 1 }, (_, k) =>
    Math.exp(-((k - 2 * sigma) ** 2) / (2 * sigma * sigma)),
  );
  return { sigma, weights, sum: weights.reduce((sum, weight) => sum + weight, 0) };
}

/**
 * Hardness of the bottom at sample `j` of a ping with `n` amplitudes, `s` metres apart; NaN where it can't be measured. A hard
 * bottom answers short and sharp; in silt the echo trails.
 */
export function echoHardness(
  amplitudes: ArrayLike<number>,
  j: number,
  s: number,
  n = amplitudes.length,
): number {
  const k = Math.round(BOTTOM_WINDOW / s);
  const from = j - k;
  const to = j + k;
  if (!(from >= 1 && to < n - 1)) return Number.NaN;
  const sigma = Math.max(1, Math.round(SMOOTHING / s));
  if (bell.sigma !== sigma) bell = makeBell(sigma);
  const longest = to + Math.round(TAIL.to / s) - from + 1;
  if (smooth.length < longest) smooth = new Float64Array(longest);

  smoothen(amplitudes, n, from, from, to + 1);
  let peak = 0;
  for (let x = 0; x <= to - from; x++) if (smooth[x] > peak) peak = smooth[x];
  if (peak <= 0) return Number.NaN;
  let edge = from;
  while (edge < to && smooth[edge - from] < EDGE * peak) edge++;

  const tailFrom = edge + Math.round(TAIL.from / s);
  const tailTo = Math.min(n, edge + Math.round(TAIL.to / s));
  if (tailTo - tailFrom < MIN_TAIL_SAMPLES) return Number.NaN;
  smoothen(amplitudes, n, from, Math.max(tailFrom, to + 1), tailTo);
  let tail = 0;
  for (let x = tailFrom; x < tailTo; x++) tail += smooth[x - from];
  tail /= tailTo - tailFrom;
  return Math.log(peak + HARDNESS_OFFSET) - 0.5 * Math.log(tail + HARDNESS_OFFSET);
}

/** Puts the smoothed samples `from` up to `to` into `smooth`, which begins with sample `origin`. */
function smoothen(amplitudes: ArrayLike<number>, n: number, origin: number, from: number, to: number): void {
  const { weights, sum: all } = bell;
  const reach = weights.length >> 1;
  for (let x = from; x < to; x++) {
    const first = Math.max(0, reach - x);
    const last = Math.min(weights.length, n - x + reach);
    let sum = 0;
    let used = all;
    for (let k = first; k < last; k++) sum += amplitudes[x + k - reach] * weights[k];
    if (last - first < weights.length) {
      used = 0;
      for (let k = first; k < last; k++) used += weights[k];
    }
    smooth[x - origin] = sum / used;
  }
}

/** Writes the four attributes into the scan's points. Stretches in which the boat lay idle without sonar are dropped first. */
export async function bottomAttributes(scan: PreparedScan, log: SonarLog): Promise<void> {
  dropIdleStretches(scan, log.t);
  await measurePoints(scan.pts, log, 0);
}

/** Measures the points from `first` on. When the sonar can't be read they stay as they are: the depths still make a map. */
export async function measurePoints(pts: readonly ScanPoint[], log: SonarLog, first: number): Promise<void> {
  let next = first;
  let from = next < pts.length ? nearestPing(log.t, pts[next].t, 0) : 0;
  try {
    while (next < pts.length) {
      const to = stretchEnd(log, from);
      const pings = await readPings(cutLog(log, from, to));
      next = new Sounding(next).measure(pts, pings, to === log.t.length);
      from = to - 1;
    }
  } catch (error) {
    console.warn("bottom of a scan:", error);
  }
}

/** Bytes of samples that are read and measured at a time. */
const AT_ONCE = 8_000_000;

/** The end of the stretch of pings that begins at `from`. It has at least two pings. */
function stretchEnd({ ends }: SonarLog, from: number): number {
  const last = (ends[from - 1] ?? 0) + AT_ONCE;
  let to = Math.min(ends.length, from + 2);
  while (to < ends.length && ends[to] <= last) to++;
  return to;
}

/** The ping nearest to `t`, searched from `ping` on; the last of equally near ones. */
function nearestPing(times: ArrayLike<number>, t: number, ping: number): number {
  let p = ping;
  while (p + 1 < times.length && Math.abs(times[p + 1] - t) <= Math.abs(times[p] - t)) p++;
  return p;
}

/** Measures the points of one scan on pings that may still be arriving. Both come in the order of their times. */
export class Sounding {
  /** The ping nearest to the point that was measured last: the next search begins there. */
  private ping = 0;
  /** The amplitudes of one ping. */
  private v = new Float32Array(4096);

  constructor(private next = 0) {}

  /** Measures as many points as the pings cover, all of them once the pings are complete. Returns the index of the next point. */
  measure(pts: readonly ScanPoint[], pings: ArrivingPings, isWhole: boolean): number {
    const { t: times } = pings;
    for (; this.next < pts.length; this.next++) {
      const point = pts[this.next];
      const { t } = point;
      const p = nearestPing(times, t, this.ping);
      this.ping = p;
      // The next ping, which hasn't arrived yet, may be nearer.
      if (!isWhole && p + 1 >= times.length) break;
      point.h = Number.NaN;
      point.w = Number.NaN;
      point.m = Number.NaN;
      point.e = Number.NaN;
      if (Math.abs(times[p] - t) <= NEAREST_PING) this.measurePoint(point, pings.a[p], pings);
    }
    return this.next;
  }

  private measurePoint(point: ScanPoint, ping: Uint8Array, { dec, bin: s, max }: ArrivingPings): void {
    const { d } = point;
    const n = ping.length;
    const j = Math.round(d / s);
    const u = Math.max(1, Math.round(STEP / s));
    if (j < 12 * u || j + 6 * u >= n) return;

    // Only what lies around the bottom is decoded: from the top of the weed to the end of the mud.
    if (this.v.length < n) this.v = new Float32Array(n);
    const { v } = this;
    const k = Math.round(BOTTOM_WINDOW / s);
    const mudSearch = Math.round(MUD_SEARCH / s);
    const decodedTo = Math.min(n, j + k + mudSearch + 1);
    for (let x = Math.max(0, j - 20 * u - k); x < decodedTo; x++) v[x] = dec[ping[x]];

    const top = Math.max(0, j - k);
    const windowEnd = Math.min(n, j + k + 1);
    let peak = 0;
    for (let x = top; x < windowEnd; x++) if (v[x] > peak) peak = v[x];
    let edge = top;
    while (edge < j + k && !(v[edge] >= EDGE * peak)) edge++;

    point.h = echoHardness(v, j, s, n);
    point.w = weedAbove(v, j, u, floorAbove(ping, dec, j)) / max;
    point.m = mudBelow(v, edge, Math.min(n, edge + mudSearch), MUD_ECHO * peak) * s;
    const r2 = Math.round(SECOND_ECHO_WINDOW / s);
    if (d >= SECOND_ECHO_DEPTH && 2 * j + r2 + 2 < n && j - k > 1) {
      point.e = secondEcho(ping, dec, j, r2, peak);
    }
  }
}

/** Typical amplitude of the free water. */
function floorAbove(ping: Uint8Array, dec: Float32Array, j: number): number {
  const from = Math.max(2, Math.floor(0.3 * j));
  return medianAmplitude(ping, dec, from, Math.max(from + 1, Math.floor(0.55 * j)));
}

function weedAbove(v: Float32Array, j: number, u: number, floor: number): number {
  const from = Math.max(1, j - 20 * u);
  const to = j - 3 * u;
  let sum = 0;
  for (let x = from; x < to; x++) sum += Math.max(0, v[x] - floor);
  return sum / (to - from);
}

/** Number of samples from the echo's edge to the last strong one. */
function mudBelow(v: Float32Array, edge: number, to: number, strong: number): number {
  let end = edge;
  let misses = 0;
  for (let x = edge; x < to; x++) {
    if (v[x] >= strong) {
      end = x;
      misses = 0;
    } else if (++misses > MUD_MISSES) break;
  }
  return end - edge;
}

/** In dB against the first echo, both above the floor between them. */
function secondEcho(ping: Uint8Array, dec: Float32Array, j: number, r2: number, first: number): number {
  const floor = medianAmplitude(ping, dec, Math.round(1.25 * j), Math.round(1.75 * j));
  if (!(first - floor > MIN_FIRST_ECHO)) return Number.NaN;
  let second = 0;
  for (let x = 2 * j - r2; x <= 2 * j + r2; x++) if (ping[x] > second) second = ping[x];
  return 10 * Math.log10(Math.max(1, dec[second] - floor) / (first - floor));
}

const counts = new Int32Array(256);

/** The upper median, found by counting: a larger byte is a larger amplitude. 0 for an empty range. */
function medianAmplitude(ping: Uint8Array, dec: Float32Array, from: number, to: number): number {
  const end = Math.min(to, ping.length);
  if (end <= from) return 0;
  counts.fill(0);
  for (let x = from; x < end; x++) counts[ping[x]]++;
  let left = (end - from) >> 1;
  let byte = 0;
  while (left >= counts[byte]) left -= counts[byte++];
  return dec[byte];
}

/** A point has sonar when a ping lies within this time. */
const HAS_SONAR = 2000;
/** The boat lay idle when it had no sonar for longer and stayed within this distance. */
const IDLE_TIME = 120_000;
const IDLE_DISTANCE = 15;
const IDLE_CHECKS = 64;
const MIN_POINTS = 10;
/** Around a long pause the sonar may report false depths: this many points on either side are checked. */
const SEAM = 5;
/** They are compared with the depths of this many points farther away. */
const SEAM_REFERENCE = 11;
const MIN_REFERENCE = 3;

/** `pings` are the times of the pings. Returns the number of points dropped. */
export function dropIdleStretches(scan: PreparedScan, pings: Float64Array): number {
  const { pts } = scan;
  if (pings.length < 2 || pts.length < MIN_POINTS) return 0;
  const idle = idlePoints(pts, pings);
  if (!idle) return 0;
  const active = pts.filter((_, i) => !idle[i]);
  const spikes = seamSpikes(active);
  scan.pts = active.filter((point) => !spikes.has(point));
  const dropped = pts.length - scan.pts.length;
  scan.dropIdle = (scan.dropIdle ?? 0) + dropped;
  return dropped;
}

/** Marks the points of idle stretches; null when there are none. */
function idlePoints(pts: readonly ScanPoint[], times: Float64Array): Uint8Array | null {
  let idle: Uint8Array | null = null;
  let ping = 0;
  let from = 0;
  for (let i = 0; i <= pts.length; i++) {
    if (i < pts.length) {
      const { t } = pts[i];
      while (ping + 1 < times.length && times[ping + 1] <= t) ping++;
      const after = ping + 1 < times.length ? Math.abs(times[ping + 1] - t) : Number.POSITIVE_INFINITY;
      if (Math.min(Math.abs(times[ping] - t), after) > HAS_SONAR) continue;
    }
    if (i > from && isIdle(pts, from, i)) {
      idle ??= new Uint8Array(pts.length);
      idle.fill(1, from, i);
    }
    from = i + 1;
  }
  return idle;
}

function isIdle(pts: readonly ScanPoint[], from: number, to: number): boolean {
  if (!(pts[to - 1].t - pts[from].t > IDLE_TIME)) return false;
  const start = [pts[from].la, pts[from].lo] as const;
  const step = Math.max(1, Math.floor((to - from) / IDLE_CHECKS));
  for (let i = from; i < to; i += step) {
    if (!(distKm(start, [pts[i].la, pts[i].lo]) * 1000 < IDLE_DISTANCE)) return false;
  }
  return true;
}

function seamSpikes(pts: readonly ScanPoint[]): Set<ScanPoint> {
  const spikes = new Set<ScanPoint>();
  const check = (from: number, reference: number) => {
    const depths = Float64Array.from(slice(pts, reference, SEAM_REFERENCE), ({ d }) => d);
    if (depths.length <= MIN_REFERENCE) return;
    const deepest = 1.8 * medianOf(depths, 0, depths.length) + 1;
    for (const point of slice(pts, from, SEAM)) if (point.d > deepest) spikes.add(point);
  };
  for (let i = 1; i < pts.length; i++) {
    if (!(pts[i].t - pts[i - 1].t > IDLE_TIME)) continue;
    check(i - SEAM, i - SEAM - SEAM_REFERENCE);
    check(i, i + SEAM);
  }
  return spikes;
}

/** `count` points from `from` on, as far as they exist. */
const slice = (pts: readonly ScanPoint[], from: number, count: number) =>
  pts.slice(Math.max(0, from), Math.max(0, from + count));
