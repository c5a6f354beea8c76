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

/** The boat's stay in a zone, and what the app has done about it. */
interface Stay {
  readonly id: number;
  /** When the boat was last seen there. It has left only after `LEFT` ms, as positions are noisy. */
  seen: number;
  /** The boat has been there without a mission: the angler steered it in. */
  byHand: boolean;
  /** Set once the app has stopped the boat; returns false when the angler has given it another order since. */
  isHalted: (() => boolean) | null;
  alerted: number;
}

const LEFT = 3000;
let stay: Stay | null = null;

/**
 * Runs at every position of the boat. Stops a boat that enters a zone on a mission. An angler who steers it there by hand is
 * only warned, and may call it home from there.
 */
export function watchZones(boat: LatLon | null = believedPosition()): void {
  if (!boat) return;
  const zone = zoneAt(boat);
  const now = steadyNow();
  if (stay && (zone ? zone.id !== stay.id : now - stay.seen > LEFT)) stay = null;
  if (!zone) return;
  stay ??= { id: zone.id, seen: now, byHand: false, isHalted: null, alerted: Number.NEGATIVE_INFINITY };
  stay.seen = now;
  const { way } = Course;
  stay.byHand ||= way === null;
  const isForbidden = way !== null && !(stay.byHand && way.kind === "home");
  // Without a link the stop would wait, and reach the boat wherever it is by then.
  const mustStop = isForbidden && !stay.isHalted && Auto.connected;
  if (mustStop) stay.isHalted = haltInZone();
  else if (now - stay.alerted < ALERT_EVERY) return;
  stay.alerted = now;
  const words = texts.mission.zones;
  const text = `⛔ ${words.inside(zone.name)}${isForbidden && stay.isHalted?.() ? ` – ${words.stopping}` : ""}`;
  // Replaces the stop's own notice, because it gives the reason.
  if (mustStop) boatToast(text, ALERT);
  else boatRemark(text, ALERT);
  attempt("zones: tone", () => QLMBeep.play());
  attempt("zones: vibration", () => navigator.vibrate?.([300, 100, 300]));
}

function haltInZone(): () => boolean {
  // From here "Continue" is refused.
  const byController = `${texts.boat.stopped} ${texts.mission.commands.byController}`;
  attempt("zones: stop", () => haltBoat(() => say(byController, ALERT)));
  return untilNextOrder();
}
