/** State that several folders read and replace. Everything else stays private to its module. */

import { distKm, type StoredPoint } from "../base/geo";
import type { FeedResult } from "../scan/feed-score";
import type { DepthGrid } from "../scan/grid";
import type { LoadedScan } from "../scan/records";
import { loadPins, type Pin } from "./pin";
import { loadPlaces, type PlaceSession } from "./place";

export type MapMode = "depth" | "relief" | "slope" | "hard" | "weed" | "feed" | "type" | "mud";

export const app = {
  /** The current depth grid; replaced as a whole, null before the first map. */
  grid: null as DepthGrid | null,
  scans: [] as LoadedScan[],

  /** The scan that is highlighted on the map for a moment. */
  markedScan: null as LoadedScan | null,

  mapMode: "depth" as MapMode,
  /** The 3-D view is shown instead of the map. */
  view3dOpen: false,
  /** The boat-mode screen covers the page. */
  boatMode: false,

  allPins: [] as Pin[],
  currentPins: [] as Pin[],
  currentPinSet: new Set<Pin>(),
  /** The result that the card of feeding spots shows; null makes it be filled anew. */
  feedListShown: null as FeedResult | null,
  /** The angler's own spot on the bank. */
  swimSpot: null as StoredPoint | null,

  /** Replay: index of the selected trip (−1 none), cursor time, index of the cursor's point. */
  sel: -1,
  play: 0,
  replayPoint: null as number | null,
  playing: false,
  /** The direction of the last seek, in which the sonar is prepared ahead. */
  playDirection: 1 as 1 | -1,
  /** The time that the next filling of the trip list returns to. */
  pendingSeekTime: null as { t: number } | null,
};

/** A pin belongs to its own place, and to every place within this distance. */
const NEARBY_KM = 1;

export function pinsOfPlace(place: PlaceSession | null | undefined, pins = app.allPins): Pin[] {
  if (!place) return [];
  const { id, lat, lon } = place;
  return pins.filter(
    (pin) =>
      pin.s === id || (lat !== null && lon !== null && distKm([lat, lon], [pin.la, pin.lo]) < NEARBY_KM),
  );
}

export function setCurrentPins(list: Pin[]): void {
  app.currentPins = list;
  app.currentPinSet = new Set(list);
}

export function loadState(): void {
  app.allPins = loadPins();
  const places = loadPlaces();
  setCurrentPins(pinsOfPlace(places.list.find((place) => place.id === places.cur)));
}
