/** The places at the water as the tablet keeps them: the current one, when each was used, and the scans that belong to it. */

import { loadPlaces, type PlaceSession, type PlaceStore, placesReadWhole } from "../app/place";
import { app } from "../app/state";
import { Tablet, type TabletFix } from "../app/tablet";
import { timeInOrder } from "../base/clock";
import { distKm, type LatLon, type StoredPoint } from "../base/geo";
import { fmtShortMoment } from "../base/moments";
import { keepSpare, writeJson } from "../base/store";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";

/** A worse fix of the tablet is never used, in metres. */
const GOOD_ACCURACY = 40;
const KEY = "qlm-sess";

export interface Position extends LatLon {
  /** "tablet", or whose position stands in for it. */
  src: string;
}

export const Sess = {
  d: { list: [], cur: null } as PlaceStore,
  /** The tablet's position and the marked scan under the names by which code outside the app knows them. */
  get pos(): TabletFix | null {
    return Tablet.fix;
  },
  set pos(fix) {
    Tablet.fix = fix;
  },
  get _hl(): LoadedScan | null {
    return app.markedScan;
  },
  /** Since when the first choice of a place waits for a position, by `steadyNow`, and its timer. */
  _t0: Number.NEGATIVE_INFINITY,
  _st: 0,
  /** The user or the app has chosen a place since the start. */
  _chosen: false,
  /** The tablet was found away from its place a moment ago. */
  _asked: false,
  /** How many of the gathered scans were chosen to be shown; null when nobody chose. */
  _shown: null as number | null,
};

export function takeStoredPlaces(): void {
  Sess.d = loadPlaces();
}

export const savePlaces = (): boolean => (placesReadWhole() || keepSpare(KEY)) && writeJson(KEY, Sess.d);

export const placeById = (id: string | null) => Sess.d.list.find((place) => place.id === id);
export const pinsSavedAt = (id: string) => app.allPins.filter((pin) => pin.s === id);
export const currentPlace = () => placeById(Sess.d.cur);

/** Where the angler is: the tablet's good fix, else the boat's home, else the boat. */
export function anglersPosition(): Position | null {
  const { fix } = Tablet;
  if (fix && !(fix.acc && fix.acc >= GOOD_ACCURACY)) return { lat: fix.lat, lon: fix.lon, src: "tablet" };
  if (Auto.homePt) return { lat: Auto.homePt.lat, lon: Auto.homePt.lon, src: "domov" };
  return Auto.boat && { lat: Auto.boat.lat, lon: Auto.boat.lon, src: texts.places.boat };
}

/** In metres; NaN when one of them isn't known. */
export const distanceFromPlace = (place: PlaceSession | null | undefined, to: LatLon | null) =>
  place && to && place.lat !== null && place.lon !== null
    ? distKm([place.lat, place.lon], [to.lat, to.lon]) * 1000
    : Number.NaN;

/** The one that was used last comes first. */
export const latestFirst = (a: PlaceSession, b: PlaceSession) => timeInOrder(b.t1) - timeInOrder(a.t1);

/** The current place was used just now. */
export function touchPlace(): boolean {
  const place = currentPlace();
  if (!place) return true;
  place.t1 = Date.now();
  return savePlaces();
}

/** Gives the scan's place a position, if it was made before one was known. */
export function locatePlaceOf(key: string, { la, lo }: StoredPoint): void {
  const place = Sess.d.list.find(({ scans }) => scans.includes(key));
  if (place?.lat !== null) return;
  Object.assign(place, { lat: la, lon: lo });
  savePlaces();
}

/** A deleted scan leaves every place. */
export function dropScanFromPlaces(key: string): void {
  for (const place of Sess.d.list) place.scans = place.scans.filter((other) => other !== key);
  savePlaces();
}

/** The area that the boat is to scan stays with the current place. */
export function saveAreaOfPlace(): void {
  const place = currentPlace();
  if (!place) return;
  const area = Auto.rect;
  place.rect = area?.b ? { th: area.th, a: corner(area.a, area.th), b: corner(area.b, area.th) } : null;
  savePlaces();
}

/** What a place is called until the user names it. */
export const placeName = (madeAt: number) => `${texts.places.spot} ${fmtShortMoment(madeAt)}`;

/** Adds an empty place to the list. The caller saves it. */
export function addPlace(at: LatLon | null, madeAt: number, more: Partial<PlaceSession>): PlaceSession {
  let n = madeAt;
  while (placeById(`s${n}`)) n++;
  const place = {
    id: `s${n}`,
    name: placeName(madeAt),
    lat: at?.lat ?? null,
    lon: at?.lon ?? null,
    t0: madeAt,
    t1: madeAt,
    scans: [],
    rect: null,
    ...more,
  };
  Sess.d.list.push(place);
  return place;
}

/** From the area's turned frame back to the map's, and to degrees. */
function corner([u, v]: [number, number], th: number): [number, number] {
  const { lat, lon } = AM.ll(Math.cos(th) * u + Math.sin(th) * v, -Math.sin(th) * u + Math.cos(th) * v);
  return [lat, lon];
}
