/** Cuts the grid's points into trips: stretches of track without a long pause. */

import { readText, writeText } from "../base/store";
import type { DepthGrid } from "./grid";
import type { RecordedTrip, ScanPoint } from "./records";

/** A trip has more steps than this, and more metres. */
const FEWEST_STEPS = 30;
const SHORTEST = 15;

const GAPS = [30, 120, 600, 0];

/** The longest pause that still belongs to a trip, in seconds; 0 for any. */
export const TRIP_GAP = {
  v: GAPS[0],
  load(): void {
    const stored = readText("qlm-tripgap");
    TRIP_GAP.v = GAPS.find((gap) => String(gap) === stored) ?? GAPS[0];
  },
  save: () => writeText("qlm-tripgap", String(TRIP_GAP.v)),
  ms: () => (TRIP_GAP.v ? TRIP_GAP.v * 1000 : Number.POSITIVE_INFINITY),
};

export function splitTrips(points: readonly ScanPoint[], gap: number): RecordedTrip[] {
  const trips: RecordedTrip[] = [];
  let trip: RecordedTrip | undefined;
  for (let i = 0; i < points.length; i++) {
    const point = points[i];
    const pause = i ? point.t - points[i - 1].t : 0;
    if (!trip || pause > gap || pause < 0 || point.first) {
      const { sc, t, cd, x, y } = point;
      trip = { sc, i0: i, i1: i, t0: t, t1: t, d0: cd, maxd: 0, x0: x, y0: y, len: 0 };
      trips.push(trip);
    }
    trip.i1 = i;
    trip.t1 = point.t;
    if (point.d > trip.maxd) trip.maxd = point.d;
  }
  for (const each of trips) each.len = points[each.i1].cd - each.d0;
  return trips.filter(({ i0, i1, len }) => i1 - i0 > FEWEST_STEPS && len > SHORTEST);
}

/** A moment of a trip: its index among the grid's trips, and the time. */
export interface Ride {
  ti: number;
  t: number;
}

/** The number of consecutive points that share one bounding box. */
const BLOCK = 64;

/**
 * Bounding boxes (west, east, south, north) of the track's blocks, as a binary tree: node `n` covers the nodes `2n` and `2n
 * + 1`, node 1 is the whole track, and the second half of the nodes are the blocks. A new grid has new points.
 */
const bounds = new WeakMap<readonly ScanPoint[], Float64Array>();

function boundsOf(pts: readonly ScanPoint[]): Float64Array {
  let ends = bounds.get(pts);
  if (ends) return ends;
  const leaves = 2 ** Math.ceil(Math.log2(Math.max(1, pts.length / BLOCK)));
  ends = new Float64Array(8 * leaves);
  for (let at = 0; at < ends.length; at += 2) {
    ends[at] = Number.POSITIVE_INFINITY;
    ends[at + 1] = Number.NEGATIVE_INFINITY;
  }
  for (let i = 0; i < pts.length; i++) {
    const { x, y } = pts[i];
    widen(ends, leaves + Math.floor(i / BLOCK), x, x, y, y);
  }
  for (let node = 2 * leaves - 1; node > 1; node--) {
    const at = 4 * node;
    widen(ends, node >> 1, ends[at], ends[at + 1], ends[at + 2], ends[at + 3]);
  }
  bounds.set(pts, ends);
  return ends;
}

function widen(ends: Float64Array, node: number, w: number, e: number, s: number, n: number): void {
  const at = 4 * node;
  if (w < ends[at]) ends[at] = w;
  if (e > ends[at + 1]) ends[at + 1] = e;
  if (s < ends[at + 2]) ends[at + 2] = s;
  if (n > ends[at + 3]) ends[at + 3] = n;
}

/** Squared; 0 inside the bounds. */
function distanceTo(ends: Float64Array, node: number, x: number, y: number): number {
  const at = 4 * node;
  const dx = x < ends[at] ? ends[at] - x : x > ends[at + 1] ? x - ends[at + 1] : 0;
  const dy = y < ends[at + 2] ? ends[at + 2] - y : y > ends[at + 3] ? y - ends[at + 3] : 0;
  return dx * dx + dy * dy;
}

/**
 * When the boat came closest to a point in grid metres; null when no trip came within `reach`. Only every `stride`-th point
 * counts; `stride` must divide the length of a block.
 */
export function rideNear(
  { pts, trips }: Pick<DepthGrid, "pts" | "trips">,
  x: number,
  y: number,
  reach: number,
  stride = 1,
): Ride | null {
  const ends = boundsOf(pts);
  const leaves = ends.length / 8;
  let nearest = -1;
  let least = reach * reach;
  const search = (node: number, distance: number) => {
    if (distance > least) return;
    if (node < leaves) {
      const first = distanceTo(ends, 2 * node, x, y);
      const second = distanceTo(ends, 2 * node + 1, x, y);
      const isFirstCloser = first <= second;
      search(isFirstCloser ? 2 * node : 2 * node + 1, isFirstCloser ? first : second);
      search(isFirstCloser ? 2 * node + 1 : 2 * node, isFirstCloser ? second : first);
      return;
    }
    const from = (node - leaves) * BLOCK;
    const to = Math.min(pts.length, from + BLOCK);
    for (let i = from; i < to; i += stride) {
      const dx = pts[i].x - x;
      const dy = pts[i].y - y;
      const distance = dx * dx + dy * dy;
      // Of two that are equally close the first one counts.
      if (distance > least || (distance === least && (nearest < 0 || i >= nearest))) continue;
      least = distance;
      nearest = i;
    }
  };
  search(1, 0);
  const ti = nearest < 0 ? -1 : trips.findIndex(({ i0, i1 }) => i0 <= nearest && nearest <= i1);
  return ti < 0 ? null : { ti, t: pts[nearest].t };
}
