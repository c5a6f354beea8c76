/** Runs a scan: records it on its lanes, notices its end, and saves it. */

import { steadyNow } from "../base/clock";
import { metresBetween } from "../base/geo";
import { attempt } from "../base/guard";
import { news } from "../base/operation";
import { Auto } from "../boat/auto";
import { believedPosition } from "../boat/belief";
import { Course } from "../boat/course";
import type { Waypoint } from "../boat/frames";
import { Live } from "../boat/live";
import { USUAL_SPEED } from "../boat/measures";
import { hasStood, isKept } from "../boat/standing";
import { haltBoat, say, untilNextOrder } from "../boat/stop";
import { startRecording, stopMeasuring } from "../live/recording";
import { recordOn, whatScanLacks } from "../live/scan-recording";
import { texts } from "../texts";
import { routeLength } from "./estimate";
import { forgetScan, offerRest, unfinishedScan } from "./mission-store";
import { showEstimate } from "./plan";
import { showProgress } from "./progress";

/** The scan is done when the boat has stood so near to its end, in metres, for so many ms: a slow boat turns there for less. */
const NEAR_END = 8;
const STANDING = 20_000;
/** On its last lane it doesn't turn any more: there it need only have been so near, in metres, for so many ms. */
const AT_END = 5;
const STAY = 4000;
const FINISHED = 8000;

/** Records the scan, if the shell can measure. */
export function recordScan(): void {
  if (Course.scan && window.AndroidLive) void startRecording();
}

/** Records a scan that goes on after a stop: as the same one, or the map would show only its second part after the next start. */
export function recordRest(): void {
  if (!recordOn(unfinishedScan()?.key)) recordScan();
}

/** The route that is followed, and since when the boat has been at its end. */
let route: readonly Waypoint[] | null = null;
let atEnd = 0;
/** The boat's last reported waypoint, how many ms it could drive since (without pauses), and when that was last updated. */
let reached = -1;
let driven = 0;
let looked = 0;

/** Called when the boat begins its route. */
export function followFromStart(): void {
  route = null;
}

/** Runs after every status: finishes the scan when the boat is at its end, in case its last report was lost. */
export function noticeEnd(): void {
  const boat = believedPosition();
  const { scan } = Course;
  if (!scan || !boat) return;
  const now = steadyNow();
  if (route !== scan.route || reached !== scan.reached) {
    ({ route, reached } = scan);
    driven = 0;
  } else if (!isHeld()) driven += now - looked;
  looked = now;
  const metres = metresBetween(boat, route[route.length - 1]);
  const isOnLastLane = reached >= route.length - 2;
  atEnd = isOnLastLane && metres <= AT_END ? atEnd || now : 0;
  const stands = metres <= NEAR_END && !isHeld() && hasStood(STANDING);
  // With short lanes the boat passes near the end before it is done: wait as long as the rest takes.
  const rest = routeLength(route.slice(Math.max(0, reached))) / USUAL_SPEED / Auto.pace;
  if (driven > rest * 1000 && ((atEnd && now - atEnd > STAY) || stands)) void finishScan();
}

const isHeld = () => !Auto.st?.water || isKept();

/** The boat has scanned all of its area. */
export const scanCompleted = news();

/** Stops the boat first, and saves the scan meanwhile. */
export async function finishScan(): Promise<void> {
  if (!Course.scan) return;
  const words = texts.mission.commands;
  const tellEnd = async () => {
    const counts = untilNextOrder();
    const saved = await saving;
    const lacks = whatScanLacks();
    const isWhole = saved && !lacks;
    if (counts()) say(isWhole ? words.finished : `${texts.boat.stopped} ${lacks}`.trim(), FINISHED);
  };
  if (Auto.connected) haltBoat(tellEnd);
  // Out of reach the boat holds its position by itself, as its last waypoint tells it.
  else Auto.hold = true;
  Course.done();
  const saving = endScan(words.saved, true);
  scanCompleted();
  await saving;
}

/** Saves the recording of a scan that is over; false when that failed. Unless `completed`, the scan can be resumed. */
export async function endScan(message: string, completed = false): Promise<boolean> {
  if (completed) forgetScan();
  showProgress();
  showEstimate();
  offerRest();
  const lacks = whatScanLacks();
  if (!Live.recording) return !lacks;
  try {
    if ((await stopMeasuring(`${lacks} ${message}`.trim())) === false) return false;
  } catch (error) {
    console.warn("mission: recording:", error);
    return false;
  }
  attempt("vibration", () => navigator.vibrate?.([200, 100, 200]));
  return true;
}
