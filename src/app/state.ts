/** What several rooms read and replace. Everything else stays private to its module. */

import { distKm } from "../base/geo";
import { loadPins, type Pin } from "../pins/pin";
import { loadPlaces, type PlaceSession } from "../places/place";
import type { DepthGrid } from "../scan/grid";
import type { LoadContext, LoadedScan } from "../scan/records";

export type MapMode = "depth" | "relief" | "slope" | "hard" | "weed" | "feed" | "type" | "mud";

export const app = {
  /** The current depth grid; replaced as a whole, null before the first map. */
  S: null as DepthGrid | null,
  scans: [] as LoadedScan[],
  /** Set by a loader around the import of one file. */
  loadContext: null as LoadContext | null,
  /** Why scans were not shown; collected by the place loader. */
  loadMessages: [] as string[],

  mapMode: "depth" as MapMode,

  allPins: [] as Pin[],
  currentPins: [] as Pin[],
  currentPinSet: new Set<Pin>(),
  /** The angler's own spot on the bank. */
  swimSpot: null as { la: number; lo: number } | null,

  /** Replay: index of the selected trip (−1 none), cursor time, index of the cursor's point. */
  sel: -1,
  play: 0,
  replayPoint: null as number | null,
  playing: false,
  /** The time that the next filling of the trip list returns to. */
  pendingSeekTime: null as { t: number } | null,
};

/** A pin belongs to its own place, and to every place within this distance. */
const NEARBY_KM = 1;

export function pinsOfPlace(place: PlaceSession | null | undefined): Pin[] {
  if (!place) return [];
  const { id, lat, lon } = place;
  return app.allPins.filter(
    (pin) => pin.s === id || (Number.isFinite(lat) && distKm([lat!, lon!], [pin.la, pin.lo]) < NEARBY_KM),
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
