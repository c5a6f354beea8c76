/** Readers for stored positions, which drop invalid ones. */

import type { LatLon } from "./geo";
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

export const readLatLon = (value: unknown): LatLon | null =>
  isRecord(value) && isLatitude(value.lat) && isLongitude(value.lon)
    ? { lat: value.lat, lon: value.lon }
    : null;

export const readLatLons = (value: unknown): LatLon[] | null =>
  asList(value)
    ?.map(readLatLon)
    .filter((position) => position !== null) ?? null;

/** Whether all entries of a stored list could be read: the next save would delete the others. */
export const readWhole = (key: string, entries: number) =>
  readText(key) === null || readJson(key, asList, null)?.length === entries;
