/** Makes places: when the angler asks for one, or for the first spot or scan that needs one. */

import { PLACE_SCAN_RADIUS, type PlaceSession } from "../app/place";
import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import type { LatLon, StoredPoint } from "../base/geo";
import { attempt } from "../base/guard";
import { requestBoatMap } from "../boat/am";
import { drawMap } from "../map/drawing";
import { pinsChanged } from "../pins/news";
import { placeMade } from "./news";
import {
  addPlace,
  anglersPosition,
  currentPlace,
  distanceFromPlace,
  placeById,
  Sess,
  savePlaces,
  touchPlace,
} from "./sess";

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

/** The current place, or a new one where the angler is. */
export const ensurePlace = (): string => currentPlace()?.id ?? createPlace({ keepPlan: true, made: true });

/**
 * A spot belongs to the place where the angler is, unless it lies at another water: then to a place there. That one isn't
 * opened, because the map on which he found the spot would go.
 */
export function placeForSpot({ la, lo }: StoredPoint): string {
  const spot = { lat: la, lon: lo };
  const here = currentPlace() ?? anglersPosition();
  // A place that nobody could locate yet is taken to be at this water.
  if (here && !(distanceFromPlace(here, spot) > PLACE_SCAN_RADIUS)) return ensurePlace();
  const isThere = (place: PlaceSession) => distanceFromPlace(place, spot) <= PLACE_SCAN_RADIUS;
  const place = Sess.d.list.find(isThere) ?? addPlace(spot, Date.now(), { made: true });
  savePlaces();
  return place.id;
}

export function addScanToPlace(key: string): void {
  const place = placeById(ensurePlace())!;
  if (!place.scans.includes(key)) place.scans.push(key);
  touchPlace();
}
