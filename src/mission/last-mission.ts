/** The mission that ran last, kept so that the boat can run it again. */

import { asRecord, isNumber, readJson, writeJson } from "../base/store";
import { Auto } from "../boat/auto";
import { endMission } from "../boat/stop";
import { LastMission, type LastMissionRecord } from "./members";
import { isTooFar } from "./mission-store";
import { planScan } from "./plan";
import { readWaypoints } from "./stored-places";
import { sendAndStart } from "./upload";

const KEY = "qlm-lastmis";

export function setUpLastMission(): void {
  LastMission.save.perform(() => {
    const { wps, mission } = Auto;
    if (wps.length) writeJson(KEY, { wps, mission, t: Date.now() });
  });
  LastMission.get.perform(() => readJson(KEY, readMission, null));
  LastMission.run.perform(run);
}

async function run(): Promise<void> {
  const last = LastMission.get();
  if (!last || !Auto.connected || isTooFar(last.wps[0])) return;
  await sendAndStart(last.wps, () => {
    endMission();
    planScan(last.wps);
    Auto.mission = last.mission;
  });
}

function readMission(value: unknown): LastMissionRecord | null {
  const record = asRecord(value);
  const wps = readWaypoints(record?.wps);
  if (!record || !wps.length) return null;
  const mission = record.mission === "goto" || record.mission === "home" ? record.mission : "scan";
  return { wps, mission, t: isNumber(record.t) ? record.t : 0 };
}
