/** Cuts the grid's points into trips: stretches of track without a long pause. */

import { readText, writeText } from "../base/store";
import type { DepthGrid } from "./grid";
import type { ScanPoint, Trip } from "./records";

/** Shorter ones are no trips: so many steps, and so many metres. */
const FEWEST_STEPS = 30;
const SHORTEST = 15;

const GAPS = [30, 120, 600, 0];

/** The longest pause that still belongs to a trip, in seconds; 0 for any. */
export const TRIP_GAP = {
  v: GAPS[0],
  load(): void {
    const stored = readText("qlm-tripgap");
    TRIP_GAP.v =
      GAPS.find((gap) => stored !== null && stored.trim() !== "" && Number(stored) === gap) ?? GAPS[0];
  },
  save: () => writeText("qlm-tripgap", String(TRIP_GAP.v)),
  ms: () => (TRIP_GAP.v ? TRIP_GAP.v * 1000 : Number.POSITIVE_INFINITY),
};

export function splitTrips(points: readonly ScanPoint[], gap: number): Trip[] {
  const trips: Trip[] = [];
  let trip: Trip | undefined;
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

/** When the boat came closest to a point in grid metres; null when no trip came within `reach`. */
export function rideNear(
  { pts, trips }: Pick<DepthGrid, "pts" | "trips">,
  x: number,
  y: number,
  reach: number,
  stride = 1,
): Ride | null {
  let nearest = -1;
  let least = reach * reach;
  for (let i = 0; i < pts.length; i += stride) {
    const dx = pts[i].x - x;
    const dy = pts[i].y - y;
    const distance = dx * dx + dy * dy;
    if (distance < least) {
      least = distance;
      nearest = i;
    }
  }
  const ti = nearest < 0 ? -1 : trips.findIndex(({ i0, i1 }) => i0 <= nearest && nearest <= i1);
  return ti < 0 ? null : { ti, t: pts[nearest].t };
}
