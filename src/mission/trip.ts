/**
 * Trips of the boat to one point: what it does there and how it comes back is chosen in the dialog; then it is sent off and
 * followed until everything chosen has been released.
 */

import { showMessage } from "../app/message";
import { app } from "../app/state";
import { AM } from "../automap/am";
import { requestBoatMap } from "../automap/operations";
import { byId } from "../base/dom";
import { Auto, type Release } from "../boat/auto";
import { isDoroz } from "../boat/boat-type";
import type { Waypoint } from "../boat/frames";
import { confirmOrder, endMission, isUnderWay, startAutopilot } from "../boat/stop";
import { addPinAction, addPointAction } from "../map/popups";
import type { Pin } from "../pins/pin";
import { pinLabel, savePins } from "../pins/store";
import { texts } from "../texts";
import { slovak } from "../texts/shared";
import { weakBattery } from "./battery";
import { lengthOf } from "./estimate";
import { Back, Go, type GoTarget, type Place, type Trip, type WayBack } from "./members";
import { clearBoatPlan } from "./operations";
import { tickBoxes, tripChoices } from "./trip-dialog";
import { releasesOf, type TripChoices, tripRoute } from "./trip-route";
import { maySend, sendRoute } from "./upload";
import { directionOf } from "./ways-home";

/** Metres from the target at which the boat counts as there, and how long it stays until the trip is over. */
const THERE = 4;
const STAY = 8000;
const AFTER_LAST_RELEASE = 1500;
/** Nearer to the target than this, the boat has no direction of its own, in metres. */
const SHORTEST_WAY = 1;

export function setUpBoatTrips(): void {
  Go.open.perform(open);
  Go.openAt.perform(({ lat, lon }) => {
    Go.target = { lat, lon, note: "" };
    Go.show();
  });
  Go.quick.perform((pin) => {
    takePin(pin, false);
    void Go.send();
  });
  Go.send.perform(send);
  Go.cancel.perform(cancel);
  Go.tick.perform(tick);
  Go.onFired.perform(onFired);
  Go.finish.perform(() => {
    Go.run = null;
  });
  const offer = { icon: "navigation", label: () => slovak.mission.sendHere } as const;
  addPointAction({
    ...offer,
    place: 30,
    run: ({ la, lo }) => sendFromMap(() => Go.openAt({ lat: la, lon: lo })),
  });
  addPinAction({ ...offer, place: 10, run: (pin) => sendFromMap(() => Go.open(pin)) });
}

/** The bottom map offers it always: it says what is missing. */
function sendFromMap(choose: () => void): void {
  if (!Auto.connected) {
    showMessage(texts.mission.trip.connectFirst, { refusal: true });
    return;
  }
  clearBoatPlan();
  Go.cancel();
  choose();
}

function cancel(): void {
  Go.target = null;
  Go.hide();
  requestBoatMap();
}

function open(pin: Pin): void {
  takePin(pin, true);
  Go.show();
}

/** The pin's last trip decides what is ticked; without one the usual choices, or those that stand there. */
function takePin(pin: Pin, withDefaults: boolean): void {
  Go.target = { lat: pin.la, lon: pin.lo, note: pinLabel(pin, app.currentPins.indexOf(pin)), pin };
  if (pin.go) tickBoxes({ L: false, R: false, H: false, end: "hold", ...pin.go });
  else if (withDefaults) {
    const doroz = isDoroz();
    tickBoxes({ L: !doroz, R: !doroz, H: doroz, end: Auto.hasHome ? "home" : "hold" });
  }
  requestBoatMap();
}

/** The route, and what the question says of its way home. */
function planTrip(target: GoTarget, choices: TripChoices): { wps: Waypoint[]; note: string } {
  const { boat, homePt } = Auto;
  const words = texts.mission.trip;
  if (choices.way === "classic" || !boat || !homePt) return { wps: tripRoute(target, choices), note: "" };
  const points = wayBack(choices.way, target, boat, homePt);
  const wps = tripRoute(target, choices, homePt, points);
  const note = points ? words.back[choices.way] : `${slovak.mission.straight} (${words.noWay[choices.way]})`;
  return { wps, note };
}

function wayBack(way: Exclude<WayBack, "classic">, target: GoTarget, boat: Place, home: Place) {
  if (way === "route") return Back.route(home);
  const heading = directionOf(AM.xy(boat.lat, boat.lon), AM.xy(target.lat, target.lon), SHORTEST_WAY);
  return heading && Back.arc(target, home, heading);
}

function refuse(text: string): false {
  Go.msg(text);
  return false;
}

async function send(confirmed = false): Promise<boolean> {
  const { target } = Go;
  if (!target) return false;
  const choices = tripChoices();
  if (choices.end === "home" && !Auto.hasHome) return refuse(texts.mission.trip.noHome);
  Go.msg("");
  const { wps, note } = planTrip(target, choices);
  if (!confirmed) {
    if (!maySend(wps, Go.msg)) return false;
    if (!(await confirmOrder(question(choices, note), texts.boat.send))) return false;
  }
  return setOff(target, choices, wps);
}

function question(choices: TripChoices, note: string): string {
  const words = texts.mission.trip;
  const drops = releasesOf(choices).map((release) => texts.boat.releases[release]);
  const lines = [
    words.ask,
    "",
    `${words.atTheTarget} ${[...drops, choices.end === "home" ? words.comesHome : words.stays].join(" → ")}`,
    ...(note ? [`${words.return} ${note}`] : []),
    "",
    words.warning,
  ];
  const level = weakBattery();
  if (level !== null) lines.push("", words.charge(level));
  if (Auto.st?.water === false) lines.push("", words.notInWater);
  return lines.join("\n");
}

/** The pin remembers them for its next trip. What is released there, the diary notes. */
function keepChoices({ pin }: GoTarget, { L, R, H, end }: TripChoices): void {
  if (!pin) return;
  pin.go = { ...pin.go, L, R, H, end };
  savePins();
}

async function setOff(target: GoTarget, choices: TripChoices, wps: Waypoint[]): Promise<boolean> {
  const wasMoving = isUnderWay();
  const trip: Trip = { t: target, comesHome: choices.end === "home", expect: new Set(releasesOf(choices)) };
  const begin = () => {
    keepChoices(target, choices);
    Go.hide();
    byId<HTMLSelectElement>("goBack").value = "classic";
    // Whoever sends the boat from the bottom map must see what becomes of it, and have STOP at hand.
    if (!Auto.active) Auto.open();
    endMission();
    clearBoatPlan();
    Auto.mission = "goto";
    Go.run = trip;
  };
  const outcome = await sendRoute(wps, begin, Go.msg);
  if (outcome === "refused") return false;
  if (outcome === "sent" && startAutopilot(texts.mission.trip.underWay)) {
    const passes = wps.some(({ action, lat }) => action === 0 && lat !== wps[0].lat);
    Auto._retPath = passes ? wps : null;
    return true;
  }
  if (outcome === "sent") Go.msg(texts.boat.notSent);
  // Another order may have ended it already, or begun the next one.
  if (Go.run === trip) {
    Go.run = null;
    Auto.mission = null;
  }
  // It may still be on the way that this one was to replace.
  if (wasMoving && outcome !== "overtaken") Auto.halt();
  return false;
}

function tick(): void {
  const { run } = Go;
  if (!run || run.expect.size || !Auto.boat || !Auto.connected) return;
  if (lengthOf([Auto.boat, run.t], AM) >= THERE) return;
  run.t0 ??= Date.now();
  if (Date.now() - run.t0 > STAY) complete(run);
}

function onFired(release: Release): void {
  const { run } = Go;
  if (!run) return;
  run.expect.delete(release);
  if (!run.expect.size) setTimeout(complete, AFTER_LAST_RELEASE, run);
}

/** Everything is done at the target. On its way home the boat is watched like on any other. */
function complete(run: Trip): void {
  if (Go.run !== run) return;
  Go.finish();
  if (run.comesHome) Auto.mission = "home";
}
