/** Stores the running scan after every waypoint, and the mission that was started last. */

import { showMessage } from "../app/message";
import { notStored } from "../app/not-stored";
import { query, setHidden, setText } from "../base/dom";
import {
  asList,
  asRecord,
  isNumber,
  isRecord,
  readJson,
  readText,
  removeKey,
  writeJson,
} from "../base/store";
import { readLatLon } from "../base/stored-positions";
import { Auto, type MissionKind } from "../boat/auto";
import { Course, isScanning } from "../boat/course";
import { standsOnItsWay } from "../boat/driver";
import type { Waypoint } from "../boat/frames";
import { runningKey } from "../boat/live";
import { texts } from "../texts";

/** Missions of a simulated boat have keys of their own, so that no real boat is sent there. */
const boatKey = (key: string) => (Auto.simulated ? `${key}-sim` : key);
const scanKey = () => boatKey("qlm-mission");
const lastKey = () => boatKey("qlm-lastmis");
/** Stored missions are out of date after so many ms. */
export const KEPT = 24 * 3_600_000;

/** A scan that was broken off. */
interface UnfinishedScan {
  wps: Waypoint[];
  /** The last waypoint reached, −1 for none, and how many were left out when the rest was sent. */
  idx: number;
  off: number;
  t: number;
  /** Key of its recording, which the rest of the scan continues. */
  key?: string;
}

interface LastMission {
  wps: Waypoint[];
  mission: Exclude<MissionKind, null>;
  t: number;
}

export const readWaypoints = (value: unknown): Waypoint[] =>
  (asList(value) ?? []).filter(isRecord).flatMap((entry) => {
    const point = readLatLon(entry);
    return point ? [{ ...point, action: isNumber(entry.action) ? entry.action : 0 }] : [];
  });

/** When the storage is full, the old record is removed, or it would be taken for this one. */
export function keep(key: string, record: object): boolean {
  const isKept = writeJson(key, record);
  if (!isKept) removeKey(key);
  return isKept;
}

/** Stores how far the scan has come, and its recording. If that fails, the angler is told, at the start of the scan only. */
export function keepScan(): void {
  const { begun } = Course;
  if (!begun) return;
  const { route: wps, reached: idx, offset: off } = begun;
  const key = (isScanning() && runningKey()) || (idx < 0 ? undefined : unfinishedScan()?.key);
  const isKept = keep(scanKey(), { wps, idx, off, t: Date.now(), key });
  if (!isKept && idx < off) showMessage(notStored(texts.mission.commands.notKept), { refusal: true });
}

/** Cache of the parsed record, which is needed after every status. */
let kept: { text: string | null; scan: UnfinishedScan | null } = { text: null, scan: null };

export function unfinishedScan(): UnfinishedScan | null {
  const key = scanKey();
  const text = readText(key);
  if (text !== kept.text) kept = { text, scan: readJson(key, readScan, null) };
  const { scan } = kept;
  if (!scan || Date.now() - scan.t >= KEPT || scan.idx >= scan.wps.length - 1) return null;
  // A copy, because each mission is recognised by its route array.
  return { ...scan, wps: [...scan.wps] };
}

/** Null when a point is unreadable: the boat would drive another route. */
function readScan(value: unknown): UnfinishedScan | null {
  const record = asRecord(value);
  const wps = readWaypoints(record?.wps);
  if (!record || !Array.isArray(record.wps) || wps.length < record.wps.length) return null;
  const { idx, off, t, key } = record;
  if (!isNumber(idx) || !isNumber(t)) return null;
  return { wps, idx, t, off: isNumber(off) ? off : 0, key: typeof key === "string" ? key : undefined };
}

export const forgetScan = () => removeKey(scanKey());

/** Index of the first waypoint that is left. The first one of all counts as reached: the boat was on its way to it. */
export const firstLeft = ({ idx }: UnfinishedScan) => Math.max(0, idx) + 1;

/**
 * Runs after every status: offers to finish a scan that was broken off. Also when the boat stands still during a scan, as the
 * remote control may have ended it.
 */
export function offerRest(): void {
  const button = query("#autoResume");
  if (!button) return;
  const isOnIt = isScanning() && !standsOnItsWay();
  const record = Auto.connected && !isOnIt ? unfinishedScan() : null;
  setHidden(button, !record);
  if (!record) return;
  setText(
    button.querySelector(".caption"),
    texts.mission.commands.finishFrom(firstLeft(record) + 1, record.wps.length),
  );
}

/** Keeps the mission that has just been started. */
export function keepMission(): void {
  const { way } = Course;
  if (way) keep(lastKey(), { wps: way.route, mission: way.kind, t: Date.now() });
}

export const lastMission = () => readJson(lastKey(), readMission, null);

function readMission(value: unknown): LastMission | null {
  const record = asRecord(value);
  const wps = readWaypoints(record?.wps);
  if (!record || !wps.length) return null;
  const mission = record.mission === "goto" || record.mission === "home" ? record.mission : "scan";
  return { wps, mission, t: isNumber(record.t) ? record.t : 0 };
}
