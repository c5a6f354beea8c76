/** The no-go zones: what they refuse, and the watch over the boat. */

import { steadyNow } from "../base/clock";
import type { LatLon, LatLonPair } from "../base/geo";
import { attempt } from "../base/guard";
import { storedChanged } from "../base/stored-changes";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { believedPosition } from "../boat/belief";
import { Course } from "../boat/course";
import { BoatCmd, type Waypoint } from "../boat/frames";
import { boatRemark, boatToast } from "../boat/messages";
import { loadZones, type NoGoZone, Zones } from "../boat/no-go-zones";
import { haltBoat, untilNextOrder } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";
import { contains, type Outline, outlineOf, touches } from "./zone-geometry";

const ALERT_EVERY = 4000;
const ALERT = 5000;
const REFUSAL = 3000;

export function setUpZones(): void {
  loadZones();
  storedChanged.also((keys) => {
    if (!keys.includes(Zones.k)) return;
    loadZones();
    requestBoatMap();
  });
}

/** Made once a zone: the routes are checked at every move of a finger. */
const outlines = new WeakMap<readonly LatLonPair[], Outline>();

function outlineFor({ pts }: NoGoZone): Outline {
  let outline = outlines.get(pts);
  if (!outline) {
    outline = outlineOf(pts);
    outlines.set(pts, outline);
  }
  return outline;
}

/** The zone at a place, null for none. */
export const zoneAt = (place: LatLon) => Zones.list.find((zone) => contains(outlineFor(zone), place)) ?? null;

export const zoneBetween = (from: LatLon, to: LatLon) =>
  Zones.list.find((zone) => touches(outlineFor(zone), from, to)) ?? null;

/** Says that no point can be placed in a zone. */
export const refuseInZone = () => boatToast(`⛔ ${texts.mission.zones.denied}`, REFUSAL);

/** Why the boat may not go this way, from where it is now; empty when it may. */
export function zoneRefusal(wps: readonly Waypoint[]): string {
  if (!Zones.list.length || !wps.length) return "";
  const zone = firstOnWay(wps);
  return zone ? `⛔ ${texts.mission.zones.crossed(zone.name)}` : "";
}

/** From the boat through the route, and home when it ends with that order. */
function firstOnWay(wps: readonly Waypoint[]): NoGoZone | null {
  const { boat, homePt } = Auto;
  let from: LatLon = boat ?? wps[0];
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
/** The zone that all this is about, and when the boat was seen in it last: at its border the places tremble in and out. */
let entered: { id: number; seen: number } | null = null;
const LEFT = 3000;

/**
 * Runs after every status. A zone stops every boat on its mission. Whoever steers the boat into one by hand is only warned, and
 * may call it home from there.
 */
export function watchZones(place: LatLon | null = believedPosition()): void {
  if (!place) return;
  const zone = zoneAt(place);
  const now = steadyNow();
  if (entered && (zone ? zone.id !== entered.id : now - entered.seen > LEFT)) {
    isHalted = null;
    wasInside = false;
    entered = null;
  }
  if (!zone) return;
  entered = { id: zone.id, seen: now };
  const { way } = Course;
  wasInside ||= way === null;
  const isMoving = way !== null && !(wasInside && way.kind === "home");
  if (isMoving && !isHalted) {
    explained = false;
    attempt("zones: stop", haltBoat);
    isHalted = untilNextOrder();
  }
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
