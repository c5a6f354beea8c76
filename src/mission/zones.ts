/** The no-go zones: where they are kept, what they refuse, and the watch over the boat. */

import { readCorner } from "../app/pin";
import { steadyNow } from "../base/clock";
import type { LatLon } from "../base/geo";
import { attempt } from "../base/guard";
import { asList, isNumber, isRecord, keepSpare, readJson, writeJson } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { BoatCmd, type Waypoint } from "../boat/frames";
import { boatRemark, boatToast } from "../boat/messages";
import { untilNextOrder } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";
import { type NoGoZone, type Place, Zones } from "./members";
import { noGoZones } from "./operations";
import { readWhole } from "./stored-places";
import { contains, type Outline, outlineOf, touches } from "./zone-geometry";

const KEY = "qlm-zones";
const ALERT_EVERY = 4000;
const ALERT = 5000;
const REFUSAL = 3000;

export function setUpZones(): void {
  Zones.list = load();
  storedChanged.also((keys) => {
    if (!keys.includes(KEY)) return;
    Zones.list = load();
    requestBoatMap();
  });
  Zones.save.perform(save);
  Zones.at.perform((lat, lon) => zoneAt({ lat, lon }));
  Zones.routeBad.perform(routeBad);
  Zones.deny.perform(() => boatToast(`⛔ ${texts.mission.zones.denied}`, REFUSAL));
  Zones.watch.perform(watch);
  noGoZones.perform(() => Zones.list);
}

/** A zone without one of its corners would be another one: it is dropped whole. */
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

const load = () => readJson<NoGoZone[]>(KEY, readZones, []);

const save = () => (readWhole(KEY, load().length) || keepSpare(KEY)) && writeJson(KEY, Zones.list);

/** Made once a zone: the routes are checked at every move of a finger. */
const outlines = new WeakMap<readonly LatLon[], Outline>();

function outlineFor({ pts }: NoGoZone): Outline {
  let outline = outlines.get(pts);
  if (!outline) {
    outline = outlineOf(pts);
    outlines.set(pts, outline);
  }
  return outline;
}

const zoneAt = (place: Place) => Zones.list.find((zone) => contains(outlineFor(zone), place)) ?? null;
const zoneBetween = (from: Place, to: Place) =>
  Zones.list.find((zone) => touches(outlineFor(zone), from, to)) ?? null;

function routeBad(wps: readonly Waypoint[]): string {
  if (!Zones.list.length || !wps.length) return "";
  const zone = firstOnWay(wps);
  return zone ? `⛔ ${texts.mission.zones.crossed(zone.name)}` : "";
}

/** From the boat through the route, and home when it ends with that order. */
function firstOnWay(wps: readonly Waypoint[]): NoGoZone | null {
  const { boat, homePt } = Auto;
  let from: Place = boat ?? wps[0];
  let zone = zoneAt(from);
  for (let i = 0; i < wps.length && !zone; i++) {
    zone = zoneBetween(from, wps[i]);
    from = wps[i];
  }
  const goesHome = wps[wps.length - 1].action === BoatCmd.HOME;
  return zone ?? (goesHome && homePt ? zoneBetween(from, homePt) : null);
}

let alerted = Number.NEGATIVE_INFINITY;
/** Set since the boat was stopped in a zone: tells whether that still counts, or the angler has sent it on. */
let isHalted: (() => boolean) | null = null;
/** The angler knows why it was stopped. */
let explained = false;
/** The boat lay in the zone before it was sent anywhere. */
let wasInside = false;

/** Whoever steers the boat into a zone by hand is only warned, and may call it home from there. */
function watch(lat: number, lon: number): void {
  if (!Zones.list.length) return;
  const zone = zoneAt({ lat, lon });
  if (!zone) {
    isHalted = null;
    wasInside = false;
    return;
  }
  const { way } = Course;
  wasInside ||= way === null;
  const isMoving = way !== null && !(wasInside && way.kind === "home");
  if (isMoving && !isHalted) {
    explained = false;
    attempt("zones: stop", () => Auto.halt());
    isHalted = untilNextOrder();
  }
  const now = steadyNow();
  if (now - alerted < ALERT_EVERY) return;
  alerted = now;
  const words = texts.mission.zones;
  const text = `⛔ ${words.inside(zone.name)}${isMoving && isHalted?.() ? ` – ${words.stopping}` : ""}`;
  // Over the stop's own notice: this one says why.
  if (isHalted && !explained) boatToast(text, ALERT);
  else boatRemark(text, ALERT);
  explained = true;
  attempt("zones: tone", () => QLMBeep.play());
  attempt("zones: vibration", () => navigator.vibrate?.([300, 100, 300]));
}
