/** Lakes: the angler's places, grouped by where they lie. They are worked out anew each time; only their names are kept. */

import type { PlaceSession } from "../app/place";
import { distKm, type LatLon, type LatLonPair } from "../base/geo";
import { asRecord, keepSpare, readJson, readText, writeJson } from "../base/store";
import { figure, wayText, withComma } from "../base/units";
import { HomeStore } from "../boat/homes";
import { Zones } from "../boat/no-go-zones";
import { texts } from "../texts";
import { anglersPosition, pinsSavedAt, Sess } from "./sess";

/** What lies this near to a lake belongs to it, in kilometres. */
export const LAKE_RADIUS = 1.5;
const KEY = "qlm-lakes";

export interface Lake {
  /** Id of its first place, under which its name is kept. */
  key: string;
  name: string;
  /** The middle of its places. */
  lat: number;
  lon: number;
  /** In the order in which they were made. */
  sess: PlaceSession[];
  pins: number;
  scansN: number;
  zones: number;
  /** A home of the boat lies there. */
  home: boolean;
  last: number;
  /** The place that was used last. */
  latest: PlaceSession;
  /** From the angler, in kilometres; NaN when his position isn't known. */
  dist: number;
}

type LocatedPlace = PlaceSession & LatLon;

const isLocated = (place: PlaceSession): place is LocatedPlace => place.lat !== null && place.lon !== null;
const positionOf = ({ lat, lon }: LatLon): LatLonPair => [lat, lon];

export function lakeNames(): Record<string, string> {
  const names = Object.entries(readJson(KEY, asRecord, {}));
  return Object.fromEntries(names.filter((entry): entry is [string, string] => typeof entry[1] === "string"));
}

export function nameLake(key: string, name: string): boolean {
  const readable = readText(KEY) === null || readJson(KEY, asRecord, null) !== null;
  return (readable || keepSpare(KEY)) && writeJson(KEY, { ...lakeNames(), [key]: name });
}

const nameOf = (places: readonly PlaceSession[], names: ReadonlyMap<string, string>) =>
  places.map(({ id }) => names.get(id)).find(Boolean);

/** To be called before a place is deleted: the name of its lake passes to the first place that stays. */
export function passLakeName(leaving: string): void {
  const names = new Map(Object.entries(lakeNames()));
  const lake = groupPlaces(Sess.d.list).find((places) => places.some(({ id }) => id === leaving)) ?? [];
  const name = nameOf(lake, names);
  const heir = lake.find(({ id }) => id !== leaving);
  if (name && heir && names.get(heir.id) !== name) nameLake(heir.id, name);
}

/** The nearest one first. */
export function listLakes(): Lake[] {
  const here = anglersPosition();
  const names = new Map(Object.entries(lakeNames()));
  return groupPlaces(Sess.d.list)
    .map((places, i) => {
      const lake = describe(places);
      // An older place may have joined the lake since that was named.
      const name = nameOf(places, names) || `${texts.places.lakes.lake} ${i + 1}`;
      return { ...lake, name, dist: here ? distKm(positionOf(here), positionOf(lake)) : Number.NaN };
    })
    .sort((a, b) => orderOf(a) - orderOf(b));
}

/** Lakes without a known distance come last. */
const orderOf = ({ dist }: Lake) => (Number.isFinite(dist) ? dist : 1e9);

/** The lake at which the user is. */
export const lakeHere = () => listLakes().find(({ dist }) => dist < LAKE_RADIUS) ?? null;

/** A lake is where its first place lies, and doesn't wander with later ones. */
function groupPlaces(places: readonly PlaceSession[]): LocatedPlace[][] {
  const lakes: LocatedPlace[][] = [];
  for (const place of places.filter(isLocated).sort((a, b) => a.t0 - b.t0)) {
    const lake = lakes.find(([first]) => distKm(positionOf(first), positionOf(place)) < LAKE_RADIUS);
    if (lake) lake.push(place);
    else lakes.push([place]);
  }
  return lakes;
}

function describe(places: LocatedPlace[]): Omit<Lake, "name" | "dist"> {
  const mean = (of: "lat" | "lon") => places.reduce((sum, place) => sum + place[of], 0) / places.length;
  const middle = { lat: mean("lat"), lon: mean("lon") };
  return {
    key: places[0].id,
    ...middle,
    sess: places,
    pins: places.reduce((sum, { id }) => sum + pinsSavedAt(id).length, 0),
    scansN: new Set(places.flatMap(({ scans }) => scans)).size,
    zones: Zones.list.filter(({ pts }) => pts.length && distKm(pts[0], positionOf(middle)) < LAKE_RADIUS)
      .length,
    home: HomeStore.near(middle, LAKE_RADIUS) !== null,
    last: Math.max(...places.map(({ t0, t1 }) => t1 || t0)),
    latest: places.reduce((latest, place) => (place.t1 > latest.t1 ? place : latest)),
  };
}

/** The name of the lake that a scan belongs to, by its key or by where it was made; empty when it isn't known. */
export function lakeOfScan(key: string, at: LatLonPair | null = null, lakes = listLakes()): string {
  const lake = lakes.find(
    (lake) =>
      lake.sess.some(({ scans }) => scans.includes(key)) ||
      (at && distKm(positionOf(lake), at) < LAKE_RADIUS),
  );
  return lake?.name ?? "";
}

/** How far a lake is; empty while that isn't known. */
export function awayText(km: number): string {
  if (!Number.isFinite(km)) return "";
  return km < 10 ? withComma(wayText(1000 * km, 1)) : `${figure(km)} km`;
}
