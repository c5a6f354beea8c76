/**
 * STOP. The shortest way in the app: no question, no waiting, and nothing on it that may be loading, busy or broken. The
 * stop is repeated until the boat stands, and an alarm tells when it doesn't.
 */

import { Live } from "../app/objects";
import { boatToast } from "../automap/operations";
import { attempt } from "../base/guard";
import { Go } from "../mission/members";
import { panelMessage } from "../panel/operations";
import { texts } from "../texts";
import { Auto } from "./auto";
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

export function setUpStop(): void {
  Auto.halt.perform(halt);
  Auto.stop.perform(stop);
}

/** Whatever was on its way to the boat, or waited for something, is over. */
function voidOrders(): void {
  Auto.stops++;
  Auto._rq = null;
}

function halt(): void {
  voidOrders();
  if (!Auto.connected) return;
  endStopping();
  sendBurst();
  const started = Date.now();
  let standing = 0;
  let reachable = true;
  repetition = window.setInterval(() => {
    standing = isStanding() ? standing + 1 : 0;
    // What the boat told before the stop says nothing of it.
    if (standing >= STANDING_CHECKS && isStanding(started)) confirmStop();
    else if (Date.now() - started > ALARM) alarm();
    else sendBurst();
    if (!repetition || reachable === Auto.connected) return;
    reachable = Auto.connected;
    say(reachable ? texts.boat.stopping : texts.boat.stopByHand);
  }, AGAIN);
  say(texts.boat.stopping);
  attempt("boat: buttons", () => Auto.renderCtl());
}

function sendBurst(): void {
  for (const [after, frame] of BURST) {
    if (after) burst.push(window.setTimeout(trySend, after, frame));
    else trySend(frame);
  }
  burst = burst.slice(-BURST.length);
  Auto.hold = true;
}

function isStanding(since = 0): boolean {
  const now = Date.now();
  const isNews = (t: number, fresh: number) => now - t < fresh && t > since;
  if (Auto.st?.paused && isNews(Auto._lastHb, FRESH_STATUS)) return true;
  return Auto.vel < STANDING_SPEED && isNews(Auto.velT, FRESH_SPEED);
}

function confirmStop(): void {
  endStopping();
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

function say(text: string, shownFor?: number): void {
  attempt("boat: message", () => panelMessage(text));
  attempt("boat: notice", () => boatToast(text, shownFor));
}

function stop(): void {
  const { scanning } = Auto;
  halt();
  if (Auto.mission !== "scan") Auto.mission = null;
  Auto.scanning = false;
  attempt("boat: trip", () => Go.finish());
  attempt("boat: recording", () => {
    if (scanning) void Auto.scanEnd(texts.boat.scanStopped, true, false);
    else if (Live.on) void Live.stop();
  });
  if (!Auto.connected) panelMessage(texts.boat.stopByHand);
}
