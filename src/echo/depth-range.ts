/** Which depths a sonar picture shows. */

import { firstAtOrAfter } from "../base/search";
import { lengthOfPing } from "../scan/pings";
import type { RecordedTrip, SonarLog } from "../scan/records";
import type { EchoRange } from "./state";

/** Limit of the picture for trips without sonar. */
const DEEPEST = 60;
/** The automatic depth shrinks only when it would shrink by more than this. */
const KEPT_SHARE = 0.88;

/** Lengths in metres of every `step`-th ping between two moments, in ascending order. */
function pingRanges(log: SonarLog, from: number, to: number, step: number): Float64Array {
  const { t, bin } = log;
  const first = firstAtOrAfter(t, from);
  const ranges = new Float64Array(Math.ceil(Math.max(0, t.length - first) / step));
  let n = 0;
  for (let i = first; i < t.length && t[i] <= to; i += step) ranges[n++] = lengthOfPing(log, i) * bin;
  return ranges.subarray(0, n).sort();
}

/** Median length of all pings. */
const lengths = new WeakMap<SonarLog, number>();

function usualRange(log: SonarLog): number {
  let range = lengths.get(log);
  if (range === undefined) {
    const sorted = log.ends.map((_, i) => lengthOfPing(log, i)).sort();
    range = sorted[sorted.length >> 1] * log.bin;
    lengths.set(log, range);
  }
  return range;
}

/** The greatest depth that any picture shows. */
export const deepestOf = (log: SonarLog | null): number => (log ? usualRange(log) : DEEPEST);

/** The depths that a zoom by hand to `span` metres shows, from `top` on if the water is deep enough. */
export function zoomedDepths(span: number, top: number, deepest: number): [number, number] {
  const foot = Math.min(deepest, top + span);
  return [Math.max(0, foot - span), foot];
}

/** The automatic depth of the last trip. Weak, so that neither the trip nor its recording is kept in memory. */
let remembered = new WeakMap<RecordedTrip, number>();

/** The depth that shows the bottom; it follows a deeper bottom at once, a shallower one only when that is worth it. */
function automaticDepth(trip: RecordedTrip, deep: number, shortPings: number): number {
  const depth = Math.max(deep + 0.15, Math.min(deep * 1.1 + 0.15, shortPings));
  const last = remembered.get(trip);
  if (last !== undefined && depth <= last && depth >= KEPT_SHARE * last) return last;
  remembered = new WeakMap([[trip, depth]]);
  return depth;
}

export interface Shown {
  trip: RecordedTrip;
  /** Null for a trip without sonar. */
  log: SonarLog | null;
  range: EchoRange;
  secondEcho: boolean;
  /** Greatest depth of the bottom in the picture. */
  deep: number;
  ta: number;
  tb: number;
  /** Zoomed by hand: metres shown (0 for not) and the depth at the top. */
  zoomSpan: number;
  zoomTop: number;
}

/** Depths at the top and the foot of the picture. */
export function depthsShown(shown: Shown): [number, number] {
  const { trip, log, range, secondEcho, deep, ta, tb, zoomSpan, zoomTop } = shown;
  const auto = log && range === "auto" && !secondEcho ? pingRanges(log, ta, tb, 2) : null;
  const shortPings = auto?.length ? auto[Math.floor(auto.length * 0.1)] : Number.POSITIVE_INFINITY;
  const automatic = automaticDepth(trip, deep, shortPings);
  const deepest = deepestOf(log);
  if (zoomSpan > 0 && range !== "lock") return zoomedDepths(zoomSpan, zoomTop, deepest);
  if (range === "full") return [0, deepest];
  let depth = automatic;
  if (secondEcho && log) {
    const longest = pingRanges(log, ta, tb, 3).at(-1) || Number.POSITIVE_INFINITY;
    depth = Math.max(deep * 1.25, Math.min(deep * 2.2, longest)) + 0.25;
  }
  return [0, Math.min(deepest, Math.max(1, depth))];
}
