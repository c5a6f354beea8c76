/** Follows the boat while a mission runs: how far it has come, when the scan is done, and when the boat is home. */

import "./progress.css";
import { showMessage } from "../app/message";
import { steadyNow } from "../base/clock";
import { query, setText } from "../base/dom";
import { metresBetween, type Place } from "../base/geo";
import { attempt } from "../base/guard";
import { fmtClockSeconds } from "../base/moments";
import { news } from "../base/operation";
import { figure } from "../base/units";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import type { Waypoint } from "../boat/frames";
import { Live } from "../boat/live";
import { boatToast, panelMessage } from "../boat/messages";
import { scanStopped, waypointReached } from "../boat/news";
import { endFollowing, haltBoat, isStopping, say, untilNextOrder } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { startRecording, stopMeasuring } from "../live/recording";
import { whatScanLacks } from "../live/scan-recording";
import { texts } from "../texts";
import { lengthOf } from "./estimate";
import { forgetScan, keepScan, offerRest, unfinishedScan } from "./mission-store";
import { planScan, showEstimate } from "./plan";

const REFRESH = 1000;
const ESTIMATE_EVERY = 10_000;
/** Without a measured speed that is faster than the first, the second counts; in m/s. */
const SLOWEST = 0.3;
const USUAL_SPEED = 1;

/** A boat that is faster than this, in m/s, doesn't stand. */
export const DRIVING = 0.6;

/** Metres from a waypoint at which the boat has passed it; nearer than the second to the last one for so long it is done. */
const PASSED = 8;
const AT_END = 5;
const STAY = 4000;

/** A boat that reports a waypoint is so near to it, in metres. */
const AT_REPORT = 30;

/** Metres from home: farther than the first the boat was away, nearer than the second it is back. */
const AWAY = 15;
const BACK = 4;
/** Who only passes his home is gone after so many ms. */
const PASSING = 10_000;
const ARRIVAL_NOTICE = 5000;
const FINISHED = 8000;

export function setUpProgress(): void {
  waypointReached.also(onWaypoint);
  scanStopped.also(() => void endScan(texts.boat.scanStopped));
}

let shown = 0;

/** Runs at every position of the boat. */
export function followProgress(): void {
  noticeGoingOn();
  attempt("arrival", noticeArrival);
  noticeEnd();
  const now = steadyNow();
  if (!Auto.scanning || now - shown <= REFRESH) return;
  shown = now;
  showProgress();
  offerRest();
}

/** The boat has stood since it was told to hold its position. */
let stood = false;

/** The remote control may let a boat go on that was told to stand, and so may a STOP that it hasn't heard. */
function noticeGoingOn(): void {
  const { hold, st, vel } = Auto;
  const drives = vel > DRIVING && st?.paused === false;
  stood = hold && (stood || !drives);
  if (!drives || isStopping()) return;
  const isStopped = Course.doing.is === "stopped";
  if (isStopped || stood) Auto.hold = false;
  if (!isStopped) return;
  Course.goesOn();
  recordScan();
}

function onWaypoint(i: number): void {
  takeUp(i);
  Course.reached(i);
  keepScan();
  showProgress();
  const { scan } = Course;
  if (scan && scan.reached === scan.route.length - 1) void finishScan();
}

/** The page was started anew while the boat scans: its next report of a waypoint tells that it still does. */
function takeUp(reported: number): void {
  const { boat, st } = Auto;
  if (Course.doing.is !== "free" || Course.plan.length || !boat || st?.paused) return;
  const record = unfinishedScan();
  if (!record?.begun) return;
  const place = record.wps[reported + record.off];
  if (!place || reported + record.off <= record.idx || metresBetween(boat, place) > AT_REPORT) return;
  planScan(record.wps);
  Course.setOff(scanOf(record.wps, record.off));
  requestBoatMap();
  recordScan();
}

/** Measures along the lanes, when there is something that measures. */
export function recordScan(): void {
  if (Course.scan && window.AndroidLive) void startRecording();
}

interface MissionProgress {
  percent: number;
  /** Number of the last waypoint reached, and of all. */
  point: number;
  points: number;
  minutes: number;
}

/** Null before the first waypoint. */
function progress(): MissionProgress | null {
  const { boat, vel } = Auto;
  const { route, reached } = Course.scan ?? { route: [], reached: -1 };
  if (reached < 0) return null;
  const total = lengthOf(route, AM) || 1;
  let done = lengthOf(route.slice(0, reached + 1), AM);
  if (boat && reached < route.length - 1) done += metresAlong(route[reached], route[reached + 1], boat);
  return {
    percent: (done / total) * 100,
    point: reached + 1,
    points: route.length,
    minutes: (total - done) / (vel > SLOWEST ? vel : USUAL_SPEED) / 60,
  };
}

/** How much of a leg lies behind the boat. */
function metresAlong(from: Waypoint, to: Waypoint, boat: Place): number {
  const [x, y] = AM.xy(from.lat, from.lon);
  const [toX, toY] = AM.xy(to.lat, to.lon);
  const [boatX, boatY] = AM.xy(boat.lat, boat.lon);
  const length = Math.hypot(toX - x, toY - y) || 1;
  const along = ((boatX - x) * (toX - x) + (boatY - y) * (toY - y)) / length;
  return Math.min(length, Math.max(0, along));
}

let estimated = 0;

function showProgress(): void {
  const current = progress();
  const text = current ? lineOf(current) : "";
  const line = query("#apProg");
  setText(line, text);
  if (line) line.hidden = !text;
  setText(query("#qProg"), text);
  if (!current) return;
  line?.style.setProperty("--p", `${current.percent.toFixed(1)}%`);
  const now = steadyNow();
  if (now - estimated <= ESTIMATE_EVERY) return;
  estimated = now;
  showEstimate();
}

function lineOf({ percent, point, points, minutes }: MissionProgress): string {
  const { mission, point: word } = texts.mission;
  const left = `~${Math.max(1, Math.round(minutes))} ${texts.mission.commands.toTheEnd}`;
  return `${mission} ${figure(percent)} % · ${word} ${point}/${points} · ${left}`;
}

/** The next waypoint that the boat hasn't passed, of which route, and since when it has been at the last one. */
let ahead = 0;
let route: readonly Waypoint[] | null = null;
let atEnd = 0;

/** The boat begins its route. */
export function followFromStart(): void {
  route = null;
}

/** A boat that is at the end has finished, also when its last report was lost. */
function noticeEnd(): void {
  const { boat } = Auto;
  const { scan } = Course;
  if (!scan || !boat) return;
  if (route !== scan.route) {
    route = scan.route;
    ahead = 0;
    atEnd = 0;
  }
  const last = route.length - 1;
  ahead = Math.max(ahead, Math.min(last, scan.reached + 1));
  while (ahead < last && metresBetween(boat, route[ahead]) <= PASSED) ahead++;
  if (ahead < last || metresBetween(boat, route[last]) > AT_END) {
    atEnd = 0;
    return;
  }
  const now = steadyNow();
  atEnd ||= now;
  if (now - atEnd > STAY) void finishScan();
}

/** The boat has scanned all of its area. */
export const scanCompleted = news();

/** The boat's order goes first, the saving runs beside it. */
async function finishScan(): Promise<void> {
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
async function endScan(message: string, completed = false): Promise<boolean> {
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

/** Of a boat that has been at home for so many ms: it may only pass, or stand there by somebody's word. */
function hasComeByItself(ms: number): boolean {
  const { st, hold } = Auto;
  return ms > PASSING && (Boolean(st?.emerg) || (!hold && !st?.paused));
}

let away = false;
/** The route of the trip whose target the boat has been at. */
let visited: readonly Waypoint[] | null = null;
/** Since when the boat has been at home, as long as nobody sends it anywhere. */
let back: { since: number; counts: () => boolean } | null = null;

function noticeArrival(): void {
  const { boat, homePt } = Auto;
  if (!boat || !homePt) return;
  const { way, trip } = Course;
  if (trip && metresBetween(boat, trip.t) <= PASSED) visited = trip.route;
  const metres = metresBetween(boat, homePt);
  if (metres > AWAY) away = true;
  if (metres > BACK) {
    back = null;
    return;
  }
  if (!back?.counts()) back = { since: steadyNow(), counts: untilNextOrder() };
  const isSentElsewhere = way !== null && way.kind !== "home" && way.route !== visited;
  if (isSentElsewhere && !hasComeByItself(steadyNow() - back.since)) return;
  // Called home where it lies, it is there as well.
  if (!away && way?.kind !== "home") return;
  away = false;
  // Whoever watches over its way would send a boat that is home already.
  if (way || Auto.mission === "goto") endFollowing(Course.isHome());
  QLMBeep.home();
  attempt("vibration", () => navigator.vibrate?.([200, 100, 200, 100, 400]));
  const text = `🏠 ${texts.mission.commands.home}`;
  panelMessage(`${text} (${fmtClockSeconds(Date.now())})`);
  boatToast(text, ARRIVAL_NOTICE);
}
