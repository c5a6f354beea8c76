/**
 * Stores what the boat is doing and its last position on this device. After a restart of the page the app resumes that once the
 * boat shows that it still does it: it stands there or a little further on its way, reports its next waypoint, or makes straight
 * for it. If the boat hadn't obeyed a stop, it is told again.
 */

import { ageOf, steadyNow } from "../base/clock";
import { type LatLon, metresBetween } from "../base/geo";
import { asList, asRecord, isNumber, readJson, removeKey, writeJson } from "../base/store";
import { readLatLon } from "../base/stored-positions";
import { requestBoatMap } from "../boat/am";
import { Auto, releases } from "../boat/auto";
import { believedPosition } from "../boat/belief";
import { Course, type Doing, restOf, scanOf, type Way, wayHomeBy } from "../boat/course";
import { isBeside, makesStraightFor } from "../boat/driver";
import { STILL_OUT } from "../boat/measures";
import { boatChanged } from "../boat/news";
import { hasStood, isKept } from "../boat/standing";
import { isStopAwaited, takeUpStop } from "../boat/stop";
import { KEPT, keep, readWaypoints } from "./mission-store";
import { planScan } from "./plan";
import { recordRest } from "./scan-run";
import { tripBy } from "./trip-route";

const KEY = "qlm-way";
/** Keys of older versions. */
const OUTDATED = ["qlm-held", "qlm-way-sim"];
const NOTE_EVERY = 5000;
/** The boat reports a waypoint when it is so near, in metres. */
const AT_REPORT = 30;

interface KeptWay {
  is: "under way" | "stopped" | "done";
  /** Null when the boat only holds its position. */
  way: Way | null;
  /** The boat was told to hold its position, which its status doesn't say. */
  held: boolean;
  /** The boat was told to stop, but hadn't been seen standing since. */
  stopping: boolean;
  at: LatLon;
  t: number;
}

/** The boat's course and orders at this page's first status. Once they change, the stored record is out of date. */
let met: { doing: Doing; stops: number } | null = null;
/** The record of an earlier page, as long as the boat may still be doing that. */
let earlier: KeptWay | null = null;
/** What was stored last, and when: a change is stored at once. */
let noted = { doing: Course.doing, stopping: false, t: Number.NEGATIVE_INFINITY };

/** Runs after every status. */
export function keepWay(): void {
  const { simulated, hold, stops } = Auto;
  const { doing } = Course;
  // A simulated boat ends with its page.
  if (simulated) {
    met = null;
    return;
  }
  if (!met) {
    met = { doing, stops };
    earlier = readJson(KEY, readKept, null);
    OUTDATED.forEach(removeKey);
  }
  if (doing !== met.doing) earlier = null;
  const at = believedPosition();
  const now = steadyNow();
  const stopping = isStopAwaited();
  const isNew = doing !== noted.doing || stopping !== noted.stopping;
  if (!at || (!isNew && now - noted.t < NOTE_EVERY)) return;
  noted = { doing, stopping, t: now };
  const way = wayToKeep(doing);
  if (way || hold) {
    keep(KEY, { is: doing.is, way, held: hold, stopping, at, t: Date.now() });
  } else if (!earlier) removeKey(KEY);
}

/** Runs at every STOP. A boat that is out of reach sends no status, with which `keepWay` would store it. */
export function keepStop(): void {
  const record = Auto.simulated ? null : readJson(KEY, asRecord, null);
  if (record) writeJson(KEY, { ...record, stopping: isStopAwaited() || !Auto.connected });
}

/** A finished way isn't kept, except a trip: the boat still waits at its target. */
function wayToKeep({ is, way }: Doing): object | null {
  if (is !== "under way" && is !== "stopped" && !(is === "done" && way.kind === "goto")) return null;
  return way.kind === "goto" ? { ...way, expect: [...way.expect] } : way;
}

/** The record that may be resumed. A stored scan doesn't replace one that the angler has drawn meanwhile, unless it must stop. */
function unconfirmed(): KeptWay | null {
  const isReplaced = earlier?.way?.kind === "scan" && Course.plan.length > 0;
  return isReplaced && !earlier?.stopping ? null : earlier;
}

/** Runs when the boat reports a waypoint. */
export function takeUpDriving(reported: number): void {
  const kept = unconfirmed();
  if (!kept?.way || Auto.st?.paused) return;
  const { route, offset, reached } = kept.way;
  const index = reported + offset;
  if (index > reached && isAtReport(route[index])) takeUp({ ...kept, is: "under way" });
}

/** Runs after every status. */
export function takeUpSeen(): void {
  const kept = unconfirmed();
  const { st } = Auto;
  if (!kept || !st?.water) return;
  const { is, way, held, stopping, at, t } = kept;
  const isRecent = ageOf(t) < STILL_OUT;
  const rest = way ? restOf(way) : [];
  // A boat that hasn't obeyed its stop may have come anywhere on its way.
  const next = stopping && isRecent ? rest : rest.slice(0, 2);
  const drivesOn = stopping || (is === "under way" && next.some(makesStraightFor));
  const stands = st.paused || hasStood();
  if (!isBeside([at, ...next]) || !(stands || (isRecent && drivesOn))) return;
  // Not after an order of this page, which may have ended the hold.
  Auto.hold ||= stands && held && Auto.stops === met?.stops;
  takeUp({ ...kept, is: isRecent && !isKept() ? is : "stopped" });
}

function takeUp({ is, way, stopping }: KeptWay): void {
  earlier = null;
  if (way) {
    if (way.kind === "scan" && !Course.plan.length) planScan(way.route);
    Course.setOff(way);
    if (is === "stopped" || stopping) Course.stopped();
    else if (is === "done") Course.done();
    recordRest();
    requestBoatMap();
  }
  if (stopping) takeUpStop();
  boatChanged();
}

export function isAtReport(waypoint: LatLon | undefined): boolean {
  const boat = believedPosition();
  return boat !== null && waypoint !== undefined && metresBetween(boat, waypoint) <= AT_REPORT;
}

function readKept(value: unknown): KeptWay | null {
  const record = asRecord(value);
  const at = readLatLon(record?.at);
  const way = readWay(record?.way);
  const held = record?.held === true;
  const stopping = record?.stopping === true;
  if (!record || !at || !(way || held) || !isNumber(record.t) || ageOf(record.t) >= KEPT) return null;
  const is = (["under way", "done"] as const).find((name) => name === record.is) ?? "stopped";
  return { is, way, held, stopping, at, t: record.t };
}

function readWay(value: unknown): Way | null {
  const record = asRecord(value);
  const route = readWaypoints(record?.route);
  if (!record || !route.length || !isNumber(record.offset) || !isNumber(record.reached)) return null;
  const { kind, offset, reached } = record;
  if (kind === "scan") return { ...scanOf(route), offset, reached };
  if (kind === "home") {
    return { ...wayHomeBy(route, offset, isNumber(record.battery) ? record.battery : null), reached };
  }
  const target = readLatLon(record.t);
  if (kind !== "goto" || !target) return null;
  const expect = new Set(releases.filter((release) => asList(record.expect)?.includes(release)));
  return { ...tripBy({ ...target, note: "" }, route), offset, reached, expect };
}
