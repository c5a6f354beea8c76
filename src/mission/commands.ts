/** The start of a scan, by the panel's button. */

import { query } from "../base/dom";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { panelMessage } from "../boat/messages";
import { texts } from "../texts";
import { batteryPlan, batteryWarning, weakBattery } from "./battery";
import { confirmOrder } from "./orders";
import { maySend, sendPlan } from "./upload";

export function setUpCommands(): void {
  query("#autoStart")?.addEventListener("click", () => void start());
}

/** The whole plan, also for a boat that has it and could go on with it. */
async function start(): Promise<void> {
  const words = texts.mission.commands;
  const { plan } = Course;
  if (!Auto.connected) panelMessage(texts.boat.connectFirst);
  else if (!plan.length) panelMessage(words.planFirst);
  else if (!maySend(plan)) return;
  else if (!(await confirmOrder(Auto.routeSent ? startQuestion() : words.sendAsk, words.start))) return;
  else if (plan === Course.plan) await sendPlan();
  else panelMessage(texts.boat.notSent);
}

function startQuestion(): string {
  const words = texts.mission.commands;
  const level = weakBattery();
  const weak = level === null ? "" : `\n\n${words.weakBattery(level)}`;
  const dry = Auto.st?.water === false ? `\n\n${words.notInWater}` : "";
  return words.startAsk + batteryWarning(batteryPlan(Course.plan)) + weak + dry;
}
