/**
 * The orders that make the boat move. Each order is sent first; only when it is out, the course is updated and the old mission
 * ended.
 */

import { QDlg } from "../app/dialogs";
import { after, every } from "../base/beat";
import { steadyNow } from "../base/clock";
import { type LatLon, metresBetween } from "../base/geo";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { Course, leadsHome, restOf, type Way } from "../boat/course";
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
import { followFromStart, recordRest, recordScan } from "./scan-run";
import { zoneRefusal } from "./zones";

const NOTICE = 6000;
/** The angler is warned when the boat hasn't answered an order after so many ms. */
const ANSWERED = 2500;
const ANSWER_CHECK = 100;
/** A boat that was let go takes its next order after this time. */
const LET_GO = 600;

/**
 * Asks before an order that moves the boat, with the warnings first. A stop or another order closes the question, which counts
 * as "no".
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

/** Ends the repeated stop, the hold and their notice once the boat has been told to move. */
function boatMoves(): void {
  endStopping();
  Auto.hold = false;
  attempt("boat: notice", () => boatToast(""));
}

/**
 * Starts the way that was uploaded. The angler reads `underWay` once the boat has answered. False when the order couldn't be
 * sent.
 */
export function startAutopilot(way: Way, underWay: string): boolean {
  if (!trySend(cmdFrame(BoatCmd.AUTOPILOT, true))) return false;
  boatMoves();
  Course.setOff(way);
  if (way.kind === "scan") {
    keepMission();
    keepScan();
    followFromStart();
    if (way.offset) recordRest();
    else recordScan();
  }
  attempt("boat: state", boatChanged);
  sayOnceAnswered(underWay);
  return true;
}

/**
 * Shows the text once the boat has answered. When the link breaks or the boat stays silent, the angler is warned that it may
 * have set off.
 */
function sayOnceAnswered(text: string): void {
  const counts = untilNextOrder();
  const sent = steadyNow();
  let isWarned = false;
  const endWaiting = every(ANSWER_CHECK, () => {
    // Count only the answer to a request from after the order.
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

/** Sends the boat straight home. False when the order couldn't be sent, and nothing has changed. */
export function sendHome(battery?: number | null): boolean {
  if (!trySend(cmdFrame(BoatCmd.HOME, true))) return false;
  boatComesHome(battery);
  return true;
}

/** Updates the course after the order to come straight home was sent. */
export function boatComesHome(battery?: number | null): void {
  boatMoves();
  endFollowing(Course.comesHome(straightHome(), 0, battery));
  attempt("boat: state", boatChanged);
}

/** Empty when only the boat knows where its home is. */
export const straightHome = (): Waypoint[] => (Auto.homePt ? [{ ...Auto.homePt, action: BoatCmd.HOME }] : []);

/** Gives a new order. A boat that pauses or holds its position is let go first. */
export function letGo(order: () => void): void {
  const counts = newOrder();
  if (!isKept()) {
    order();
    return;
  }
  const isFree = letGoFrames.every((frame) => trySend(frame));
  // Until the new order the boat may go on with its old way.
  if (isFree) boatGoesOn();
  after(LET_GO, () => counts() && order());
}

/** Refuses a stored route that belongs to another lake. */
export function isTooFar(first: LatLon): boolean {
  const far = Auto.boat !== null && metresBetween(Auto.boat, first) > ANOTHER_WATER;
  if (far) panelMessage(texts.mission.commands.tooFar);
  return far;
}

/** Whether a boat that stands may go on with its way; else the angler is told why not. */
export function mayGoOn(): boolean {
  const { is, way } = Course.doing;
  const isReplaced = way?.kind === "scan" && way.route !== Course.plan;
  // The boat would drive half a route, or one that the angler has replaced.
  if (is === "sending" || is === "cut off" || isReplaced) {
    panelMessage(texts.mission.commands.planGone);
    return false;
  }
  if (!way || is === "done") return true;
  const rest = [...restOf(way), ...(leadsHome(way) ? straightHome() : [])];
  const crossed = zoneRefusal(rest);
  if (crossed) panelMessage(crossed);
  return !crossed && !(rest.length && isTooFar(rest[0]));
}

/** The boat was let go, and drives on. */
export function boatGoesOn(): void {
  boatMoves();
  Course.goesOn();
}

/** Stops the boat, and tells the angler why once it stands. */
export function standStill(why: string): void {
  haltBoat(() => say(why, NOTICE));
  endFollowing(Course.stopped());
}
