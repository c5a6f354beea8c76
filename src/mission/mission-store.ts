/** The scan that runs, kept after every waypoint: what is left of it can be finished later, also by another start of the app. */

import { query, setText } from "../base/dom";
import { kmBetween } from "../base/geo";
import { asRecord, isNumber, readJson, removeKey, writeJson } from "../base/store";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { panelMessage } from "../boat/messages";
import { texts } from "../texts";
import { holdAtEnd } from "./lanes";
import { type MissionRecord, MissionStore } from "./members";
import { confirmOrder } from "./orders";
import { planScan } from "./plan";
import { recordScan } from "./progress";
import { readWaypoints } from "./stored-places";
import { sendScan } from "./upload";

const KEY = "qlm-mission";
const KEPT = 24 * 3_600_000;
/** The boat isn't sent farther than this to the beginning of an old route, in km. */
const FARTHEST = 2;
/** A boat that reports a waypoint is so near to it, in km. */
const REACHED = 0.03;

export function setUpMissionStore(): void {
  MissionStore.save.perform(save);
  MissionStore.get.perform(get);
  MissionStore.leave.perform(leave);
  MissionStore.clear.perform(() => removeKey(KEY));
  MissionStore.offer.perform(offer);
  MissionStore.takeUp.perform(takeUp);
  Auto.resumeRest.perform(resumeRest);
  query("#autoResume")?.addEventListener("click", () => void Auto.resumeRest());
}

function save(): void {
  const { begun } = Course;
  if (!begun) return;
  const { route: wps, reached: idx, offset: off } = begun;
  writeJson(KEY, { wps, idx, off, t: Date.now(), begun: true });
}

function get(): MissionRecord | null {
  const record = readJson(KEY, readMission, null);
  return record && Date.now() - record.t < KEPT && record.idx < record.wps.length - 1 ? record : null;
}

/** A route without one of its points would be another one. */
function readMission(value: unknown): MissionRecord | null {
  const record = asRecord(value);
  const wps = readWaypoints(record?.wps);
  if (!record || !Array.isArray(record.wps) || wps.length < record.wps.length) return null;
  const { idx, off, t, begun } = record;
  if (!isNumber(idx) || !isNumber(t)) return null;
  return { wps, idx, t, off: isNumber(off) ? off : 0, begun: begun === true };
}

function leave(): void {
  const record = get();
  if (record?.begun) writeJson(KEY, { ...record, begun: false });
}

/** Index of the first waypoint that is left. The first one of all counts as reached: the boat was on its way to it. */
const firstLeft = ({ idx }: MissionRecord) => Math.max(0, idx) + 1;

/** Runs after every status. */
function offer(): void {
  const button = query("#autoResume");
  if (!button) return;
  const record = Auto.connected && !Auto.scanning ? get() : null;
  button.hidden = !record;
  if (!record) return;
  setText(
    button.querySelector(".caption"),
    texts.mission.commands.finishFrom(firstLeft(record) + 1, record.wps.length),
  );
}

async function resumeRest(confirmed = false): Promise<void> {
  const record = get();
  if (!record || !Auto.connected) return;
  const from = firstLeft(record);
  const route = holdAtEnd(record.wps);
  const left = route.length - from;
  if (!left) {
    MissionStore.clear();
    offer();
    return;
  }
  if (isTooFar(route[from])) return;
  const words = texts.mission.commands;
  if (!confirmed && !(await confirmOrder(words.finishAsk(from + 1, left), words.finish))) return;
  await sendScan(scanOf(route, from), () => planScan(route));
  offer();
}

/** An old route may belong to another lake. */
export function isTooFar(first: { lat: number; lon: number }): boolean {
  const far = Auto.boat !== null && kmBetween(Auto.boat, first) > FARTHEST;
  if (far) panelMessage(texts.mission.commands.tooFar);
  return far;
}

/** The page was started anew while the boat scans: its next report of a waypoint tells that it still does. */
function takeUp(reported: number): void {
  const { boat, st } = Auto;
  if (Course.doing.is !== "free" || Course.plan.length || !boat || st?.paused) return;
  const record = get();
  if (!record?.begun) return;
  const reached = record.wps[reported + record.off];
  if (!reached || reported + record.off <= record.idx || kmBetween(boat, reached) > REACHED) return;
  planScan(record.wps);
  Course.setOff(scanOf(record.wps, record.off));
  requestBoatMap();
  recordScan();
}
