/**
 * What makes the boat move. Each order goes to the boat first; once it is out, the boat's course is put down, and whoever
 * followed the old one has ended that.
 */

import { QDlg } from "../app/dialogs";
import { after, every } from "../base/beat";
import { steadyNow } from "../base/clock";
import { type LatLon, metresBetween } from "../base/geo";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { Course, restOf, type Way } from "../boat/course";
import { BoatCmd, cmdFrame, type Waypoint } from "../boat/frames";
import { ANOTHER_WATER } from "../boat/measures";
import { boatToast, panelMessage } from "../boat/messages";
import { boatChanged } from "../boat/news";
import { trySend } from "../boat/shell-boat";
import { isKept, letGoFrames } from "../boat/standing";
import {
  endFollowing,
  endStopping,
  haltBoat,
  newOrder,
  orderSignal,
  say,
  untilNextOrder,
} from "../boat/stop";
import { texts } from "../texts";
import { keepMission, keepScan } from "./mission-store";
import { followFromStart, recordScan } from "./scan-run";
import { zoneRefusal } from "./zones";

const NOTICE = 6000;
/** By then a boat has answered that was told to set off. */
const ANSWERED = 2500;
const ANSWER_CHECK = 100;
/** A boat that was let go takes its next order after this time. */
const LET_GO = 600;

/**
 * Asks before an order that moves the boat; what speaks against it is read first. A stop or another order is an answer too: the
 * question is gone then.
 */
export async function confirmOrder(
  question: string,
  ok: string,
  warnings: readonly string[] = [],
): Promise<boolean> {
  const counts = untilNextOrder();
  const text = [...warnings, question].join("\n\n");
  const isConfirmed = await QDlg.confirm(text, { ok, icon: "sailboat", signal: orderSignal() });
  return isConfirmed && counts();
}

/** The boat has been told to move: nothing may go on saying that it stands or holds its position. */
function boatMoves(): void {
  endStopping();
  Auto.hold = false;
  attempt("boat: notice", () => boatToast(""));
}

/**
 * The boat drives the way that it has got by itself from now on, and the angler reads so once it has answered. False when it
 * wasn't told.
 */
export function startAutopilot(way: Way, underWay: string): boolean {
  if (!trySend(cmdFrame(BoatCmd.AUTOPILOT, true))) return false;
  boatMoves();
  Course.setOff(way);
  if (way.kind === "scan") {
    keepMission();
    keepScan();
    followFromStart();
    recordScan();
  }
  attempt("boat: state", boatChanged);
  sayOnceAnswered(underWay);
  return true;
}

/**
 * Of a link that breaks with the order nobody knows whether the boat has heard it. One that is only silent for a while has: its
 * next answer tells.
 */
function sayOnceAnswered(text: string): void {
  const counts = untilNextOrder();
  const sent = steadyNow();
  let isWarned = false;
  const endWaiting = every(ANSWER_CHECK, () => {
    // Asked after the order: the answer to an earlier question may still have been on its way.
    const hasAnswered = Auto.connected && Auto._lastHb - (Auto.rtt ?? 0) >= sent;
    const isOver = !counts() || hasAnswered || !Auto.connected;
    if (isOver) endWaiting();
    if (!counts()) return;
    if (hasAnswered) say(text, NOTICE);
    else if (!isWarned && (isOver || steadyNow() - sent > ANSWERED)) {
      isWarned = true;
      say(texts.mission.maySetOff, NOTICE);
    }
  });
}

/** Sends the boat straight home, for its battery's sake or not. False when it wasn't told: then nothing has changed. */
export function sendHome(battery?: number | null): boolean {
  if (!trySend(cmdFrame(BoatCmd.HOME, true))) return false;
  boatComesHome(battery);
  return true;
}

/** The order to come straight home is out. */
export function boatComesHome(battery?: number | null): void {
  boatMoves();
  endFollowing(Course.comesHome(straightHome(), 0, battery));
  attempt("boat: state", boatChanged);
}

/** Of a home that only the boat knows there is no way. */
export const straightHome = (): Waypoint[] => (Auto.homePt ? [{ ...Auto.homePt, action: BoatCmd.HOME }] : []);

/** A new order for a boat that may hold its position or pause: it is let go first. */
export function letGo(order: () => void): void {
  const counts = newOrder();
  if (!isKept()) {
    order();
    return;
  }
  const isFree = letGoFrames.every((frame) => trySend(frame));
  // Until then it may go on with what it has.
  if (isFree) boatGoesOn();
  after(LET_GO, () => counts() && order());
}

/** An old route may belong to another lake: the boat isn't sent there. */
export function isTooFar(first: LatLon): boolean {
  const far = Auto.boat !== null && metresBetween(Auto.boat, first) > ANOTHER_WATER;
  if (far) panelMessage(texts.mission.commands.tooFar);
  return far;
}

/** Whether a boat that stands may go on with what it has; else the angler is told why not. */
export function mayGoOn(): boolean {
  const { is, way } = Course.doing;
  const isPlanGone = way?.kind === "scan" && way.route !== Course.plan;
  const crossed = way && is !== "done" ? zoneRefusal(restOf(way)) : "";
  // It would still drive the old plan, or half a route.
  if (is === "sending" || is === "cut off" || isPlanGone) panelMessage(texts.mission.commands.planGone);
  else if (crossed) panelMessage(crossed);
  else return !way?.route.length || is === "done" || !isTooFar(way.route[0]);
  return false;
}

/** The boat was let go, and drives on. */
export function boatGoesOn(): void {
  boatMoves();
  Course.goesOn();
}

/** Where the boat can't go on: it stands first, and then the angler reads why. */
export function standStill(why: string): void {
  haltBoat(() => say(why, NOTICE));
  endFollowing(Course.stopped());
}
