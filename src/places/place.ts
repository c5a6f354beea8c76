/** A place (angling session), as it is stored. */

import { asList, asRecord, isRecord, readJson } from "../base/store";

export interface PlaceSession {
  id: string | number;
  name: string;
  lat?: number;
  lon?: number;
  t0: number;
  t1: number;
  /** Keys of its scans in the device's scan store. */
  scans: string[];
  rect?: unknown;
}

export interface PlaceStore {
  list: PlaceSession[];
  cur: string | number | null;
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
        name: String(entry.name ?? ""),
        scans: (asList(entry.scans) ?? []).filter((key) => typeof key === "string"),
      } as PlaceSession,
    ];
  });
  const cur = typeof store.cur === "string" || typeof store.cur === "number" ? store.cur : null;
  return { list, cur };
}

export const loadPlaces = () => readJson<PlaceStore>("qlm-sess", readPlaces, { list: [], cur: null });
