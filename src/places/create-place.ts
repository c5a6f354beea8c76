/** Makes places: when the angler asks for one, or for the first spot or scan that needs one. */

import type { PlaceSession } from "../app/place";
import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import type { LatLon } from "../base/geo";
import { attempt } from "../base/guard";
import { requestBoatMap } from "../boat/am";
import { drawMap } from "../map/drawing";
import { pinsChanged } from "../pins/news";
import { placeMade } from "./news";
import { addPlace, anglersPosition, currentPlace, placeById, Sess, savePlaces, touchPlace } from "./sess";

interface NewPlace extends Pick<PlaceSession, "made"> {
  /** By default the place lies where the tablet or the boat is. */
  at?: LatLon;
  keepPlan?: boolean;
}

/** Makes a place, which becomes the current one. `keepPlan` leaves the boat's area and route alone. */
export function createPlace({ at, keepPlan = false, made }: NewPlace = {}): string {
  const place = addPlace(at ?? anglersPosition(), Date.now(), { made });
  Sess.d.cur = place.id;
  savePlaces();
  setCurrentPins(pinsOfPlace(place));
  pinsChanged();
  if (app.grid) attempt("map of the new place", drawMap);
  if (!keepPlan) placeMade();
  requestBoatMap();
  return place.id;
}

/** The current place, or a new one. While the angler's position isn't known, the new one lies at the spot that needs it. */
export const ensurePlace = (spot?: LatLon): string =>
  currentPlace()?.id ?? createPlace({ at: anglersPosition() ?? spot, keepPlan: true, made: true });

export function addScanToPlace(key: string): void {
  const place = placeById(ensurePlace())!;
  if (!place.scans.includes(key)) place.scans.push(key);
  touchPlace();
}
