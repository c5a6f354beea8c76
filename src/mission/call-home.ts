/** Calls the boat home: straight when the angler does it himself, by the way home that he has chosen when the app does it. */

import { QDlg } from "../app/dialogs";
import { after } from "../base/beat";
import { metresBetween } from "../base/geo";
import { wayText } from "../base/units";
import { Auto } from "../boat/auto";
import { Course, wayHomeBy } from "../boat/course";
import { isDrivenByApp } from "../boat/driver";
import type { Waypoint } from "../boat/frames";
import { AT_HOME } from "../boat/measures";
import { panelMessage } from "../boat/messages";
import { isKept } from "../boat/standing";
import { say, untilNextOrder } from "../boat/stop";
import { texts } from "../texts";
import { lowBattery } from "./battery";
import { buildWayBack, chosenWayBack, type WayBack } from "./chosen-way-home";
import { isHomeReady } from "./home";
import { confirmOrder, letGo, sendHome, standStill, straightHome } from "./orders";
import { clearBoatPlan } from "./plan";
import { sendAndStart } from "./upload";
import { zoneAt, zoneRefusal } from "./zones";

const NOTICE = 7000;
/** So many ms after the order the boat must have moved by so many metres. */
const RETURN_CHECK = 10_000;
const MOVED = 4;

interface PlannedReturn {
  way: WayBack;
  route: readonly Waypoint[];
  /** The zone that lies in its way; else empty. */
  crossed: string;
  /** Why it isn't the way that the angler has chosen; else empty. */
  remark: string;
}

/** The way home from where the boat is now. */
export function planReturn(): PlannedReturn {
  const { homePt } = Auto;
  const way = chosenWayBack();
  const isStraight = way === "classic" || !homePt;
  const chosen = isStraight ? null : buildWayBack(way, homePt);
  const crossed = chosen ? zoneRefusal(chosen) : "";
  // Without a home of this shore no route can be uploaded: the boat comes straight home then.
  if (chosen && (crossed || isHomeReady())) return { way, route: chosen, crossed, remark: "" };
  const route = straightHome();
  const remark = isStraight || chosen ? "" : `${texts.mission.commands.noWay[way]} `;
  return { way: "classic", route, crossed: zoneRefusal(route), remark };
}

/** Calls the boat home without asking. `battery`: its level, if that is the reason; the message keeps it for later. */
export function callBoatHome(battery: number | null = null): void {
  if (!Auto.connected) return;
  const words = texts.mission.commands;
  const why = reasonOf(battery);
  if (!Auto.hasHome) {
    standStill(why + words.noHome);
    return;
  }
  const planned = planReturn();
  const { way, crossed } = planned;
  if (crossed) standStill(`${why}${crossed} ${way === "classic" ? words.blocked : words.wayBlocked}`);
  else {
    const repeats = isKept() || isDrivenByApp();
    letGo(() => comeHome(planned, repeats, battery));
  }
}

const reasonOf = (battery: number | null) => (battery === null ? "" : `🔋 ${lowBattery(battery)}. `);

/**
 * The angler calls the boat: it comes straight home, unless a zone lies there. The question tells him what speaks against it;
 * `confirmed` skips it when nothing does. Null when the boat isn't to go.
 */
export async function askReturn(confirmed: boolean): Promise<PlannedReturn | null> {
  const { homeAsk, send } = texts.mission;
  if (!mayReturn(texts.mission.noHome)) return null;
  const around = wayAround();
  const doubts = doubtsOfReturn();
  const warnings = around ? [around.why] : doubts;
  if (!confirmed || around || doubts.length) {
    if (!(await confirmOrder(homeAsk, send, warnings))) return null;
  }
  // Check again: while the question was open, the link may have changed, or a zone have been drawn.
  if (!mayReturn(texts.boat.notSent)) return null;
  return wayAround()?.planned ?? { way: "classic", route: straightHome(), crossed: "", remark: "" };
}

/** False when the boat has no home, or a zone lies in every way there. */
function mayReturn(noHome: string): boolean {
  if (!Auto.hasHome) {
    panelMessage(noHome);
    return false;
  }
  const crossed = crossedStraight();
  if (!crossed || wayAround()) return true;
  const refusal = `${crossed} ${texts.mission.commands.byController}`;
  panelMessage(refusal);
  void QDlg.alert(refusal);
  return false;
}

/** The refusal when a zone lies on the straight way home. A boat inside a zone may take any way out. */
const crossedStraight = () => (zoneOfBoat() ? "" : zoneRefusal(straightHome()));

/** The angler's chosen way home, if a zone blocks the straight one but not this. */
function wayAround(): { planned: PlannedReturn; why: string } | null {
  const crossed = crossedStraight();
  const planned = crossed ? planReturn() : null;
  if (!planned || planned.crossed || planned.way === "classic") return null;
  return { planned, why: `${crossed} ${texts.mission.commands.instead[planned.way]}` };
}

const zoneOfBoat = () => Auto.boat && zoneAt(Auto.boat);

function doubtsOfReturn(): string[] {
  const zone = zoneOfBoat();
  const { inside } = texts.mission.zones;
  const { homeForeign, homeUnknown } = texts.mission;
  const metres = metresHome();
  const home = Number.isNaN(metres) ? homeUnknown : homeForeign(wayText(metres));
  return [...(zone ? [`⛔ ${inside(zone.name)}.`] : []), ...(isHomeReady() ? [] : [`⚠️ ${home}`])];
}

export function comeHome(
  { way, route, remark }: PlannedReturn,
  repeats = false,
  battery: number | null = null,
): void {
  const words = texts.mission.commands;
  if (way !== "classic") {
    const underWay = `${reasonOf(battery)}🏠 ${words.comesBack[way]} ${words.stopStops}`;
    void sendAndStart(wayHomeBy(route, 0, battery), {
      underWay,
      begin: clearBoatPlan,
      stranded: words.notReturned,
    });
    return;
  }
  if (!sendHome(battery)) {
    // The boat may be driving, and the app no longer follows its old way.
    standStill(texts.boat.notSent);
    return;
  }
  say(`${reasonOf(battery)}${remark}${words.returning}`, NOTICE);
  watchReturn(repeats);
}

/** NaN while the boat's position or its home is unknown. */
const metresHome = () => (Auto.boat && Auto.homePt ? metresBetween(Auto.boat, Auto.homePt) : Number.NaN);

/**
 * Checks that the boat sets off for home. If it hasn't moved, the order is repeated once (`repeats`), or the angler is told: he
 * may be holding the boat there by the remote control. A boat that drives elsewhere is steered by him.
 */
export function watchReturn(repeats: boolean): void {
  const counts = untilNextOrder();
  const start = Auto.boat;
  after(RETURN_CHECK, () => {
    const { boat, connected } = Auto;
    const { way } = Course;
    if (!counts() || !connected || way?.kind !== "home" || !isDrivenByApp()) return;
    const left = metresHome();
    const hasStayed = start !== null && boat !== null && metresBetween(start, boat) < MOVED;
    if (!(left > AT_HOME) || !hasStayed) return;
    const words = texts.mission.commands;
    if (!repeats) say(words.notComing(wayText(left)), NOTICE);
    else if (sendHome(way.battery)) {
      say(words.homeAgain, NOTICE);
      watchReturn(false);
    }
  });
}
