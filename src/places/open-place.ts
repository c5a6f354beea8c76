/** Makes a place the current one: its spots, its scans, and both maps. */

import { showMessage } from "../app/message";
import { closePanel } from "../app/panel";
import type { PlaceSession } from "../app/place";
import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import { attempt } from "../base/guard";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { drawMap } from "../map/drawing";
import { pinsChanged } from "../pins/news";
import { rebuild } from "../survey/rebuild";
import { isAnyShown } from "../survey/scans";
import { texts } from "../texts";
import { placeOpened } from "./news";
import { areMoreComing } from "./searches";
import { Sess, touchPlace } from "./sess";
import { contentsOf } from "./summary";

/** Settles once the place's scans are on the map; `scans` says how many those are. */
export async function showPlace(place: PlaceSession, scans: Promise<number>): Promise<void> {
  if (place.id !== Sess.d.cur) placeOpened();
  Sess.d.cur = place.id;
  touchPlace();
  setCurrentPins(pinsOfPlace(place));
  pinsChanged();
  closePanel();
  const loaded = await scans;
  // Meanwhile another one was chosen.
  if (Sess.d.cur !== place.id) return;
  // No new scans have redrawn the map, which still lacks the place's spots.
  if (!loaded) attempt("map of the place", app.grid ? drawMap : rebuild);

  const { lat, lon } = place;
  if (lat !== null && lon !== null) {
    AM.origin(lat, lon, false);
    if (!Auto.boat) [AM.cx, AM.cy] = AM.xy(lat, lon);
  }
  requestBoatMap();
  const [spots, itsScans] = contentsOf(place);
  // While more scans may be coming, it isn't known that there are none.
  const isKnown = place.scans.length > 0 || isAnyShown() || !areMoreComing();
  showMessage(texts.places.opened(place.name, isKnown ? `${spots} · ${itsScans}` : spots));
}
