/** Checks the editor's drawing, and sends it to the boat or stores it. */

import { QDlg } from "../app/dialogs";
import { tellUnlessStored } from "../app/not-stored";
import { requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { Ed, type EditorMode } from "../boat/drawing";
import { saveZones, Zones } from "../boat/no-go-zones";
import { texts } from "../texts";
import { batteryPlan, batteryWarning, warningsOf } from "./battery";
import { keepOwnRoute } from "./chosen-way-home";
import { endEditor, FEWEST_CORNERS, remark } from "./editor-bar";
import { setHome } from "./home";
import { confirmOrder } from "./orders";
import { sendToTarget } from "./trip";
import { hideTripDialog } from "./trip-dialog";
import { maySend, sendPlan } from "./upload";
import { zoneRefusal } from "./zones";

const NAME_LENGTH = 30;
/** The seventh decimal of a degree is a centimetre. */
const rounded = (degrees: number) => Math.round(degrees * 1e7) / 1e7;

export async function confirmEdit(): Promise<void> {
  if (Ed.mode) await confirmations[Ed.mode]();
}

const confirmations: Record<EditorMode, () => Promise<void>> = {
  area: scanArea,
  async poly() {
    if (Ed.pts && Ed.pts.length >= FEWEST_CORNERS) await scanArea();
    else remark(texts.mission.editor.fewCorners);
  },
  route: followRoute,
  zone: keepZone,
  back: keepWayBack,
  async goto() {
    if (!isConnected()) return;
    hideTripDialog();
    if (await sendToTarget()) endEditor(false);
  },
  async home() {
    const { home } = Ed;
    if (!home || !isConnected()) return;
    endEditor(false);
    void setHome(home, "rucne");
  },
};

function isConnected(): boolean {
  if (!Auto.connected) remark(texts.mission.editor.notConnected);
  return Auto.connected;
}

/** True when the way is free of zones. */
async function isFree(): Promise<boolean> {
  const crossed = zoneRefusal(Course.plan);
  if (crossed) await QDlg.alert(crossed);
  return !crossed;
}

async function scanArea(): Promise<void> {
  const words = texts.mission.editor;
  if (!(await isFree()) || !isConnected()) return;
  if (!Course.plan.length) {
    remark(words.noLanes);
    return;
  }
  const plan = batteryPlan(Course.plan);
  // The battery warning names the cost already.
  const cost =
    plan &&
    !batteryWarning(plan) &&
    words.cost(Math.max(1, Math.round(plan.pct)), Math.max(0, Math.round(plan.after)));
  await sendOff([words.scanAsk, cost].filter(Boolean).join("\n\n"), words.scan);
}

async function followRoute(): Promise<void> {
  const words = texts.mission.editor;
  if (!Ed.pts?.length) {
    remark(words.noPoints);
    return;
  }
  if (!(await isFree()) || !isConnected()) return;
  await sendOff(words.routeAsk(Ed.pts.length), words.go);
}

/**
 * Asks, and starts the planned scan. A stop closes the question and counts as "no". While the route can't be sent, the editor
 * stays open with it.
 */
async function sendOff(question: string, ok: string): Promise<void> {
  const { plan } = Course;
  if (!maySend(plan)) return;
  if (!(await confirmOrder(question, ok, warningsOf(batteryPlan(plan))))) return;
  if (plan !== Course.plan) {
    remark(texts.boat.notSent);
    return;
  }
  await sendPlan();
}

async function keepZone(): Promise<void> {
  const words = texts.mission.editor;
  if (!Ed.pts || Ed.pts.length < FEWEST_CORNERS) {
    remark(words.fewZoneCorners);
    return;
  }
  const usual = words.zoneName(Zones.list.length + 1);
  const answer = await QDlg.prompt(words.zoneAsk, usual);
  // The editor may have been closed while the question was open.
  if (answer === null || Ed.mode !== "zone" || !Ed.pts) return;
  const name = String(answer).trim().slice(0, NAME_LENGTH) || usual;
  const pts = Ed.pts.map(({ lat, lon }) => [rounded(lat), rounded(lon)] as const);
  Zones.list.push({ id: Date.now(), name, pts });
  finish(saveZones(), words.zoneSaved);
}

async function keepWayBack(): Promise<void> {
  const words = texts.mission.editor;
  if (!Ed.pts?.length || !Auto.homePt) {
    remark(words.noWayBack);
    return;
  }
  const pts = Ed.pts.map(({ lat, lon }) => ({ lat: rounded(lat), lon: rounded(lon) }));
  finish(keepOwnRoute(Auto.homePt, pts), words.backSaved);
}

function finish(stored: boolean, saved: string): void {
  endEditor(false);
  if (stored) remark(saved);
  else tellUnlessStored(false);
  requestBoatMap();
}
