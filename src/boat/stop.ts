/**
 * STOP. The shortest way in the app: no question, no waiting, and nothing on it that may be loading, busy or broken. The
 * stop is repeated until the boat stands, and an alarm tells when it doesn't.
 */

import { QDlg } from "../app/dialogs";
import { boatToast } from "../automap/operations";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { Live } from "../live/live";
import { Go, MissionStore, type Trip } from "../mission/members";
import { panelMessage } from "../panel/operations";
import { texts } from "../texts";
import { Auto, type MissionKind } from "./auto";
import { BoatCmd, cmdFrame } from "./frames";
import { trySend } from "./shell-boat";
import { QLMBeep } from "./tones";

/** The frames of one stop, each so many ms after the first. */
const BURST = [
  [0, cmdFrame(BoatCmd.HOME, false)],
  [45, cmdFrame(BoatCmd.PAUSE, true)],
  [90, cmdFrame(BoatCmd.HOLD, true)],
] as const;
const AGAIN = 500;
/** So many checks in a row must find it standing. */
const STANDING_CHECKS = 4;
const ALARM = 12_000;
/** A paused boat counts as stopped, and one that is slower than this, in m/s; both as long as they are news. */
const STANDING_SPEED = 0.6;
const FRESH_STATUS = 2000;
const FRESH_SPEED = 3000;
const NOTICE = 6000;
/** A stop also reaches for a boat whose link broke so many ms ago. */
const JUST_LOST = 30_000;
/** By then a boat has answered that was told to set off. */
const ANSWERED = 2500;
const ANSWER_CHECK = 100;
/** A boat that was let go takes its next order after this time. */
const LET_GO = 600;

let repetition = 0;
let burst: number[] = [];

function endStopping(): void {
  clearInterval(repetition);
  for (const timer of burst) clearTimeout(timer);
  repetition = 0;
  burst = [];
}

/**
 * The boat has been told to move: the next burst of a stop would cancel that, and nothing may go on saying that the boat
 * stands or holds its position.
 */
export function boatSetsOff(): void {
  endStopping();
  Auto.hold = false;
  attempt("boat: notice", () => boatToast(""));
}

/** What STOP has ended while the boat still has its route. */
let stopped: { mission: MissionKind; run: Trip | null } | null = null;

/** The boat goes on with its route: as a trip or a way home that is watched, as before the stop. */
export function boatGoesOn(): void {
  boatSetsOff();
  if (!stopped) return;
  Auto.mission = stopped.mission;
  Go.run = stopped.run;
  stopped = null;
}

/**
 * The boat drives its route by itself from now on, and the angler reads so once it has answered. False when it wasn't told:
 * then nothing has changed.
 */
export function startAutopilot(underWay: string): boolean {
  if (!trySend(cmdFrame(BoatCmd.AUTOPILOT, true))) return false;
  boatSetsOff();
  stopped = null;
  Auto.begun = Auto.mission === "scan" ? Auto.wps : null;
  sayOnceAnswered(underWay);
  return true;
}

/** Of a link that breaks with the order nobody knows whether the boat has heard it. */
function sayOnceAnswered(text: string): void {
  const counts = untilNextOrder();
  const sent = steadyNow();
  const waiting = setInterval(() => {
    // Asked after the order: the answer to an earlier question may still have been on its way.
    const hasAnswered = Auto.connected && Auto._lastHb - (Auto.rtt ?? 0) >= sent;
    const isLost = !Auto.connected || steadyNow() - sent > ANSWERED;
    if (counts() && !hasAnswered && !isLost) return;
    clearInterval(waiting);
    if (counts()) say(hasAnswered ? text : texts.boat.maySetOff, NOTICE);
  }, ANSWER_CHECK);
}

/** Sends the boat straight home. False when it wasn't told: then nothing has changed. */
export function sendHome(): boolean {
  if (!trySend(cmdFrame(BoatCmd.HOME, true))) return false;
  boatComesHome();
  return true;
}

/** The order to come home is out: whatever the boat was doing is over. */
export function boatComesHome(): void {
  boatSetsOff();
  stopped = null;
  endMission();
  MissionStore.leave();
  Auto.mission = "home";
  Auto.begun = null;
  attempt("boat: buttons", () => Auto.renderCtl());
}

/** Nobody follows the trip or the scan any more. What the scan has measured is saved, the rest can be scanned later. */
export function endMission(): void {
  const { scanning } = Auto;
  Auto.scanning = false;
  attempt("boat: trip", () => Go.finish());
  if (scanning) attempt("boat: recording", () => void Auto.scanEnd(texts.boat.scanStopped, true, false));
}

export function setUpStop(): void {
  Auto.halt.perform(halt);
  Auto.stop.perform(stop);
}

/** Takes the open question about an order away. */
let orderEnds = new AbortController();

/** Whatever was on its way to the boat, or waited for something, is over. */
function voidOrders(): void {
  Auto.stops++;
  Auto._rq = null;
  const ended = orderEnds;
  orderEnds = new AbortController();
  // The frames of a stop go first.
  setTimeout(() => ended.abort());
}

/** Asks before an order that moves the boat. A stop or another order is an answer too: the question is gone then. */
export async function confirmOrder(text: string, ok: string): Promise<boolean> {
  const counts = untilNextOrder();
  const isConfirmed = await QDlg.confirm(text, { ok, signal: orderEnds.signal });
  return isConfirmed && counts();
}

/** Tells whether nobody has stopped the boat or given it another order since. */
export function untilNextOrder(): () => boolean {
  const own = Auto.stops;
  return () => Auto.stops === own;
}

/** A new order to the boat: whatever earlier ones left running is over. Tells whether this one still counts. */
export function newOrder(): () => boolean {
  voidOrders();
  return untilNextOrder();
}

/** A new order for a boat that may hold its position or pause: it is let go first. */
export function letGo(order: () => void): void {
  const counts = newOrder();
  if (!Auto.hold && !Auto.st?.paused) {
    order();
    return;
  }
  const isFree = [BoatCmd.HOLD, BoatCmd.PAUSE].every((code) => trySend(cmdFrame(code, false)));
  if (isFree) boatSetsOff();
  setTimeout(() => counts() && order(), LET_GO);
}

/** The boat is on a way that somebody has to watch over. */
export const isUnderWay = () => Auto.scanning || Go.run !== null || Auto.mission === "home";

/** Where the boat can't go on: it stands first, and then the angler reads why. */
export function standStill(why: string): void {
  putAside();
  attempt("boat: trip", () => Go.finish());
  Auto.halt(() => say(why, NOTICE));
}

/** A boat that stands could go on with its trip, or its way home. */
function putAside(): void {
  const { mission } = Auto;
  if (!mission || mission === "scan") return;
  stopped = { mission, run: Go.run };
  Auto.mission = null;
}

function halt(whenStanding = sayStopped): void {
  voidOrders();
  const isJustLost = Auto.auto && steadyNow() - Auto._lastHb < JUST_LOST;
  if (!Auto.connected && !isJustLost) return;
  endStopping();
  sendBurst();
  const started = steadyNow();
  let standing = 0;
  let reachable = Auto.connected;
  repetition = window.setInterval(() => {
    standing = isStanding() ? standing + 1 : 0;
    // What the boat told before the stop says nothing of it.
    if (standing >= STANDING_CHECKS && isStanding(started)) {
      endStopping();
      whenStanding();
    } else if (steadyNow() - started > ALARM) alarm();
    else sendBurst();
    if (!repetition || reachable === Auto.connected) return;
    reachable = Auto.connected;
    say(reachable ? texts.boat.stopping : texts.boat.stopByHand);
  }, AGAIN);
  say(reachable ? texts.boat.stopping : texts.boat.stopByHand);
  attempt("boat: buttons", () => Auto.renderCtl());
}

function sendBurst(): void {
  for (const [after, frame] of BURST) {
    if (after) burst.push(window.setTimeout(trySend, after, frame));
    else trySend(frame);
  }
  burst = burst.slice(-BURST.length);
  if (Auto.connected) Auto.hold = true;
}

function isStanding(since = 0): boolean {
  const now = steadyNow();
  const isNews = (t: number, fresh: number) => now - t < fresh && t > since;
  if (Auto.st?.paused && isNews(Auto._lastHb, FRESH_STATUS)) return true;
  return Auto.vel < STANDING_SPEED && isNews(Auto.velT, FRESH_SPEED);
}

function sayStopped(): void {
  const text = texts.boat.stopped + (Auto.st?.paused ? ` ${texts.boat.missionPaused}` : "");
  say(text, NOTICE);
}

function alarm(): void {
  endStopping();
  // Whoever has left the boat mode meanwhile must see it, and have STOP at hand.
  if (!Auto.active) attempt("boat: panel", () => Auto.open());
  say(texts.boat.notStopped);
  attempt("vibration", () => navigator.vibrate?.([600, 200, 600, 200, 600]));
  QLMBeep.play();
}

/** In the panel, and over the boat's map. */
export function say(text: string, shownFor?: number): void {
  attempt("boat: message", () => panelMessage(text));
  attempt("boat: notice", () => boatToast(text, shownFor));
}

function stop(): void {
  const { scanning } = Auto;
  halt();
  putAside();
  endMission();
  if (!scanning && Live.on) attempt("boat: recording", () => void Live.stop());
  if (!Auto.connected) panelMessage(texts.boat.stopByHand);
}
