/**
 * STOP. The shortest way in the app: no question, no waiting, and nothing on it that may be loading, busy or broken. The
 * stop is repeated until the boat stands, and an alarm tells when it doesn't.
 */

import { after, every } from "../base/beat";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { texts } from "../texts";
import { Auto } from "./auto";
import { Course, type Doing, hasMore, isAway } from "./course";
import { BoatCmd, cmdFrame } from "./frames";
import { isAnswering } from "./link-quality";
import { STILL_OUT } from "./measures";
import { boatToast, panelMessage } from "./messages";
import { boatChanged, boatStopped, scanStopped, tripLeft } from "./news";
import { bringStop } from "./screen";
import { trySend } from "./shell-boat";
import { hasPaused, holdFrame, isStanding, pauseFrame } from "./standing";
import { QLMBeep } from "./tones";

/** The frames of one stop, each so many ms after the first. */
const BURST = [
  [0, cmdFrame(BoatCmd.HOME, false)],
  [45, pauseFrame],
  [90, holdFrame],
] as const;
const AGAIN = 500;
/** The boat has stopped when so many checks in a row find it standing. */
const STANDING_CHECKS = 4;
/** The boat has obeyed when so many checks find it paused. If it moves after that, the angler steers it. */
const PAUSED_CHECKS = 2;
const ALARM = 12_000;
const NOTICE = 6000;
/** A stop is still tried so many ms after the link broke. For a boat on a mission it is tried longer (`STILL_OUT`). */
const JUST_LOST = 30_000;

/** Time between two checks that counts at most: a frozen page couldn't hear the boat. */
const LONGEST_CHECK = 2 * AGAIN;

/** A stop that is no longer repeated, although the boat hasn't been seen standing. */
interface GivenUp {
  /** Whether the boat could hear it. */
  readonly heard: boolean;
  readonly whenStanding: () => void;
}

let endRepetition: (() => void) | null = null;
/** Cancel the frames that are still to be sent. */
let burst: (() => void)[] = [];
let givenUp: GivenUp | null = null;

/** What every STOP button does: stops the boat, and ends its mission. */
export function stopBoat(): void {
  haltBoat();
  const before = Course.stopped();
  endFollowing(before);
  const isScanSaved = before.is === "under way" && before.way.kind === "scan";
  if (!isScanSaved) attempt("boat: recording", boatStopped);
  if (!Auto.connected) panelMessage(texts.boat.stopByHand);
}

/** Tells the listeners that the boat has left its trip or scan. A scan is saved, and its rest can be scanned later. */
export function endFollowing({ is, way }: Doing): void {
  if (is !== "under way") return;
  if (way.kind === "goto") attempt("boat: trip", () => tripLeft(way));
  if (way.kind === "scan") attempt("boat: recording", scanStopped);
}

/** The boat is on a mission, or hasn't been seen standing since its stop. */
export const mayBeDriving = () => isAway() || isStopAwaited();

/** Whether a stop can reach the boat, now or once its link is back. */
export function mayReachBoat(): boolean {
  const patience = mayBeDriving() ? STILL_OUT : JUST_LOST;
  return Auto.connected || (Auto.auto && steadyNow() - Auto._lost < patience);
}

/** Sends the stop again and again until the boat stands, then runs `whenStanding`. */
export function haltBoat(whenStanding = sayStopped): void {
  const mayReach = mayReachBoat();
  newOrder();
  if (!mayReach) return;
  endStopping();
  sendBurst();
  const started = steadyNow();
  let checked = started;
  let listened = 0;
  let standing = 0;
  let paused = 0;
  let reachable = Auto.connected;
  endRepetition = every(AGAIN, () => {
    const now = steadyNow();
    // The page was frozen, and the angler may have taken the boat since: send no more frames.
    if (now - checked > ALARM) givenUp = { heard: false, whenStanding };
    listened += Math.min(now - checked, LONGEST_CHECK);
    checked = now;
    standing = isStanding() ? standing + 1 : 0;
    if (hasPaused(started + BURST[BURST.length - 1][0])) paused++;
    const hasObeyed = paused >= PAUSED_CHECKS;
    // Only reports from after the stop count.
    if (standing >= STANDING_CHECKS && isStanding(started)) {
      endStopping();
      whenStanding();
    } else if (hasObeyed && !standing && isAnswering()) {
      // The boat had stopped, and moves again: the angler steers it by the remote control.
      endStopping();
      say(texts.boat.steered, NOTICE);
    } else if (listened > ALARM) alarm(whenStanding);
    else if (!hasObeyed && !givenUp) sendBurst();
    if (!endRepetition || reachable === Auto.connected) return;
    reachable = Auto.connected;
    say(reachable ? texts.boat.stopping : texts.boat.stopByHand);
  });
  say(reachable ? texts.boat.stopping : texts.boat.stopByHand);
  attempt("boat: state", boatChanged);
}

function sendBurst(): void {
  for (const [ms, frame] of BURST) {
    if (ms) burst.push(after(ms, () => trySend(frame)));
    else trySend(frame);
  }
  burst = burst.slice(-BURST.length);
  if (Auto.connected) Auto.hold = true;
}

export const isStopping = () => endRepetition !== null;

export const stopGivenUp = () => givenUp;

/** Takes up a stop that an earlier page couldn't bring to the boat. */
export function takeUpStop(): void {
  givenUp = { heard: false, whenStanding: sayStopped };
}

/** The boat was stopped, but hasn't been seen standing since. */
export const isStopAwaited = () => isStopping() || givenUp !== null;

/** Ends the repeated stop. Called before an order to move, which the next burst would cancel. */
export function endStopping(): void {
  endRepetition?.();
  for (const takeBack of burst) takeBack();
  endRepetition = null;
  burst = [];
  givenUp = null;
}

function sayStopped(): void {
  const text = texts.boat.stopped + (Auto.st?.paused && hasMore() ? ` ${texts.boat.missionPaused}` : "");
  say(text, NOTICE);
}

function alarm(whenStanding: () => void): void {
  endStopping();
  givenUp = { heard: isAnswering(), whenStanding };
  // The angler may have left the boat mode: he must see the alarm, and have STOP at hand.
  attempt("boat: panel", bringStop);
  say(texts.boat.notStopped);
  attempt("vibration", () => navigator.vibrate?.([600, 200, 600, 200, 600]));
  QLMBeep.play();
}

/** Shows a message in the panel and over the boat's map. */
export function say(text: string, shownFor?: number): void {
  attempt("boat: message", () => panelMessage(text));
  attempt("boat: notice", () => boatToast(text, shownFor));
}

let orderEnds = new AbortController();

/** Aborted by the next stop or order, which closes a question about an earlier one. */
export const orderSignal = () => orderEnds.signal;

/**
 * Begins a stop or a new order, and cancels the one before it: its upload, its waiting and its question. The returned function
 * tells whether this order is still the latest.
 */
export function newOrder(): () => boolean {
  Auto.stops++;
  givenUp = null;
  Auto._rq = null;
  const ended = orderEnds;
  orderEnds = new AbortController();
  // Deferred, so that the frames of a stop are sent first.
  setTimeout(() => ended.abort());
  return untilNextOrder();
}

/** The returned function tells whether there has been no stop and no other order since. */
export function untilNextOrder(): () => boolean {
  const own = Auto.stops;
  return () => Auto.stops === own;
}
