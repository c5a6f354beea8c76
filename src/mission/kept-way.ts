/**
 * Stores what the boat is doing and its last position on this device. After a restart of the page the app resumes that once the
 * boat shows that it still does it: it stands there or a little further on its way, reports its next waypoint, or makes straight
 * for it.
 */

import { ageOf, steadyNow } from "../base/clock";
import { type LatLon, metresBetween } from "../base/geo";
import { asList, asRecord, isNumber, readJson, removeKey } from "../base/store";
import { readLatLon } from "../base/stored-positions";
import { requestBoatMap } from "../boat/am";
import { Auto, releases } from "../boat/auto";
import { believedPosition } from "../boat/belief";
import { Course, type Doing, scanOf, type Way, wayHomeBy } from "../boat/course";
import { isBeside, makesStraightFor } from "../boat/driver";
import { STILL_OUT } from "../boat/measures";
import { boatChanged } from "../boat/news";
import { hasStood, isKept } from "../boat/standing";
import { KEPT, keep, readWaypoints } from "./mission-store";
import { planScan } from "./plan";
import { recordScan } from "./scan-run";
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
  at: LatLon;
  t: number;
}

/** The boat's course and orders at this page's first status. Once they change, the stored record is out of date. */
let met: { doing: Doing; stops: number } | null = null;
/** The record of an earlier page, as long as the boat may still be doing that. */
let earlier: KeptWay | null = null;
let noted = Number.NEGATIVE_INFINITY;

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
  if (!at || steadyNow() - noted < NOTE_EVERY) return;
  noted = steadyNow();
  const way = wayToKeep(doing);
  if (way || hold) keep(KEY, { is: doing.is, way, held: hold, at, t: Date.now() });
  else if (!earlier) removeKey(KEY);
}

/** A finished way isn't kept, except a trip: the boat still waits at its target. */
function wayToKeep({ is, way }: Doing): object | null {
  if (is !== "under way" && is !== "stopped" && !(is === "done" && way.kind === "goto")) return null;
  return way.kind === "goto" ? { ...way, expect: [...way.expect] } : way;
}

/** The record that may be resumed. A stored scan must not replace one that the angler has drawn meanwhile. */
const unconfirmed = () => (earlier?.way?.kind === "scan" && Course.plan.length ? null : earlier);

/** Runs when the boat reports a waypoint. */
export function takeUpDriving(reported: number): void {
  const way = unconfirmed()?.way;
  if (!way || Auto.st?.paused) return;
  const index = reported + way.offset;
  if (index <= way.reached || !isAtReport(way.route[index])) return;
  takeUp({ is: "under way", way });
  recordScan();
}

/** Runs after every status. A moving boat's scan isn't resumed here: only its waypoints tell on which lane it is. */
export function takeUpSeen(): void {
  const kept = unconfirmed();
  if (!kept || !Auto.st?.water) return;
  const { is, way, held, at, t } = kept;
  const isRecent = ageOf(t) < STILL_OUT;
  const next = way?.route.slice(way.reached + 1, way.reached + 3) ?? [];
  const stands = hasStood() && isBeside([at, ...next]);
  const mayDrive = is === "under way" && way?.kind !== "scan" && isRecent && next.length > 0;
  if (!stands && !(mayDrive && makesStraightFor(next[0]))) return;
  // Not after an order of this page, which may have ended the hold.
  Auto.hold ||= stands && held && Auto.stops === met?.stops;
  takeUp({ is: isRecent && !isKept() ? is : "stopped", way });
}

function takeUp({ is, way }: Pick<KeptWay, "is" | "way">): void {
  earlier = null;
  if (way) {
    if (way.kind === "scan") planScan(way.route);
    Course.setOff(way);
    if (is === "stopped") Course.stopped();
    if (is === "done") Course.done();
    requestBoatMap();
  }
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
  if (!record || !at || !(way || held) || !isNumber(record.t) || ageOf(record.t) >= KEPT) return null;
  const is = (["under way", "done"] as const).find((name) => name === record.is) ?? "stopped";
  return { is, way, held, at, t: record.t };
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
