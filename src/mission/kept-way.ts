/**
 * What the boat is doing is kept on this device, whatever way it is on. A page that starts anew takes it up again once the boat
 * shows that it still does that.
 */

import { ageOf } from "../base/clock";
import { metresBetween, type Place } from "../base/geo";
import { asList, asRecord, isNumber, readJson, removeKey, writeJson } from "../base/store";
import { readPlace } from "../base/stored-places";
import { requestBoatMap } from "../boat/am";
import { Auto, releases } from "../boat/auto";
import { believedPlace } from "../boat/belief";
import { Course, scanOf, type Way, wayHomeBy } from "../boat/course";
import { makesStraightFor } from "../boat/driver";
import { hasStood } from "../boat/standing";
import { boatKey, KEPT, readWaypoints } from "./mission-store";
import { planScan } from "./plan";
import { recordScan } from "./scan-run";
import { tripBy } from "./trip-route";

/** So often it is noted where the boat is, in ms. */
const NOTE_EVERY = 20_000;
/** After a longer time, in ms, the angler may have had the boat in his hands: it gets no order by itself. */
const RECENT = 10 * 60_000;
/** In metres: so near to where it was it still stands there, and so near to a waypoint it reports that. */
const THERE = 10;
const AT_REPORT = 30;

interface KeptWay {
  is: "under way" | "stopped" | "done";
  way: Way;
  at: Place;
  t: number;
}

const key = () => boatKey("qlm-way");

/** What was kept last, and when: of a boat that it meets anew the page knows nothing, and leaves it as it is. */
let kept = { doing: Course.doing, paused: false, t: 0, simulated: false };

/** Runs after every status. */
export function keepWay(): void {
  const { doing } = Course;
  const { way } = doing;
  const paused = Auto.st?.paused === true;
  const { simulated } = Auto;
  if (simulated !== kept.simulated) kept = { doing, paused, t: 0, simulated };
  const isOther = doing !== kept.doing;
  if (!isOther && paused === kept.paused && ageOf(kept.t) < NOTE_EVERY) return;
  const at = believedPlace();
  if (doing.is === "under way" || doing.is === "stopped" || (doing.is === "done" && way?.kind === "goto")) {
    if (!at) return;
    const expect = way?.kind === "goto" ? [...way.expect] : [];
    writeJson(key(), { is: doing.is, way: { ...way, expect }, at, t: Date.now() });
  } else if (isOther) removeKey(key());
  kept = { doing, paused, t: Date.now(), simulated };
}

/** What an earlier page has kept, as long as this one knows of nothing that the boat does. */
function unknownWay(): KeptWay | null {
  const { is, way } = Course.doing;
  if (is !== "free" && !(is === "done" && way.kind === "home")) return null;
  const record = readJson(key(), readKept, null);
  return record && ageOf(record.t) < KEPT && (record.way.kind !== "scan" || !Course.plan.length)
    ? record
    : null;
}

/** The boat reports a waypoint, which tells that it still drives its way. */
export function takeUpDriving(reported: number): void {
  const way = Auto.st?.paused ? null : unknownWay()?.way;
  if (!way) return;
  const index = reported + way.offset;
  if (index <= way.reached || !isAtReport(way.route[index])) return;
  takeUp(way);
  recordScan();
}

/**
 * It pauses where it was heard last, waits at the point of its trip, or makes straight for that, or for its home. Of a boat that
 * scans, only its waypoints tell on which lane it is.
 */
export function takeUpSeen(): void {
  const record = Auto.st?.water ? unknownWay() : null;
  if (!record) return;
  const { is, way, at, t } = record;
  const isPaused = Auto.st?.paused;
  const isRecent = ageOf(t) < RECENT;
  const isThere = way.kind === "goto" && isWithin(THERE, way.t);
  if (hasStood() && isWithin(THERE, at) && (isPaused || isThere)) {
    takeUp(way);
    if (isPaused || !isRecent || is === "stopped") Course.stopped();
    else if (is === "done") Course.done();
  } else if (is === "under way" && way.kind !== "scan" && !isPaused && isRecent) {
    const next = way.route[way.reached + 1];
    if (next && makesStraightFor(next)) takeUp(way);
  }
}

function takeUp(way: Way): void {
  if (way.kind === "scan") planScan(way.route);
  Course.setOff(way);
  requestBoatMap();
}

/** So near to a waypoint the boat reports it. */
export const isAtReport = (place: Place | undefined) => isWithin(AT_REPORT, place);

function isWithin(metres: number, place: Place | undefined): boolean {
  const boat = believedPlace();
  return boat !== null && place !== undefined && metresBetween(boat, place) <= metres;
}

function readKept(value: unknown): KeptWay | null {
  const record = asRecord(value);
  const way = readWay(record?.way);
  const at = readPlace(record?.at);
  const is = (["under way", "stopped", "done"] as const).find((name) => name === record?.is);
  return record && way && at && is && isNumber(record.t) ? { is, way, at, t: record.t } : null;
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
  const target = readPlace(record.t);
  if (kind !== "goto" || !target) return null;
  const expect = new Set(releases.filter((release) => asList(record.expect)?.includes(release)));
  return { ...tripBy({ ...target, note: "" }, route), offset, reached, expect };
}
