/** Keeps routes and the boat out of the no-go zones. */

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
import { haltBoat, say, untilNextOrder } from "../boat/stop";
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

/** Cache of the outlines: routes are checked at every move of a finger. */
const outlines = new WeakMap<readonly LatLonPair[], Outline>();

function outlineFor({ pts }: NoGoZone): Outline {
  let outline = outlines.get(pts);
  if (!outline) {
    outline = outlineOf(pts);
    outlines.set(pts, outline);
  }
  return outline;
}

/** The zone at a point, null for none. */
export const zoneAt = (point: LatLon) => Zones.list.find((zone) => contains(outlineFor(zone), point)) ?? null;

export const zoneBetween = (from: LatLon, to: LatLon) =>
  Zones.list.find((zone) => touches(outlineFor(zone), from, to)) ?? null;

/** Tells that no point can be set in a zone. */
export const refuseInZone = () => boatToast(`⛔ ${texts.mission.zones.denied}`, REFUSAL);

/** Why the boat may not go this way, from where it is now; empty when it may. */
export function zoneRefusal(wps: readonly Waypoint[]): string {
  if (!Zones.list.length || !wps.length) return "";
  const zone = firstOnWay(wps);
  return zone ? `⛔ ${texts.mission.zones.crossed(zone.name)}` : "";
}

/** The first zone on the way from the boat through the route, and home when the route ends with that order. */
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
/** Set when the boat was stopped in a zone; returns false once the angler has given it another order. */
let isHalted: (() => boolean) | null = null;
/** The angler has been told why the boat was stopped. */
let explained = false;
/** The boat was in the zone before its mission began. */
let wasInside = false;
/** The zone that the boat is in, and when it was last seen there. It has left only after `LEFT` ms, as positions are noisy. */
let entered: { id: number; seen: number } | null = null;
const LEFT = 3000;

/**
 * Runs after every status. Stops a boat that enters a zone on a mission. An angler who steers it there by hand is only warned,
 * and may call it home from there.
 */
export function watchZones(boat: LatLon | null = believedPosition()): void {
  if (!boat) return;
  const zone = zoneAt(boat);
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
    // From here "Continue" is refused.
    const byController = `${texts.boat.stopped} ${texts.mission.commands.byController}`;
    attempt("zones: stop", () => haltBoat(() => say(byController, ALERT)));
    isHalted = untilNextOrder();
  }
  if (now - alerted < ALERT_EVERY) return;
  alerted = now;
  const words = texts.mission.zones;
  const text = `⛔ ${words.inside(zone.name)}${isMoving && isHalted?.() ? ` – ${words.stopping}` : ""}`;
  // Replaces the stop's own notice, because it gives the reason.
  if (isHalted && !explained) boatToast(text, ALERT);
  else boatRemark(text, ALERT);
  explained = true;
  attempt("zones: tone", () => QLMBeep.play());
  attempt("zones: vibration", () => navigator.vibrate?.([300, 100, 300]));
}
