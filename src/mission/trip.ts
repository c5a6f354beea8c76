/**
 * Trips of the boat to one point. The dialog offers what the boat does there and how it comes back; the trip is then followed
 * until everything has been released.
 */

import { showMessage } from "../app/message";
import type { GoPreset, Pin } from "../app/pin";
import { app } from "../app/state";
import { after } from "../base/beat";
import { steadyNow } from "../base/clock";
import { byId } from "../base/dom";
import type { LatLon } from "../base/geo";
import { AM, requestBoatMap } from "../boat/am";
import { Auto, type Release } from "../boat/auto";
import { believedPosition, hasStayed } from "../boat/belief";
import { isDoroz, releaseWords } from "../boat/boat-type";
import { Course, type GoTarget, type Trip } from "../boat/course";
import { Go } from "../boat/drawing";
import type { Waypoint } from "../boat/frames";
import { panelMessage } from "../boat/messages";
import { bringStop } from "../boat/screen";
import { isKept } from "../boat/standing";
import { endFollowing, stopBoat } from "../boat/stop";
import { addPinAction, addPointAction } from "../map/popups";
import { pinLabel, savePins } from "../pins/store";
import { texts } from "../texts";
import { directionOf } from "./arc-home";
import { warningsOf } from "./battery";
import { arcBack, ownRouteTo, type WayBack } from "./chosen-way-home";
import { routeLength } from "./estimate";
import { confirmOrder, straightHome } from "./orders";
import { clearBoatPlan } from "./plan";
import { hideTripDialog, showTripDialog, tellOfTrip, tickBoxes, tripChoices } from "./trip-dialog";
import { releasesOf, type TripChoices, tripBy, tripRoute } from "./trip-route";
import { maySend, sendAndStart } from "./upload";

/** The boat is at its target within so many metres. The trip is over once it has been there for so many ms with nothing to do. */
const THERE = 4;
const STAY = 8000;
const AFTER_LAST_RELEASE = 1500;
/** After so many ms at the target everything counts as released, in case the reports were lost. */
const UNHEARD = 20_000;
/** Within so many metres of the target the boat's heading can't be told. */
const SHORTEST_WAY = 1;

export function setUpBoatTrips(): void {
  const offer = { icon: "navigation", label: () => texts.mission.sendHere } as const;
  addPointAction({
    ...offer,
    order: 30,
    run: ({ la, lo }) => sendFromMap(() => openTripTo({ lat: la, lon: lo })),
  });
  addPinAction({ ...offer, order: 10, run: (pin) => sendFromMap(() => openTrip(pin)) });
}

/** Opens a trip from the bottom map, which also offers it without a link. */
function sendFromMap(choose: () => void): void {
  if (!Auto.connected) {
    showMessage(texts.mission.trip.connectFirst, { refusal: true });
    return;
  }
  choose();
}

/** Opens the dialog for a spot. */
export function openTrip(pin: Pin): void {
  takePin(pin, true);
  showTripDialog();
}

/** Opens the dialog for any other point. */
export function openTripTo({ lat, lon }: LatLon): void {
  Go.target = { lat, lon, note: "" };
  showTripDialog();
}

/** Sends the boat to a spot with the choices of its last trip, after a question. */
export function repeatTrip(pin: Pin): void {
  takePin(pin, false);
  void sendToTarget();
}

function takePin(pin: Pin, withDefaults: boolean): void {
  Go.target = { lat: pin.la, lon: pin.lo, note: pinLabel(pin, app.currentPins.indexOf(pin)), pin };
  tickLast(pin, withDefaults);
  requestBoatMap();
}

/** Ticks the choices of the pin's last trip. Without one, the usual choices are ticked, or nothing changes. */
export function tickLast({ go }: Pin, withDefaults = false): void {
  if (go) tickBoxes(choicesFor(go));
  else if (withDefaults) tickUsual();
}

export function tickUsual(): void {
  const doroz = isDoroz();
  tickBoxes({ L: !doroz, R: !doroz, H: doroz, end: Auto.hasHome ? "home" : "hold" });
}

/** Converts choices made for two hoppers for a Doroz, which has one. */
function choicesFor({ L = false, R = false, H = false, end = "hold" }: GoPreset): Omit<TripChoices, "way"> {
  return isDoroz() ? { L: false, R: false, H: L || R || H, end } : { L, R, H, end };
}

/** The route, and the note on its way home for the question. */
export function planTrip(target: GoTarget, choices: TripChoices): { wps: Waypoint[]; note: string } {
  const { boat, homePt } = Auto;
  const words = texts.mission.trip;
  if (choices.way === "classic" || !boat || !homePt) return { wps: tripRoute(target, choices), note: "" };
  const points = wayBack(choices.way, target, boat, homePt);
  const wps = tripRoute(target, choices, homePt, points);
  const note = points ? words.back[choices.way] : `${texts.mission.straight} (${words.noWay[choices.way]})`;
  return { wps, note };
}

function wayBack(way: Exclude<WayBack, "classic">, target: GoTarget, boat: LatLon, home: LatLon) {
  if (way === "route") return ownRouteTo(home);
  const heading = directionOf(AM.xy(boat.lat, boat.lon), AM.xy(target.lat, target.lon), SHORTEST_WAY);
  return heading && arcBack(target, home, heading);
}

function refuse(text: string): false {
  tellOfTrip(text);
  return false;
}

/** Sends the boat to the target; true when it has set off. `confirmed` skips the question. */
export async function sendToTarget(confirmed = false): Promise<boolean> {
  const { target } = Go;
  if (!target) return false;
  const choices = tripChoices();
  if (choices.end === "home" && !Auto.hasHome) return refuse(texts.mission.trip.noHome);
  tellOfTrip("");
  const { wps, note } = planTrip(target, choices);
  if (!confirmed) {
    if (!maySend(wps, tellOfTrip)) return false;
    if (!(await confirmOrder(question(choices, note), texts.mission.send, warningsOf()))) return false;
  }
  return setOff(target, choices, wps);
}

function question(choices: TripChoices, note: string): string {
  const words = texts.mission.trip;
  const drops = releasesOf(choices).map((release) => releaseWords(release, texts.boat.releases));
  return [
    words.ask,
    "",
    `${words.atTheTarget} ${[...drops, choices.end === "home" ? words.comesHome : words.stays].join(" → ")}`,
    ...(note ? [`${words.return} ${note}`] : []),
    "",
    words.warning,
  ].join("\n");
}

/** Keeps the choices with the pin, for the next trip. */
function keepChoices({ pin }: GoTarget, { L, R, H, end }: TripChoices): void {
  if (!pin) return;
  const sent = Auto.simulated ? {} : { t: Date.now(), fed: [] };
  pin.go = { ...pin.go, L, R, H, end, ...sent };
  savePins();
}

function setOff(target: GoTarget, choices: TripChoices, wps: Waypoint[]): Promise<boolean> {
  const begin = () => {
    target.isSent = true;
    keepChoices(target, choices);
    hideTripDialog();
    byId<HTMLSelectElement>("goBack").value = "classic";
    // The trip may have been started from the bottom map: the angler must see the boat, and have STOP at hand.
    bringStop();
    clearBoatPlan();
  };
  const { underWay } = texts.mission.trip;
  return sendAndStart(tripBy(target, wps), { underWay, begin, tell: tellOfTrip });
}

/**
 * Runs after every status: ends a trip that stays at its target when there is nothing left to do there. A boat that should come
 * home from there but stays may be stuck: its battery is still watched.
 */
export function followTrip(): void {
  const { trip } = Course;
  if (!trip || trip.comesHome || !Auto.connected || metresTo(trip) >= THERE) return;
  const now = steadyNow();
  if (trip.expect.size) {
    if (hasStayed(THERE, UNHEARD) && !isKept()) complete(trip.route);
  } else if (trip.t0 === null) Course.waits(now);
  else if (now - trip.t0 > STAY) complete(trip.route);
}

export function noteRelease(release: Release): void {
  Course.released(release, steadyNow());
  const { trip } = Course;
  if (trip && !trip.expect.size) after(AFTER_LAST_RELEASE, () => complete(trip.route));
}

/** Ends the trip. A boat that is still on its way is stopped, as the app no longer follows it. */
export function finishTrip(): void {
  const { trip } = Course;
  if (!trip) return;
  if (metresTo(trip) < THERE) complete(trip.route);
  else stopBoat();
}

function metresTo({ t }: Trip): number {
  const boat = believedPosition();
  return boat ? routeLength([boat, t]) : Number.POSITIVE_INFINITY;
}

/** Everything is done at the target: the boat stays, or its way home begins. */
function complete(route: readonly Waypoint[]): void {
  const { trip } = Course;
  if (trip?.route !== route) return;
  const { t, comesHome } = trip;
  if (!comesHome) panelMessage(texts.mission.trip.staysThere);
  const back = route.filter(({ lat, lon }) => lat !== t.lat || lon !== t.lon);
  const wayHome = back.length ? back : straightHome();
  // The boat goes on counting the waypoints of the whole trip.
  endFollowing(comesHome ? Course.comesHome(wayHome, back.length - route.length) : Course.done());
}
