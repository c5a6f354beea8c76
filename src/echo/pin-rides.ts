/** Which ride passed a pin. */

import { app } from "../app/state";
import type { Place } from "../map/swim-way";
import { type DepthGrid, toLocal } from "../scan/grid";
import { type Ride, rideNear } from "../scan/trips";

/** In metres: it came closer than this. */
const PASSED = 15;

/** By the grid that they were found on, also when nothing was found. */
const found = new WeakMap<DepthGrid, WeakMap<object, Ride | null>>();

export function pinTripTime(pin: Place & { t?: number }): Ride | null {
  const grid = app.grid;
  if (!grid) return null;
  let rides = found.get(grid);
  if (!rides) {
    rides = new WeakMap();
    found.set(grid, rides);
  }
  let ride = rides.get(pin);
  if (ride === undefined) {
    ride = findTrip(grid, pin);
    rides.set(pin, ride);
  }
  return ride;
}

function findTrip(grid: DepthGrid, pin: Place & { t?: number }): Ride | null {
  const { t } = pin;
  if (t) {
    const ti = grid.trips.findIndex(({ t0, t1 }) => t0 <= t && t <= t1);
    if (ti >= 0) return { ti, t };
  }
  const { x, y } = toLocal(grid, pin);
  return rideNear(grid, x, y, PASSED);
}
