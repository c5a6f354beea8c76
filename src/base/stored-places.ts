/** Places as they are stored: what has no position is dropped. */

import type { Place } from "./geo";
import { asList, isRecord, readJson, readText } from "./store";

export const isLatitude = (value: unknown): value is number =>
  typeof value === "number" && Math.abs(value) <= 90;
export const isLongitude = (value: unknown): value is number =>
  typeof value === "number" && Math.abs(value) <= 180;

/** A stored pair of latitude and longitude. */
export function readCorner(value: unknown): [number, number] | null {
  const [lat, lon] = asList(value) ?? [];
  return isLatitude(lat) && isLongitude(lon) ? [lat, lon] : null;
}

export const readPlace = (value: unknown): Place | null =>
  isRecord(value) && isLatitude(value.lat) && isLongitude(value.lon)
    ? { lat: value.lat, lon: value.lon }
    : null;

export const readPlaces = (value: unknown): Place[] | null =>
  asList(value)
    ?.map(readPlace)
    .filter((place) => place !== null) ?? null;

/** Whether a stored list holds only the entries that could be read: the others would go with the next save. */
export const readWhole = (key: string, entries: number) =>
  readText(key) === null || readJson(key, asList, null)?.length === entries;
