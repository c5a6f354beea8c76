/**
 * The angler's places: each groups the pins and scans of one spot at the water. One of them is current. Here is their store
 * with its small operations; what is done with places lies in files of its own.
 */

import { showMessage } from "../app/message";
import { notStored } from "../app/not-stored";
import { closePanel } from "../app/panel";
import { loadPlaces, type PlaceSession, type PlaceStore, placesReadWhole } from "../app/place";
import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import { Tablet, type TabletFix } from "../app/tablet";
import { countOf } from "../base/counted";
import { distKm } from "../base/geo";
import { attempt } from "../base/guard";
import { fmtDateTime, fmtShortMoment } from "../base/moments";
import { keepSpare, writeJson } from "../base/store";
import { wayText } from "../base/units";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { drawMap } from "../map/operations";
import { renderPinList } from "../pins/operations";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";
import { placeMade } from "./operations";

/** A worse fix of the tablet is never used, in metres. */
const GOOD_ACCURACY = 40;
const KEY = "qlm-sess";

export interface Position {
  lat: number;
  lon: number;
  /** "tablet", or whose position stands in for it. */
  src: string;
}

interface NewPlace extends Pick<PlaceSession, "made"> {
  /** Else it lies where the tablet or the boat is. */
  at?: { lat: number; lon: number };
  keepPlan?: boolean;
}

export const Sess = {
  d: { list: [], cur: null } as PlaceStore,
  /** The tablet's place under the name by which code outside the app knows it. */
  get pos(): TabletFix | null {
    return Tablet.fix;
  },
  set pos(fix) {
    Tablet.fix = fix;
  },
  /** The scan that stands out on the map for a moment. */
  _hl: null as LoadedScan | null,
  /** Since when the first choice of a place waits for a position, by `steadyNow`, and its timer. */
  _t0: Number.NEGATIVE_INFINITY,
  _st: 0,
  /** The user or the app has chosen a place since the start. */
  _chosen: false,
  /** The tablet was found at another spot a moment ago. */
  _asked: false,
  /** How many of the gathered scans were chosen to be shown; null when nobody chose. */
  _shown: null as number | null,

  init(): void {
    Sess.d = loadPlaces();
  },

  save(): boolean {
    return (placesReadWhole() || keepSpare(KEY)) && writeJson(KEY, Sess.d);
  },

  get: (id: string | null) => Sess.d.list.find((place) => place.id === id),
  cur: () => Sess.get(Sess.d.cur),
  pinsOf: (id: string) => app.allPins.filter((pin) => pin.s === id),

  /** Where the angler is: the tablet's good fix, else the boat's home, else the boat. */
  here(): Position | null {
    const { fix } = Tablet;
    if (fix && !(fix.acc && fix.acc >= GOOD_ACCURACY)) return { lat: fix.lat, lon: fix.lon, src: "tablet" };
    if (Auto.homePt) return { lat: Auto.homePt.lat, lon: Auto.homePt.lon, src: "domov" };
    return Auto.boat && { lat: Auto.boat.lat, lon: Auto.boat.lon, src: texts.places.boat };
  },

  /** In metres; NaN when one of them isn't known. */
  dist: (place: PlaceSession | null | undefined, to: { lat: number; lon: number } | null) =>
    place && to && place.lat !== null && place.lon !== null
      ? distKm([place.lat, place.lon], [to.lat, to.lon]) * 1000
      : Number.NaN,

  fmt: fmtDateTime,

  /** How many spots and scans it has. */
  holds({ id, scans }: PlaceSession): [spots: string, scans: string] {
    const { spots, scans: words } = texts.places;
    return [countOf(Sess.pinsOf(id).length, spots), countOf(scans.length, words)];
  },

  info(place: PlaceSession): string {
    const parts = [Sess.fmt(place.t1), ...Sess.holds(place)];
    const away = Sess.dist(place, Sess.here());
    if (Number.isFinite(away)) parts.push(`${wayText(away, 1)} ${texts.places.fromHere}`);
    return parts.join(" · ");
  },

  /** A new place becomes the current one, here or `at` a position. `keepPlan` leaves the boat's area and route alone. */
  create({ at, keepPlan = false, made }: NewPlace = {}): string {
    const position = at ?? Sess.here();
    const now = Date.now();
    const place: PlaceSession = {
      id: `s${now}`,
      name: placeName(now),
      lat: position?.lat ?? null,
      lon: position?.lon ?? null,
      t0: now,
      t1: now,
      scans: [],
      rect: null,
      ...(made && { made }),
    };
    Sess.d.list.push(place);
    Sess.d.cur = place.id;
    Sess.save();
    setCurrentPins(pinsOfPlace(place));
    renderPinList();
    if (app.grid) attempt("map of the new place", drawMap);
    if (!keepPlan) placeMade();
    requestBoatMap();
    return place.id;
  },

  ensure: (): string => Sess.cur()?.id ?? Sess.create({ keepPlan: true }),

  touch(): boolean {
    const place = Sess.cur();
    if (!place) return true;
    place.t1 = Date.now();
    return Sess.save();
  },

  addScan(key: string): void {
    const place = Sess.get(Sess.ensure())!;
    if (!place.scans.includes(key)) place.scans.push(key);
    Sess.touch();
  },

  /** The scan's place may have been made before anybody knew where it lies. */
  locate(key: string, { la, lo }: { la: number; lo: number }): void {
    const place = Sess.d.list.find(({ scans }) => scans.includes(key));
    if (place?.lat !== null) return;
    Object.assign(place, { lat: la, lon: lo });
    Sess.save();
  },

  /** A deleted scan leaves every place. */
  forgetScan(key: string): void {
    for (const place of Sess.d.list) place.scans = place.scans.filter((other) => other !== key);
    Sess.save();
  },

  saveRect(): void {
    const place = Sess.cur();
    if (!place) return;
    const area = Auto.rect;
    place.rect = area?.b ? { th: area.th, a: corner(area.a, area.th), b: corner(area.b, area.th) } : null;
    Sess.save();
  },

  label(): void {
    const chip = document.getElementById("qSess");
    if (!chip) return;
    const scans = app.scans.filter(({ live }) => !live).length;
    chip.textContent = Sess.cur()
      ? `${countOf(scans, texts.places.scans)} · ${countOf(app.currentPins.length, texts.places.spots)}`
      : "";
  },

  hide: closePanel,
};

let endRefusal = () => {};

/** Whoever makes, names or deletes something must know when the device didn't keep that: until it keeps the next change. */
export function tellUnlessStored(stored: boolean): void {
  endRefusal();
  if (!stored) endRefusal = showMessage(notStored(texts.places.notStored), { refusal: true });
}

/** What a place is called until the user names it. */
export const placeName = (madeAt: number) => `${texts.places.spot} ${fmtShortMoment(madeAt)}`;

/** From the area's turned frame back to the map's, and to degrees. */
function corner([u, v]: [number, number], th: number): [number, number] {
  const { lat, lon } = AM.ll(Math.cos(th) * u + Math.sin(th) * v, -Math.sin(th) * u + Math.cos(th) * v);
  return [lat, lon];
}
