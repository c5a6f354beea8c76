/** A scan that the boat drives: it is recorded on its lanes, is done when the boat is at their end, and saved then. */

import { showMessage } from "../app/message";
import { steadyNow } from "../base/clock";
import { query } from "../base/dom";
import { metresBetween } from "../base/geo";
import { attempt } from "../base/guard";
import { news } from "../base/operation";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { believedPlace, hasStayed } from "../boat/belief";
import { Course } from "../boat/course";
import { PASSED } from "../boat/driver";
import type { Waypoint } from "../boat/frames";
import { Live } from "../boat/live";
import { haltBoat, say, untilNextOrder } from "../boat/stop";
import { startRecording, stopMeasuring } from "../live/recording";
import { whatScanLacks } from "../live/scan-recording";
import { texts } from "../texts";
import { lengthOf } from "./estimate";
import { forgetScan, offerRest } from "./mission-store";
import { showEstimate } from "./plan";
import { showProgress } from "./progress";

/** A boat that is so near to the last waypoint, in metres, for so long, in ms, is done. */
const AT_END = 5;
const STAY = 4000;
/** So is one that stands there, within these metres for so long, though nobody has seen how it came. */
const KEEPS = 6;
const STANDS = 15_000;
/** Where lanes are short, it is near to the last waypoint long before its end: it drives no more metres in a second. */
const SPEED = 1.2;
const FINISHED = 8000;

/** Measures along the lanes, when there is something that measures. */
export function recordScan(): void {
  if (Course.scan && window.AndroidLive) void startRecording();
}

/** The next waypoint that the boat hasn't passed, of which route, and since when it has been at the last one. */
let ahead = 0;
let route: readonly Waypoint[] | null = null;
let atEnd = 0;
/** When it has passed one last, and which it has reported last, and when. */
let passed = 0;
let reported = { reached: -1, at: 0 };

/** The boat begins its route. */
export function followFromStart(): void {
  route = null;
}

/** A boat that is at the end has finished, also when its last report was lost. */
export function noticeEnd(): void {
  const { st, hold } = Auto;
  const boat = believedPlace();
  const { scan } = Course;
  if (!scan || !boat) return;
  if (route !== scan.route) {
    route = scan.route;
    ahead = 0;
    atEnd = 0;
    reported.at = steadyNow();
  }
  if (scan.reached !== reported.reached) reported = { reached: scan.reached, at: steadyNow() };
  const last = route.length - 1;
  const before = ahead;
  ahead = Math.max(ahead, Math.min(last, scan.reached + 1));
  while (ahead < last && metresBetween(boat, route[ahead]) <= PASSED) ahead++;
  const now = steadyNow();
  if (ahead !== before) passed = now;
  const metres = metresBetween(boat, route[last]);
  atEnd = metres <= AT_END && ahead === last ? atEnd || now : 0;
  // It may have driven on while nobody heard it.
  const isKept = !st?.water || st.paused || hold;
  const stands =
    metres <= PASSED && ahead > 0 && !isKept && now - passed > STANDS && hasStayed(KEEPS, STANDS);
  const rest = lengthOf(route.slice(Math.max(0, scan.reached)), AM) / SPEED / Auto.pace;
  const mayBeDone = now - reported.at > rest * 1000;
  if ((atEnd && now - atEnd > STAY && mayBeDone) || stands) void finishScan();
}

/** The boat has scanned all of its area. */
export const scanCompleted = news();

/** The boat's order goes first, the saving runs beside it. */
export async function finishScan(): Promise<void> {
  if (!Course.scan) return;
  const words = texts.mission.commands;
  haltBoat(async () => {
    const counts = untilNextOrder();
    const saved = await saving;
    const lacks = whatScanLacks();
    const isWhole = saved && !lacks;
    if (counts()) say(isWhole ? words.finished : `${texts.boat.stopped} ${lacks}`.trim(), FINISHED);
  });
  Course.done();
  const saving = endScan(words.saved, true);
  scanCompleted();
  await saving;
}

/** Saves what a scan has measured, now that it's over; false when that failed. Only a completed one can't be resumed. */
export async function endScan(message: string, completed = false): Promise<boolean> {
  if (completed) forgetScan();
  showProgress();
  showEstimate();
  offerRest();
  const lacks = whatScanLacks();
  if (!Live.recording) return !lacks;
  try {
    if ((await stopMeasuring()) === false) return false;
  } catch (error) {
    console.warn("mission: recording:", error);
    return false;
  }
  const line = query("#err");
  const before = line?.hidden === false ? line.textContent : "";
  showMessage([message, lacks, before].filter(Boolean).join(" · "));
  attempt("vibration", () => navigator.vibrate?.([200, 100, 200]));
  return true;
}
