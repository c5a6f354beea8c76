/**
 * Finds snags in a sonar recording: branches, stumps and the like, seen as an echo that stands on the bottom's, or as a
 * sudden hump of the track.
 */

import type { Pings, ScanPoint } from "../scan/records";
import type { WaterLevels } from "./fish";
import { PointCursor, type Track } from "./track";

/** `P` is the scan's point at the highest ping, or its number. */
export interface SnagGroup<P = ScanPoint> {
  t0: number;
  t1: number;
  n: number;
  /** Time, height and depth of its highest point. */
  t: number;
  h: number;
  top: number;
  p: P;
  /** Depth of the bottom under its first ping. */
  bot: number;
}

const SHALLOW = 0.6;
/** A slower boat sees the same thing for too long, in km/h. The speed is measured over so many ms to each side. */
const SLOWEST = 1;
const SPEED_REACH = 2000;
const BOTTOM_WINDOW = 0.15;
const EDGE = 0.4;
/** A snag's echo reaches this share of the bottom's peak and so many times the water's level; its gaps are so many samples. */
const OBJECT_SHARE = 0.3;
const OBJECT_LEVELS = 4;
const GAP = 2;
/** The track's usual depth is taken from this far before and behind, in ms. */
const AROUND = { near: 1000, far: 3000, least: 3 };
const LOWEST = 0.25;
const SAME_SNAG = 400;
const LONGEST = 6000;

/** In the order of their times; `p` is the number of the track's point. */
export function findSnags(
  { t: times, a, dec, bin }: Pings,
  track: Track,
  { wp99, kRing }: WaterLevels,
): SnagGroup<number>[] {
  const cursor = new PointCursor(track.t);
  const hump = new Humps(track);
  const groups: SnagGroup<number>[] = [];
  for (let i = 0; i < times.length; i++) {
    const p = cursor.at(times[i]);
    const depth = track.d[p];
    if (p < 0 || !(depth >= SHALLOW) || hump.speed(p) < SLOWEST) continue;
    const echoTop = topOfEcho(a[i], dec, bin, depth, kRing, wp99);
    if (!echoTop) continue;
    const higher = hump.height(p);
    const isHump = higher > echoTop.height;
    const h = isHump ? higher : echoTop.height;
    if (h < LOWEST) continue;

    const t = times[i];
    const top = isHump ? depth : echoTop.depth;
    const group = groups[groups.length - 1];
    if (!group || t - group.t1 > SAME_SNAG) {
      groups.push({ t0: t, t1: t, n: 1, t, h, top, p, bot: depth });
      continue;
    }
    group.t1 = t;
    group.n++;
    if (h > group.h) Object.assign(group, { h, t, top, p });
  }
  return groups.filter(({ n, t0, t1 }) => n >= 2 && t1 - t0 <= LONGEST);
}

/** How far the strong echo reaches above the bottom's edge; null where the ping doesn't show the bottom. */
function topOfEcho(
  ping: Uint8Array,
  dec: Float32Array,
  bin: number,
  depth: number,
  kRing: number,
  wp99: number,
): { height: number; depth: number } | null {
  const window = Math.round(BOTTOM_WINDOW / bin);
  const bottom = Math.round(depth / bin);
  if (bottom - window < kRing || bottom + window >= ping.length) return null;
  let peak = 0;
  for (let k = bottom - window; k <= bottom + window; k++) peak = Math.max(peak, dec[ping[k]]);
  let edge = bottom - window;
  while (edge < bottom + window && dec[ping[edge]] < EDGE * peak) edge++;

  const strong = Math.max(OBJECT_SHARE * peak, OBJECT_LEVELS * wp99);
  let j = edge - 1;
  let weak = 0;
  for (; j > kRing; j--) {
    weak = dec[ping[j]] >= strong ? 0 : weak + 1;
    if (weak > GAP) break;
  }
  const top = j + weak + 1;
  return { height: (edge - top) * bin, depth: top * bin };
}

/** Speed and humps by the track alone. Ask for points in ascending order; the last one is cached. */
class Humps {
  private point = -1;
  private known = Number.NaN;
  /** First points at or after a time before and behind. */
  private before = 0;
  private behind = 0;
  private readonly windows = [0, 0, 0, 0];

  constructor(private readonly track: Track) {}

  /** In km/h. */
  speed(p: number): number {
    const { t, x, y } = this.track;
    this.before = this.from(this.before, t[p] - SPEED_REACH);
    this.behind = this.from(this.behind, t[p] + SPEED_REACH);
    const [a, b] = [this.before, this.behind];
    const seconds = (t[b] - t[a]) / 1000;
    return seconds > 1 ? (Math.hypot(x[b] - x[a], y[b] - y[a]) / seconds) * 3.6 : 0;
  }

  /** How far the bottom rises above the track before and behind; NaN where one of them is missing. */
  height(p: number): number {
    if (p === this.point) return this.known;
    const { d } = this.track;
    this.point = p;
    this.known =
      Math.min(this.usual(0, p, -AROUND.far, -AROUND.near), this.usual(2, p, AROUND.near, AROUND.far)) - d[p];
    return this.known;
  }

  /** Upper median of the depths between two moments around the point, both included. */
  private usual(window: 0 | 2, p: number, from: number, to: number): number {
    const { t, d } = this.track;
    const { windows } = this;
    const start = this.from(windows[window], t[p] + from);
    let end = Math.max(windows[window + 1], start);
    while (end < t.length && t[end] <= t[p] + to) end++;
    windows[window] = start;
    windows[window + 1] = end;
    const n = t[start] >= t[p] + from ? end - start : 0;
    return n >= AROUND.least ? d.slice(start, end).sort()[n >> 1] : Number.NaN;
  }

  /** The first point at or after this time, from `i` on; the last one when there is none. */
  private from(i: number, time: number): number {
    const { t } = this.track;
    let next = i;
    while (next + 1 < t.length && t[next] < time) next++;
    return next;
  }
}
