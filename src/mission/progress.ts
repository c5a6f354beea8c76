/** Follows the boat while a mission runs: how far it has come, when the scan is done, and when the boat is home. */

import "./progress.css";
import { showMessage } from "../app/message";
import { AM } from "../automap/am";
import { boatToast } from "../automap/operations";
import { query, setText } from "../base/dom";
import { metresBetween } from "../base/geo";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import type { Waypoint } from "../boat/frames";
import { QLMBeep } from "../boat/tones";
import { Live } from "../live/live";
import { whatScanLacks } from "../live/operations";
import { panelMessage } from "../panel/operations";
import { texts } from "../texts";
import { slovak } from "../texts/shared";
import { lengthOf } from "./estimate";
import { Go, MissionStore, type Place, type Trip } from "./members";

const REFRESH = 1000;
const ESTIMATE_EVERY = 10_000;
/** Without a measured speed that is faster than the first, the second counts; in m/s. */
const SLOWEST = 0.3;
const USUAL_SPEED = 1;

/** Metres from a waypoint at which the boat has passed it; nearer than the second to the last one for so long it is done. */
const PASSED = 8;
const AT_END = 5;
const STAY = 4000;

/** Metres from home: farther than the first the boat was away, nearer than the second it is back. */
const AWAY = 15;
const BACK = 4;
const ARRIVAL_NOTICE = 5000;

export function setUpProgress(): void {
  Auto.onWp.perform(onWaypoint);
  Auto.scanEnd.perform(endScan);
}

let shown = 0;

/** Runs at every position of the boat. */
export function followBoat(): void {
  attempt("arrival", noticeArrival);
  noticeEnd();
  const now = Date.now();
  if (!Auto.scanning || now - shown <= REFRESH) return;
  shown = now;
  showProgress();
  MissionStore.offer();
}

/** The boat counts the waypoints of what was sent to it. */
function onWaypoint(i: number): void {
  if (!Auto.scanning) MissionStore.takeUp(i);
  const index = i + Auto._wpOff;
  // A boat on another way reports that one's waypoints; one that was stopped may still reach its next.
  const isNext = Auto.mission === "scan" && Auto.routeSent && index > Auto.wpIdx;
  if (!Auto.scanning && !isNext) return;
  Auto.wpIdx = index;
  MissionStore.save();
  showProgress();
  if (Auto.scanning && index >= Auto.wps.length - 1) void Auto.scanDone();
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
  const { wps, wpIdx, boat, vel } = Auto;
  if (!wps.length || wpIdx < 0) return null;
  const reached = Math.min(wpIdx, wps.length - 1);
  const total = lengthOf(wps, AM) || 1;
  let done = lengthOf(wps.slice(0, reached + 1), AM);
  if (boat && reached < wps.length - 1) done += metresAlong(wps[reached], wps[reached + 1], boat);
  return {
    percent: (done / total) * 100,
    point: reached + 1,
    points: wps.length,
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
  const current = Auto.scanning ? progress() : null;
  const text = current ? lineOf(current) : "";
  const line = query("#apProg");
  setText(line, text);
  if (line) line.hidden = !text;
  setText(query("#qProg"), text);
  if (!current) return;
  line?.style.setProperty("--p", `${current.percent.toFixed(1)}%`);
  const now = Date.now();
  if (now - estimated <= ESTIMATE_EVERY) return;
  estimated = now;
  Auto.est();
}

function lineOf({ percent, point, points, minutes }: MissionProgress): string {
  const { mission, point: word } = slovak.mission;
  const left = `~${Math.max(1, Math.round(minutes))} ${texts.mission.commands.toTheEnd}`;
  return `${mission} ${percent.toFixed(0)} % · ${word} ${point}/${points} · ${left}`;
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
  const { boat, wps, wpIdx } = Auto;
  if (!Auto.scanning || !boat || !wps.length) return;
  if (route !== wps) {
    route = wps;
    ahead = 0;
    atEnd = 0;
  }
  const last = wps.length - 1;
  ahead = Math.max(ahead, Math.min(last, wpIdx + 1));
  while (ahead < last && metresBetween(boat, wps[ahead]) <= PASSED) ahead++;
  if (ahead < last || metresBetween(boat, wps[last]) > AT_END) {
    atEnd = 0;
    return;
  }
  const now = Date.now();
  atEnd ||= now;
  if (now - atEnd > STAY) void Auto.scanDone();
}

async function endScan(message: string, noPreview = false, completed = false): Promise<boolean> {
  Auto.scanning = false;
  route = null;
  if (completed) {
    MissionStore.clear();
    Auto._wpOff = 0;
  }
  showProgress();
  Auto.est();
  MissionStore.offer();
  const lacks = whatScanLacks();
  if (!Live.on || Live.preview) return !lacks;
  try {
    if ((await Live.stop()) === false) return false;
  } catch (error) {
    console.warn("mission: recording:", error);
    return false;
  }
  if (!noPreview && Auto.connected) Live.start(true);
  const line = query("#err");
  const before = line?.hidden === false ? line.textContent : "";
  showMessage([message, lacks, before].filter(Boolean).join(" · "));
  attempt("vibration", () => navigator.vibrate?.([200, 100, 200]));
  return true;
}

let away = false;
/** The trip whose target the boat has been at. */
let visited: Trip | null = null;

function noticeArrival(): void {
  const { boat, homePt, mission } = Auto;
  if (!boat || !homePt) return;
  if (Go.run && metresBetween(boat, Go.run.t) <= PASSED) visited = Go.run;
  const metres = metresBetween(boat, homePt);
  if (metres > AWAY) away = true;
  // Called home where it lies, it is there as well.
  if (metres > BACK || !(away || mission === "home")) return;
  away = false;
  // Whoever watches over its way would send a boat that is home already.
  if (mission === "home" || (mission === "goto" && (!Go.run || Go.run === visited))) {
    Auto.mission = null;
    Go.finish();
  }
  Auto._retPath = null;
  QLMBeep.home();
  attempt("vibration", () => navigator.vibrate?.([200, 100, 200, 100, 400]));
  const text = `🏠 ${texts.mission.commands.home}`;
  panelMessage(`${text} (${new Date().toLocaleTimeString(texts.lang)})`);
  boatToast(text, ARRIVAL_NOTICE);
}
