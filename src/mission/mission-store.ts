/** The missions that are kept: the scan that runs, after every waypoint, and the mission that was started last. */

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
import { Course } from "../boat/course";
import { standsOnItsWay } from "../boat/driver";
import type { Waypoint } from "../boat/frames";
import { texts } from "../texts";

/** What is practised with a simulated boat is kept apart: no real one is sent there. */
const boatKey = (key: string) => (Auto.simulated ? `${key}-sim` : key);
const scanKey = () => boatKey("qlm-mission");
const lastKey = () => boatKey("qlm-lastmis");
/** So long, in ms, the boat may still be where its mission has led it. */
export const KEPT = 24 * 3_600_000;

/** A scan that was broken off. */
interface UnfinishedScan {
  wps: Waypoint[];
  /** The last waypoint reached, −1 for none, and how many were left out when the rest was sent. */
  idx: number;
  off: number;
  t: number;
}

interface LastMission {
  wps: Waypoint[];
  mission: Exclude<MissionKind, null>;
  t: number;
}

export const readWaypoints = (value: unknown): Waypoint[] =>
  (asList(value) ?? []).filter(isRecord).flatMap((entry) => {
    const place = readLatLon(entry);
    return place ? [{ ...place, action: isNumber(entry.action) ? entry.action : 0 }] : [];
  });

/** On a full device the old record goes: it would be taken for this one. */
function keep(key: string, record: object): boolean {
  const isKept = writeJson(key, record);
  if (!isKept) removeKey(key);
  return isKept;
}

/** Keeps how far the scan has come. Where that can't be kept, the angler is told as the scan begins. */
export function keepScan(): void {
  const { begun } = Course;
  if (!begun) return;
  const { route: wps, reached: idx, offset: off } = begun;
  const isKept = keep(scanKey(), { wps, idx, off, t: Date.now() });
  if (!isKept && idx < off) showMessage(notStored(texts.mission.commands.notKept), { refusal: true });
}

/** It is asked for after every status of the boat: a long route is read only once. */
let kept: { text: string | null; scan: UnfinishedScan | null } = { text: null, scan: null };

export function unfinishedScan(): UnfinishedScan | null {
  const key = scanKey();
  const text = readText(key);
  if (text !== kept.text) kept = { text, scan: readJson(key, readScan, null) };
  const { scan } = kept;
  if (!scan || Date.now() - scan.t >= KEPT || scan.idx >= scan.wps.length - 1) return null;
  // Each mission has a route of its own.
  return { ...scan, wps: [...scan.wps] };
}

/** A route without one of its points would be another one. */
function readScan(value: unknown): UnfinishedScan | null {
  const record = asRecord(value);
  const wps = readWaypoints(record?.wps);
  if (!record || !Array.isArray(record.wps) || wps.length < record.wps.length) return null;
  const { idx, off, t } = record;
  if (!isNumber(idx) || !isNumber(t)) return null;
  return { wps, idx, t, off: isNumber(off) ? off : 0 };
}

export const forgetScan = () => removeKey(scanKey());

/** Index of the first waypoint that is left. The first one of all counts as reached: the boat was on its way to it. */
export const firstLeft = ({ idx }: UnfinishedScan) => Math.max(0, idx) + 1;

/**
 * Offers to finish the scan that was broken off. Also while the boat lies still on its way: the remote control may have ended
 * that. Runs after every status.
 */
export function offerRest(): void {
  const button = query("#autoResume");
  if (!button) return;
  const isOnIt = Auto.scanning && !standsOnItsWay();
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
