/** The orders of a mission: its start, its end, and the way home afterwards. */

import { query } from "../base/dom";
import { metresBetween } from "../base/geo";
import { Auto } from "../boat/auto";
import { BoatCmd } from "../boat/frames";
import { Sim } from "../boat/simulator/sim";
import {
  confirmOrder,
  letGo,
  newOrder,
  say,
  sendHome,
  standStill,
  startAutopilot,
  untilNextOrder,
} from "../boat/stop";
import { Live } from "../live/live";
import { whatScanLacks } from "../live/operations";
import { panelMessage } from "../panel/operations";
import { texts } from "../texts";
import { weakBattery } from "./battery";
import { Back, Go, Home, LastMission, MissionStore, QLMBat, Zones } from "./members";
import { followFromStart } from "./progress";
import { maySend, sendPlan } from "./upload";

const NOTICE = 7000;
const FINISHED = 8000;
/** After this time the boat must be nearer to its home by so many metres, or as good as there. */
const RETURN_CHECK = 10_000;
const NEARER = 4;
const AT_HOME = 8;

export function setUpCommands(): void {
  Auto.start.perform(start);
  Auto.scanDone.perform(scanDone);
  Auto.homeAfterStop.perform(homeAfterStop);
  query("#autoStart")?.addEventListener("click", () => void pressStart());
}

/** After a finished scan, a trip or a way home the boat has another route than the planned one, or none. */
async function pressStart(): Promise<void> {
  const words = texts.mission.commands;
  const { wps, mission, routeSent } = Auto;
  const isSent = mission === "scan" && routeSent;
  if (isSent || !wps.length) await Auto.start();
  else if (!maySend(wps) || !(await confirmOrder(words.sendAsk, words.start))) return;
  else if (wps === Auto.wps) await sendPlan();
  else panelMessage(texts.boat.notSent);
}

function mayStart(): boolean {
  const words = texts.mission.commands;
  if (!Auto.connected) panelMessage(texts.boat.connectFirst);
  else if (!Auto.wps.length) panelMessage(words.planFirst);
  else if (!Auto.routeSent) panelMessage(words.sendFirst);
  else if (!Home.ready()) Home.need();
  else return true;
  return false;
}

async function start(confirmed = false): Promise<void> {
  const words = texts.mission.commands;
  if (!mayStart()) return;
  // Much may have changed until the answer.
  if (!confirmed && !((await confirmOrder(startQuestion(), words.start)) && mayStart())) return;
  newOrder();
  if (!startAutopilot(words.started)) {
    panelMessage(texts.boat.notSent);
    return;
  }
  // Its trip, if it was on one, is over.
  Go.finish();
  LastMission.save();
  Auto.scanning = Auto.mission === "scan";
  if (!Auto._wpOff) Auto.wpIdx = -1;
  followFromStart();
  if (!Auto.scanning) return;
  MissionStore.save();
  MissionStore.offer();
  recordScan();
}

function startQuestion(): string {
  const words = texts.mission.commands;
  const { mission, wps, st } = Auto;
  const battery = mission === "scan" ? QLMBat.warn(QLMBat.plan(wps)) : "";
  const level = weakBattery();
  const weak = level === null ? "" : `\n\n${words.weakBattery(level)}`;
  const dry = st && !st.water ? `\n\n${words.notInWater}` : "";
  return words.startAsk + battery + weak + dry;
}

/** Measures along the way, when there is something that measures. */
export function recordScan(): void {
  if (window.AndroidLive || Sim.on) void Live.record();
}

/** The boat's order goes first, the saving runs beside it. */
async function scanDone(goHome = false): Promise<void> {
  if (!Auto.scanning) return;
  const words = texts.mission.commands;
  if (goHome) {
    homeAfterStop();
    if (Auto.scanning) await Auto.scanEnd(texts.boat.scanStopped, true, false);
    return;
  }
  Auto.halt(async () => {
    const counts = untilNextOrder();
    const saved = await saving;
    const lacks = whatScanLacks();
    const isWhole = saved && !lacks;
    if (counts()) say(isWhole ? words.finished : `${texts.boat.stopped} ${lacks}`.trim(), FINISHED);
  });
  const saving = Auto.scanEnd(words.saved, true, true);
  Object.assign(Auto, { mission: null, begun: null });
  await saving;
}

function homeAfterStop(): void {
  if (!Auto.connected) return;
  const words = texts.mission.commands;
  const { homePt: home, boat } = Auto;
  if (!Auto.hasHome) {
    standStill(words.noHome);
    return;
  }
  /** Why it doesn't come the chosen way. */
  let remark = "";
  const tell = (text: string) => {
    remark = `${text} `;
    say(text, NOTICE);
  };
  if (home && Back.run(home, tell)) return;
  const crossed = home && boat ? Zones.routeBad([{ ...home, action: BoatCmd.HOME }]) : "";
  if (crossed) standStill(`${crossed} ${words.blocked}`);
  else letGo(() => comeHome(remark));
}

function comeHome(remark: string): void {
  if (!sendHome()) {
    // It may have been let go for this, or have scanned: nobody would follow it.
    standStill(texts.boat.notSent);
    return;
  }
  say(`${remark}${texts.mission.commands.returning}`, NOTICE);
  if (Auto.homePt) watchReturn(metresHome(), false);
}

/** NaN while one of the two is unknown. */
const metresHome = () => (Auto.boat && Auto.homePt ? metresBetween(Auto.boat, Auto.homePt) : Number.NaN);

/** A boat that doesn't come is told once more; then the angler hears of it. */
function watchReturn(from: number, again: boolean): void {
  const counts = untilNextOrder();
  setTimeout(() => {
    if (!counts() || !Auto.connected || Auto.mission !== "home") return;
    const left = metresHome();
    if (!(left > AT_HOME) || left < from - NEARER) return;
    const words = texts.mission.commands;
    if (again) say(words.notComing(Math.round(left)), NOTICE);
    else if (sendHome()) {
      say(words.homeAgain, NOTICE);
      watchReturn(from, true);
    }
  }, RETURN_CHECK);
}
