/** The areas that the boat keeps out of, as the device remembers them. */

import type { LatLonPair } from "../base/geo";
import { asList, isNumber, isRecord, keepSpare, readJson, writeJson } from "../base/store";
import { readCorner, readWhole } from "../base/stored-positions";

const KEY = "qlm-zones";

export interface NoGoZone {
  /** When it was drawn, epoch ms. */
  id: number;
  name: string;
  pts: LatLonPair[];
}

export const Zones = {
  k: KEY,
  list: [] as NoGoZone[],
};

/** Drops a zone that has an unreadable corner: without that corner it would cover another area. */
function readZones(value: unknown): NoGoZone[] | null {
  return (
    asList(value)?.flatMap((entry) => {
      if (!isRecord(entry)) return [];
      const corners = asList(entry.pts) ?? [];
      const pts = corners.map(readCorner).filter((corner) => corner !== null);
      if (pts.length < 3 || pts.length < corners.length) return [];
      return [{ ...entry, id: isNumber(entry.id) ? entry.id : 0, name: String(entry.name ?? ""), pts }];
    }) ?? null
  );
}

const stored = () => readJson<NoGoZone[]>(KEY, readZones, []);

export function loadZones(): void {
  Zones.list = stored();
}

/** False when the storage is full. */
export const saveZones = () =>
  (readWhole(KEY, stored().length) || keepSpare(KEY)) && writeJson(KEY, Zones.list);
