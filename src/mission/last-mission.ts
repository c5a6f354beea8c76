/** The mission that ran last, kept so that the boat can run it again. */

import { asRecord, isNumber, readJson, writeJson } from "../base/store";
import { Auto } from "../boat/auto";
import { Course, scanOf, wayHomeBy } from "../boat/course";
import { texts } from "../texts";
import { LastMission, type LastMissionRecord } from "./members";
import { isTooFar } from "./mission-store";
import { clearBoatPlan } from "./operations";
import { planScan } from "./plan";
import { readWaypoints } from "./stored-places";
import { tripBy } from "./trip-route";
import { sendAndStart, sendScan } from "./upload";

const KEY = "qlm-lastmis";

export function setUpLastMission(): void {
  LastMission.save.perform(() => {
    const { way } = Course;
    if (way) writeJson(KEY, { wps: way.route, mission: way.kind, t: Date.now() });
  });
  LastMission.get.perform(() => readJson(KEY, readMission, null));
  LastMission.run.perform(run);
}

async function run(): Promise<void> {
  const last = LastMission.get();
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

function readMission(value: unknown): LastMissionRecord | null {
  const record = asRecord(value);
  const wps = readWaypoints(record?.wps);
  if (!record || !wps.length) return null;
  const mission = record.mission === "goto" || record.mission === "home" ? record.mission : "scan";
  return { wps, mission, t: isNumber(record.t) ? record.t : 0 };
}
