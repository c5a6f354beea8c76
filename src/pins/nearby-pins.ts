/** Saved spots of other places, where they lie on the shown map. */

import { app, setCurrentPins } from "../app/state";
import { distKm } from "../base/geo";
import { pinsChanged } from "./news";

const NEARBY_KM = 1;

/** Saved pins near the grid join the current ones; true when there were any. */
export function addNearbyPins(): boolean {
  const grid = app.grid;
  if (!grid?.pts.length || !Number.isFinite(grid.lat0)) return false;
  const origin = [grid.lat0, grid.lon0] as const;
  const nearby = app.allPins.filter(
    (pin) => !app.currentPinSet.has(pin) && distKm(origin, [pin.la, pin.lo]) < NEARBY_KM,
  );
  if (!nearby.length) return false;
  setCurrentPins([...app.currentPins, ...nearby]);
  pinsChanged();
  return true;
}
