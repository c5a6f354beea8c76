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
/** So many checks in a row must find it standing. */
const STANDING_CHECKS = 4;
/** A boat that has told in so many that it pauses has obeyed: if it moves then, somebody steers it. */
const PAUSED_CHECKS = 2;
const ALARM = 12_000;
const NOTICE = 6000;
/** A stop also reaches for a boat whose link broke so many ms ago; out there alone it may come back in reach much later. */
const JUST_LOST = 30_000;

/** A page that was frozen couldn't hear the boat: a longer time between two checks doesn't count. */
const LONGEST_CHECK = 2 * AGAIN;

/** A stop that is no longer repeated, though nobody has seen the boat stand. */
interface GivenUp {
  /** Whether the boat could hear it. */
  readonly heard: boolean;
  readonly whenStanding: () => void;
}

let endRepetition: (() => void) | null = null;
/** What takes back the frames that are still to come. */
let burst: (() => void)[] = [];
let givenUp: GivenUp | null = null;

/** Every STOP button: ends whatever is under way, and stops the boat. */
export function stopBoat(): void {
  haltBoat();
  const before = Course.stopped();
  endFollowing(before);
  const isScanSaved = before.is === "under way" && before.way.kind === "scan";
  if (!isScanSaved) attempt("boat: recording", boatStopped);
  if (!Auto.connected) panelMessage(texts.boat.stopByHand);
}

/** The boat has left what it was doing. What a scan has measured is saved, the rest can be scanned later. */
export function endFollowing({ is, way }: Doing): void {
  if (is !== "under way") return;
  if (way.kind === "goto") attempt("boat: trip", () => tripLeft(way));
  if (way.kind === "scan") attempt("boat: recording", scanStopped);
}

/** The boat is on its way, or nobody has seen it stand since its stop. */
export const mayBeDriving = () => isAway() || isStopAwaited();

/** Whether a stop may help: the boat hears it, or still will once its link is back. */
export function mayReachBoat(): boolean {
  const patience = mayBeDriving() ? STILL_OUT : JUST_LOST;
  return Auto.connected || (Auto.auto && steadyNow() - Auto._lost < patience);
}

/** Stops the boat and repeats that until it stands: then it says so, or takes the given step instead. */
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
    // The page was frozen: the angler may have taken the boat since.
    if (now - checked > ALARM) givenUp = { heard: false, whenStanding };
    listened += Math.min(now - checked, LONGEST_CHECK);
    checked = now;
    standing = isStanding() ? standing + 1 : 0;
    if (hasPaused(started + BURST[BURST.length - 1][0])) paused++;
    const hasObeyed = paused >= PAUSED_CHECKS;
    // What the boat told before the stop says nothing of it.
    if (standing >= STANDING_CHECKS && isStanding(started)) {
      endStopping();
      whenStanding();
    } else if (hasObeyed && !standing && isAnswering()) {
      // It had stopped, and the remote control has taken it since.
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

/** Nobody has seen the boat stand since it was stopped. */
export const isStopAwaited = () => isStopping() || givenUp !== null;

/** The next burst would cancel an order to move. */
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
  // Whoever has left the boat mode meanwhile must see it, and have STOP at hand.
  attempt("boat: panel", bringStop);
  say(texts.boat.notStopped);
  attempt("vibration", () => navigator.vibrate?.([600, 200, 600, 200, 600]));
  QLMBeep.play();
}

/** In the panel, and over the boat's map. */
export function say(text: string, shownFor?: number): void {
  attempt("boat: message", () => panelMessage(text));
  attempt("boat: notice", () => boatToast(text, shownFor));
}

let orderEnds = new AbortController();

/** Ends with the next stop or order: a question about an order goes then. */
export const orderSignal = () => orderEnds.signal;

/**
 * A stop, or a new order: whatever was on its way to the boat, or waited for something, is over. Tells whether this one still
 * counts.
 */
export function newOrder(): () => boolean {
  Auto.stops++;
  givenUp = null;
  Auto._rq = null;
  const ended = orderEnds;
  orderEnds = new AbortController();
  // The frames of a stop go first.
  setTimeout(() => ended.abort());
  return untilNextOrder();
}

/** Tells whether nobody has stopped the boat or given it another order since. */
export function untilNextOrder(): () => boolean {
  const own = Auto.stops;
  return () => Auto.stops === own;
}
