/**
 * Finds fish in a sonar recording: short echoes that stand free in the water, followed from ping to ping. First the noise of
 * the water is measured, once for each recording.
 */

import { readSome } from "../scan/pings";
import type { Pings, ScanPoint, SonarLog } from "../scan/records";
import { PointCursor, type Track } from "./track";

/** Amplitudes of the free water. */
export interface WaterLevels {
  /** 99th percentile, at least 50; and the noise, at least 12. */
  wp99: number;
  wNoise: number;
  /** Noise grows with the depth: at sample 0, and a sample. */
  nA: number;
  nB: number;
  /** Depth of the surface ring below the transducer, in samples. */
  kRing: number;
}

/** `P` is the scan's point at the strongest echo, or its number. */
export interface FishTrack<P = ScanPoint> {
  t0: number;
  t1: number;
  /** The last ping of the track. */
  tq: number;
  /** Time, depth and amplitude of the strongest echo. */
  t: number;
  d: number;
  v: number;
  p: P;
  /** Depth of the last echo, sum of all amplitudes, number of pings. */
  dl: number;
  sv: number;
  n: number;
  /** Whether it always kept near the bottom. */
  nb: boolean;
  /** 0 small, 1 medium, 2 large. */
  sz: 0 | 1 | 2;
}

const WATER_TOP = 0.8;
const WATER_FOOT = 0.15;
const EVERY_PING = 15;
const NO_WATER = 300;
const BAND = { height: 0.25, foot: 0.4, least: 20, share: 0.97 };
const RING = { least: 0.4, from: 0.2, to: 1.2, share: 0.9 };

/** Counts how often each code was seen, which gives any percentile without sorting. */
class CodeCounts {
  private readonly counts = new Uint32Array(256);
  total = 0;

  add(code: number): void {
    this.counts[code]++;
    this.total++;
  }

  /** Amplitude at a percentile, given as a share; NaN without any codes. */
  at(share: number, dec: Float32Array): number {
    let left = Math.floor(this.total * share);
    for (let code = 0; code < 256; code++) {
      left -= this.counts[code];
      if (left < 0) return dec[code];
    }
    return Number.NaN;
  }
}

export const readWater = async (log: SonarLog, track: Track): Promise<WaterLevels> =>
  measureWater(await readSome(log, EVERY_PING), track);

export function measureWater({ t, a, dec, bin }: Pings, track: Track): WaterLevels {
  const cursor = new PointCursor(track.t);
  const water = new CodeCounts();
  const bands: CodeCounts[] = [];
  const sample: Uint8Array[] = [];
  for (let i = 0; i < t.length; i++) {
    const point = cursor.at(t[i]);
    if (point < 0) continue;
    const ping = a[i];
    sample.push(ping);
    const end = Math.min(ping.length, Math.floor((track.d[point] - WATER_FOOT) / bin));
    const bandEnd = Math.floor((track.d[point] - BAND.foot) / bin);
    for (let k = Math.ceil(WATER_TOP / bin); k < end; k += 2) {
      water.add(ping[k]);
      if (k >= bandEnd) continue;
      const band = Math.floor((k * bin) / BAND.height);
      bands[band] ??= new CodeCounts();
      bands[band].add(ping[k]);
    }
  }
  const level = water.at(0.99, dec) || NO_WATER;
  const wp99 = Math.max(50, level);
  const wNoise = Math.max(12, level);
  return { wp99, wNoise, ...noiseLine(bands, dec, bin, wNoise), kRing: ringDepth(sample, dec, bin, wp99) };
}

/** The line that fits the bands best. */
function noiseLine(
  bands: CodeCounts[],
  dec: Float32Array,
  bin: number,
  level: number,
): Pick<WaterLevels, "nA" | "nB"> {
  const xs: number[] = [];
  const ys: number[] = [];
  bands.forEach((band, i) => {
    if (band.total < BAND.least) return;
    xs.push(((i + 0.5) * BAND.height) / bin);
    ys.push(band.at(BAND.share, dec));
  });
  if (xs.length < 3) return { nA: level, nB: 0 };
  const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
  const mx = mean(xs);
  const my = mean(ys);
  const spread = xs.reduce((sum, x) => sum + (x - mx) ** 2, 0);
  const nB = spread ? xs.reduce((sum, x, i) => sum + (x - mx) * (ys[i] - my), 0) / spread : 0;
  return { nA: my - nB * mx, nB };
}

/** The ring ends where nearly all pings have come down to the water's level. */
function ringDepth(pings: Uint8Array[], dec: Float32Array, bin: number, wp99: number): number {
  const least = Math.ceil(RING.least / bin);
  for (let k = Math.ceil(RING.from / bin); k < Math.ceil(RING.to / bin); k++) {
    const level = new CodeCounts();
    for (const ping of pings) level.add(k < ping.length ? ping[k] : 0);
    if (level.at(RING.share, dec) < 2 * wp99) return Math.max(least, k + 3);
  }
  return least;
}

/** An echo of one ping that may be a fish. */
interface Candidate {
  k: number;
  v: number;
  nearBottom: boolean;
}

const NEAR_BOTTOM = 0.35;
/** A track may miss pings for this long (ms), and its depth jump this far (m). */
const LOST = 160;
const JUMP = 0.06;
const SHORTEST = 200;
const LONGEST = 4500;

/** The amplitude that an echo must reach at each sample, by the sensitivity from 1 to 10. */
function thresholds({ wNoise, nA, nB }: WaterLevels, sensitivity: number) {
  const factor = 2.2 - 0.12 * sensitivity;
  const floor = 26 - 1.4 * sensitivity;
  const W = wNoise || 12;
  const base = nA || W;
  const least = Math.max(12, 0.5 * W);
  const at = (k: number) => Math.max(floor, factor * Math.max(least, Math.min(W, base + nB * k)));
  return { at, reference: Math.max(floor, factor * W) };
}

/** The fish in the order of their times; `p` is the number of the track's point. */
export function findFish(
  pings: Pings,
  track: Track,
  water: WaterLevels,
  sensitivity: number,
): FishTrack<number>[] {
  const { t: times, a, dec, bin } = pings;
  const { at: threshold, reference } = thresholds(water, sensitivity);
  const shortest = sensitivity <= 2 ? 4 : 3;
  const top = Math.max(Math.ceil(0.7 / bin), water.kRing + Math.ceil(0.25 / bin)) + 4;
  const longestPing = a.reduce((most, { length }) => Math.max(most, length), 0);
  const least = Float64Array.from({ length: longestPing }, (_, k) => threshold(k));
  const cursor = new PointCursor(track.t);
  const open: FishTrack<number>[] = [];
  const closed: FishTrack<number>[] = [];

  for (let i = 0; i < times.length; i++) {
    const p = cursor.at(times[i]);
    if (p < 0) continue;
    const t = times[i];
    for (let j = open.length - 1; j >= 0; j--) {
      if (t - open[j].t1 > LOST) closed.push(...open.splice(j, 1));
    }
    for (const { k, v, nearBottom } of candidates(a[i], dec, bin, track.d[p], top, least)) {
      const z = k * bin;
      const fish = nearestTrack(open, i, z);
      if (!fish) {
        open.push({ t0: t, t1: t, tq: i, t, d: z, dl: z, v, sv: v, n: 1, nb: nearBottom, p, sz: 0 });
        continue;
      }
      fish.t1 = t;
      fish.tq = i;
      fish.n++;
      fish.sv += v;
      fish.dl = z;
      fish.nb &&= nearBottom;
      if (v > fish.v) Object.assign(fish, { v, t, d: z, p });
    }
  }
  closed.push(...open);

  const found = closed.filter(({ n, t0, t1, sv, d }) => {
    const lasted = t1 - t0;
    return n >= shortest && lasted >= SHORTEST && lasted <= LONGEST && sv / n >= 1.1 * threshold(d / bin);
  });
  for (const fish of found) fish.sz = fish.v < 2 * reference ? 0 : fish.v < 3.5 * reference ? 1 : 2;
  return found.sort((a, b) => a.t - b.t);
}

/** The track with the nearest last depth among those that this ping hasn't extended yet; the newer of two equal ones. */
function nearestTrack(open: FishTrack<number>[], ping: number, z: number): FishTrack<number> | null {
  let nearest: FishTrack<number> | null = null;
  let least = JUMP;
  for (const fish of open) {
    const away = Math.abs(fish.dl - z);
    if (fish.tq === ping || away > least) continue;
    least = away;
    nearest = fish;
  }
  return nearest;
}

/** The two strongest echoes that stand free, the stronger one first. */
function candidates(
  ping: Uint8Array,
  dec: Float32Array,
  bin: number,
  bottom: number,
  top: number,
  least: Float64Array,
): Candidate[] {
  let first: Candidate | null = null;
  let second: Candidate | null = null;
  const end = Math.min(ping.length - 4, Math.floor((bottom - 0.08) / bin));
  for (let k = top; k < end; k++) {
    const code = ping[k];
    const v = dec[code];
    if (v < least[k] || code < ping[k - 1] || code < ping[k + 1] || code < ping[k - 3] || code < ping[k + 3])
      continue;
    if (second && v <= second.v) continue;
    if (lowest(ping, dec, k - 8, k - 2) > 0.5 * v) continue;
    const nearBottom = bottom - k * bin < NEAR_BOTTOM;
    if (nearBottom && (v < 1.5 * least[k] || lowest(ping, dec, k + 2, Math.floor(bottom / bin)) > 0.5 * v))
      continue;
    const candidate = { k, v, nearBottom };
    if (!first || v > first.v) [first, second] = [candidate, first];
    else second = candidate;
  }
  return [first, second].filter((candidate) => candidate !== null);
}

/** The smallest amplitude of the samples `from` up to `to`; infinite where there is none. */
function lowest(ping: Uint8Array, dec: Float32Array, from: number, to: number): number {
  let code = 256;
  for (let k = from; k < Math.min(to, ping.length); k++) if (ping[k] < code) code = ping[k];
  return code < 256 ? dec[code] : Number.POSITIVE_INFINITY;
}
