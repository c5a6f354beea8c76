/** Finds the trip that passed a pin. */

import { app } from "../app/state";
import { breathe } from "../base/breathe";
import type { StoredPoint } from "../base/geo";
import { type DepthGrid, toLocal } from "../scan/grid";
import type { RecordedTrip } from "../scan/records";
import { type Ride, rideNear } from "../scan/trips";

/** A trip has passed a pin when it came closer than this, in metres. */
const PASSED = 15;

/** So many pins are searched for in one go. */
const PIECE = 50;

/** A spot from the sonar knows its time. */
interface TimedSpot extends StoredPoint {
  t?: number;
}

/** Cached by the list of trips, because the setting that splits trips replaces that list. Null when no trip passed the pin. */
const found = new WeakMap<RecordedTrip[], WeakMap<object, Ride | null>>();

export function rideOfPin(pin: TimedSpot): Ride | null {
  const grid = app.grid;
  if (!grid) return null;
  let rides = found.get(grid.trips);
  if (!rides) {
    rides = new WeakMap();
    found.set(grid.trips, rides);
  }
  let ride = rides.get(pin);
  if (ride === undefined) {
    ride = findRide(grid, pin);
    rides.set(pin, ride);
  }
  return ride;
}

/** Finds the trips of all spots ahead, in pieces: hundreds of them in one go would block the page. */
export async function findRides(): Promise<void> {
  let looked = 0;
  for (const pin of app.currentPins) {
    if (!app.grid || found.get(app.grid.trips)?.has(pin)) continue;
    if (looked++ % PIECE === 0) await breathe();
    rideOfPin(pin);
  }
}

function findRide(grid: DepthGrid, pin: TimedSpot): Ride | null {
  const { t } = pin;
  if (t) {
    const ti = grid.trips.findIndex(({ t0, t1 }) => t0 <= t && t <= t1);
    if (ti >= 0) return { ti, t };
  }
  const { x, y } = toLocal(grid, pin);
  return rideNear(grid, x, y, PASSED);
}
