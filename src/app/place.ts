/** A place (angling session), as it is stored. */

import { distKm, type LatLonPair } from "../base/geo";
import { asList, asRecord, isRecord, readJson, readText } from "../base/store";
import { isLatitude, isLongitude, readCorner } from "../base/stored-positions";

const KEY = "qlm-sess";
/** An angler this near to a place is there, in metres. */
export const PLACE_RADIUS = 20;
/** Scans this near to a place belong to its surroundings, in metres. */
export const PLACE_SCAN_RADIUS = 1500;

export interface PlaceSession {
  id: string;
  name: string;
  lat: number | null;
  lon: number | null;
  t0: number;
  t1: number;
  /** Keys of its scans in the device's scan store. */
  scans: string[];
  /** The last scan area drawn here: its turn, and two corners as [latitude, longitude]. */
  rect: { th: number; a: [number, number]; b: [number, number] } | null;
  /** The app has made the place by itself, and deletes it again if it stays empty. */
  made?: boolean;
}

export interface PlaceStore {
  list: PlaceSession[];
  cur: string | null;
}

/** Places of the wrong shape are dropped; a store without a list counts as empty. */
export function readPlaces(value: unknown): PlaceStore | null {
  const store = asRecord(value);
  if (!store) return null;
  const list = (asList(store.list) ?? []).filter(isRecord).flatMap((entry) => {
    if (typeof entry.id !== "string" && typeof entry.id !== "number") return [];
    return [
      {
        ...entry,
        id: String(entry.id),
        lat: isLatitude(entry.lat) ? entry.lat : null,
        lon: isLongitude(entry.lon) ? entry.lon : null,
        t0: Number(entry.t0) || 0,
        t1: Number(entry.t1) || 0,
        name: String(entry.name ?? ""),
        scans: (asList(entry.scans) ?? []).filter((key) => typeof key === "string"),
        rect: readArea(entry.rect),
      } as PlaceSession,
    ];
  });
  const cur = store.cur === null || store.cur === undefined ? null : String(store.cur);
  return { ...store, list, cur };
}

/** An incomplete area is dropped, because the boat would follow it. */
function readArea(value: unknown): PlaceSession["rect"] {
  const area = asRecord(value);
  const a = readCorner(area?.a);
  const b = readCorner(area?.b);
  return a && b && Number.isFinite(area?.th) ? { th: Number(area?.th), a, b } : null;
}

/** Whether a scan at `position` belongs to the surroundings of the place at `centre`. */
export const isAround = (centre: LatLonPair, position: LatLonPair) =>
  distKm(centre, position) * 1000 < PLACE_SCAN_RADIUS;

export const loadPlaces = () => readJson<PlaceStore>(KEY, readPlaces, { list: [], cur: null });

/** Whether all stored places could be read: the next save would delete the others. */
export function placesReadWhole(): boolean {
  const store = readJson(KEY, asRecord, null);
  if (!store) return readText(KEY) === null;
  return readPlaces(store)?.list.length === asList(store.list)?.length;
}
