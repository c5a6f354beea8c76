/** A place (angling session), as it is stored. */

import { asList, asRecord, isRecord, readJson } from "../base/store";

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
        lat: degrees(entry.lat),
        lon: degrees(entry.lon),
        t0: Number(entry.t0) || 0,
        t1: Number(entry.t1) || 0,
        name: String(entry.name ?? ""),
        scans: (asList(entry.scans) ?? []).filter((key) => typeof key === "string"),
      } as PlaceSession,
    ];
  });
  const cur = store.cur === null || store.cur === undefined ? null : String(store.cur);
  return { list, cur };
}

const degrees = (value: unknown) => (typeof value === "number" && Number.isFinite(value) ? value : null);

export const loadPlaces = () => readJson<PlaceStore>("qlm-sess", readPlaces, { list: [], cur: null });
