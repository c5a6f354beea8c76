/** Makes a place the current one: its spots, its scans, and both maps. */

import { showMessage } from "../app/message";
import type { PlaceSession } from "../app/place";
import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import { attempt } from "../base/guard";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { drawMap } from "../map/operations";
import { renderPinList } from "../pins/operations";
import { rebuild } from "../survey/operations";
import { texts } from "../texts";
import { placeOpened } from "./operations";
import { Sess } from "./sess";

/** Settles once the place's scans are on the map; `scans` says how many those are. */
export async function showPlace(place: PlaceSession, scans: Promise<number>): Promise<void> {
  placeOpened();
  Sess.d.cur = place.id;
  Sess.touch();
  setCurrentPins(pinsOfPlace(place));
  renderPinList();
  Sess.hide();
  const loaded = await scans;
  // Meanwhile another one was chosen.
  if (Sess.d.cur !== place.id) return;
  // Its spots are new on the map.
  if (!loaded) attempt("map of the place", app.grid ? drawMap : rebuild);

  const { lat, lon } = place;
  if (lat !== null && lon !== null) {
    AM.origin(lat, lon, false);
    if (!Auto.boat) [AM.cx, AM.cy] = AM.xy(lat, lon);
  }
  requestBoatMap();
  Sess.label();
  showMessage(texts.places.opened(place.name, Sess.holds(place).join(" · ")));
}
