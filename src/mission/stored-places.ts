/** Places and waypoints as they are stored: what has no position is dropped. */

import { isLatitude, isLongitude } from "../app/pin";
import { asList, isNumber, isRecord, readJson, readText } from "../base/store";
import type { Waypoint } from "../boat/frames";
import type { Place } from "./members";

/** Whether a stored list holds only the entries that could be read: the others would go with the next save. */
export const readWhole = (key: string, entries: number) =>
  readText(key) === null || readJson(key, asList, null)?.length === entries;

export const readPlace = (value: unknown): Place | null =>
  isRecord(value) && isLatitude(value.lat) && isLongitude(value.lon)
    ? { lat: value.lat, lon: value.lon }
    : null;

export const readPlaces = (value: unknown): Place[] | null =>
  asList(value)
    ?.map(readPlace)
    .filter((place) => place !== null) ?? null;

export const readWaypoints = (value: unknown): Waypoint[] =>
  (asList(value) ?? []).filter(isRecord).flatMap((entry) => {
    const place = readPlace(entry);
    return place ? [{ ...place, action: isNumber(entry.action) ? entry.action : 0 }] : [];
  });
