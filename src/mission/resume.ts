/** Finishes a scan that was broken off, and runs the last mission again. */

import { query } from "../base/dom";
import { Auto } from "../boat/auto";
import { scanOf, wayHomeBy } from "../boat/course";
import { recordingBegun } from "../live/news";
import { texts } from "../texts";
import { batteryPlan, warningsOf } from "./battery";
import { holdAtEnd } from "./lanes";
import { firstLeft, forgetScan, keepScan, lastMission, offerRest, unfinishedScan } from "./mission-store";
import { confirmOrder, isTooFar } from "./orders";
import { clearBoatPlan, planScan } from "./plan";
import { tripBy } from "./trip-route";
import { sendAndStart, sendScan } from "./upload";

export function setUpResume(): void {
  recordingBegun.also(keepScan);
  query("#autoResume")?.addEventListener("click", () => void resumeMission());
}

export async function resumeMission(confirmed = false): Promise<void> {
  const record = unfinishedScan();
  if (!record || !Auto.connected) return;
  const from = firstLeft(record);
  const route = holdAtEnd(record.wps);
  const left = route.length - from;
  if (!left) {
    forgetScan();
    offerRest();
    return;
  }
  if (isTooFar(route[from])) return;
  const words = texts.mission.commands;
  const warnings = warningsOf(batteryPlan(route.slice(from)));
  if (!confirmed && !(await confirmOrder(words.finishAsk(from + 1, left), words.finish, warnings))) return;
  await sendScan(scanOf(route, from), () => planScan(route));
  offerRest();
}

export async function repeatLastMission(): Promise<void> {
  const last = lastMission();
  if (!last || !Auto.connected || isTooFar(last.wps[0])) return;
  const { wps, mission } = last;
  if (mission === "scan") {
    await sendScan(scanOf(wps), () => planScan(wps));
    return;
  }
  const [{ lat, lon }] = wps;
  const way = mission === "home" ? wayHomeBy(wps) : tripBy({ lat, lon, note: "" }, wps);
  await sendAndStart(way, { underWay: texts.mission.commands.started, begin: clearBoatPlan });
}
