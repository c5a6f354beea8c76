/** Tidies up the list of places after those of two tablets at one water were joined. */

import { PLACE_RADIUS, type PlaceSession } from "../app/place";
import { distanceFromPlace } from "./sess";

/**
 * A place that one tablet has deleted stays while spots lie in it: the other one has saved them since. `known` are both
 * tablets' places.
 *
 * Where each of them has made one by itself at the same position, the older one takes in the other; `heirs` gives its id by
 * that of the other.
 */
export function settlePlaces(
  joined: readonly PlaceSession[],
  known: readonly PlaceSession[],
  withSpots: ReadonlySet<unknown>,
): { places: PlaceSession[]; heirs: Map<string, string> } {
  const all = new Map(joined.map((place) => [place.id, place]));
  for (const place of known) {
    if (withSpots.has(place.id) && !all.has(place.id)) all.set(place.id, place);
  }
  const places: PlaceSession[] = [];
  const heirs = new Map<string, string>();
  for (const place of [...all.values()].sort((a, b) => a.t0 - b.t0)) {
    const i = place.made ? places.findIndex((older) => isSamePosition(older, place)) : -1;
    if (i < 0) places.push(place);
    else {
      heirs.set(place.id, places[i].id);
      places[i] = withContents(places[i], place);
    }
  }
  return { places, heirs };
}

const withContents = (older: PlaceSession, { scans, rect, t1 }: PlaceSession): PlaceSession => ({
  ...older,
  scans: [...new Set([...older.scans, ...scans])],
  rect: older.rect ?? rect,
  t1: Math.max(older.t1, t1),
});

const isSamePosition = (one: PlaceSession, { lat, lon }: PlaceSession) =>
  lat !== null && lon !== null && distanceFromPlace(one, { lat, lon }) <= PLACE_RADIUS;
