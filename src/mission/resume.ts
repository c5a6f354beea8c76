/** Finishes a scan that was broken off, and runs the last mission again. */

import { query } from "../base/dom";
import { kmBetween, type Place } from "../base/geo";
import { Auto } from "../boat/auto";
import { scanOf, wayHomeBy } from "../boat/course";
import { panelMessage } from "../boat/messages";
import { texts } from "../texts";
import { holdAtEnd } from "./lanes";
import { firstLeft, forgetScan, lastMission, offerRest, unfinishedScan } from "./mission-store";
import { confirmOrder } from "./orders";
import { clearBoatPlan, planScan } from "./plan";
import { tripBy } from "./trip-route";
import { sendAndStart, sendScan } from "./upload";

/** The boat isn't sent farther than this to the beginning of an old route, in km. */
const FARTHEST = 2;

export function setUpResume(): void {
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
  if (!confirmed && !(await confirmOrder(words.finishAsk(from + 1, left), words.finish))) return;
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

/** An old route may belong to another lake. */
function isTooFar(first: Place): boolean {
  const far = Auto.boat !== null && kmBetween(Auto.boat, first) > FARTHEST;
  if (far) panelMessage(texts.mission.commands.tooFar);
  return far;
}
