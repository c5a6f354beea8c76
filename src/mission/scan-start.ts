/** Starts the planned scan, by the panel's button. */

import { query } from "../base/dom";
import { Auto } from "../boat/auto";
import { Course, isPlanBegun } from "../boat/course";
import { Ed } from "../boat/drawing";
import { panelMessage } from "../boat/messages";
import { texts } from "../texts";
import { batteryPlan, warningsOf } from "./battery";
import { confirmEdit } from "./editor-confirm";
import { confirmOrder } from "./orders";
import { maySend, sendPlan } from "./upload";

export function setUpScanStart(): void {
  query("#autoStart")?.addEventListener("click", () => void startScan());
}

/** Always sends the whole plan, even if the boat could go on with it. `confirmed` skips the question. */
export async function startScan(confirmed = false): Promise<void> {
  const words = texts.mission.commands;
  const { plan } = Course;
  // An angler who places a target means that, also when there is a plan.
  if (Ed.mode === "goto") await confirmEdit();
  else if (!Auto.connected) panelMessage(texts.boat.connectFirst);
  else if (!plan.length) panelMessage(words.planFirst);
  else if (!maySend(plan)) return;
  else if (!confirmed && !(await askToStart())) return;
  else if (plan === Course.plan) await sendPlan();
  else panelMessage(texts.boat.notSent);
}

const askToStart = () => {
  const { sendAsk, startAsk, start } = texts.mission.commands;
  return confirmOrder(isPlanBegun() ? startAsk : sendAsk, start, warningsOf(batteryPlan(Course.plan)));
};
