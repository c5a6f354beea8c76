/** The boat is called home: straight, in an arc or by the angler's own route, as he has chosen it. */

import { QDlg } from "../app/dialogs";
import { metresBetween } from "../base/geo";
import { wayText } from "../base/units";
import { Auto } from "../boat/auto";
import { Course, wayHomeBy } from "../boat/course";
import type { Waypoint } from "../boat/frames";
import { panelMessage } from "../boat/messages";
import { say, untilNextOrder } from "../boat/stop";
import { texts } from "../texts";
import { buildWayBack, chosenWayBack, type WayBack } from "./back";
import { isHomeReady } from "./home";
import { confirmOrder, letGo, sendHome, standStill, straightHome } from "./orders";
import { clearBoatPlan } from "./plan";
import { sendAndStart } from "./upload";
import { zoneAt, zoneRefusal } from "./zones";

const NOTICE = 7000;
/** After this time the boat must be nearer to its home by so many metres, or as good as there. */
const RETURN_CHECK = 10_000;
const NEARER = 4;
const AT_HOME = 8;

interface PlannedReturn {
  way: WayBack;
  route: readonly Waypoint[];
  /** The zone that lies in its way; else empty. */
  crossed: string;
  /** Why it isn't the chosen way; else empty. */
  remark: string;
}

/** The way home from where the boat is now. */
function planReturn(): PlannedReturn {
  const { homePt } = Auto;
  const way = chosenWayBack();
  const isStraight = way === "classic" || !homePt;
  const chosen = isStraight ? null : buildWayBack(way, homePt);
  const crossed = chosen ? zoneRefusal(chosen) : "";
  // The angler may have walked away from his home: the boat mustn't stay out there for that.
  if (chosen && (crossed || isHomeReady())) return { way, route: chosen, crossed, remark: "" };
  const route = straightHome();
  const remark = isStraight || chosen ? "" : `${texts.mission.commands.noWay[way]} `;
  return { way: "classic", route, crossed: zoneRefusal(route), remark };
}

/** Without asking: the battery calls it, for example. */
export function callBoatHome(): void {
  if (!Auto.connected) return;
  const words = texts.mission.commands;
  if (!Auto.hasHome) {
    standStill(words.noHome);
    return;
  }
  const planned = planReturn();
  const { way, crossed } = planned;
  if (crossed) standStill(`${crossed} ${way === "classic" ? words.blocked : words.wayBlocked}`);
  else letGo(() => comeHome(planned));
}

/**
 * Called by the angler himself; `confirmed` when he was asked already. Where he may insist, the question says what is wrong.
 * Null when the boat isn't to go.
 */
export async function askReturn(confirmed: boolean): Promise<PlannedReturn | null> {
  const { homeAsk, send } = texts.boat;
  if (!mayReturn(texts.boat.noHome)) return null;
  const doubts = doubtsOfReturn();
  if ((!confirmed || doubts.length) && !(await confirmOrder([homeAsk, ...doubts].join("\n\n"), send)))
    return null;
  // The link may be a new one whose boat hasn't told of a home.
  return mayReturn(texts.boat.notSent);
}

/** Null when it has no home, or a zone lies in its way. */
function mayReturn(noHome: string): PlannedReturn | null {
  if (!Auto.hasHome) {
    panelMessage(noHome);
    return null;
  }
  const planned = planReturn();
  if (!planned.crossed) return planned;
  // Out of a zone every way is right.
  if (zoneOfBoat()) return { ...planned, way: "classic" };
  panelMessage(planned.crossed);
  void QDlg.alert(planned.crossed);
  return null;
}

const zoneOfBoat = () => Auto.boat && zoneAt(Auto.boat);

function doubtsOfReturn(): string[] {
  const zone = zoneOfBoat();
  const { inside } = texts.mission.zones;
  const { homeForeign, homeUnknown } = texts.boat;
  const metres = metresHome();
  const home = Number.isNaN(metres) ? homeUnknown : homeForeign(wayText(metres));
  return [...(zone ? [`⛔ ${inside(zone.name)}.`] : []), ...(isHomeReady() ? [] : [`⚠️ ${home}`])];
}

export function comeHome({ way, route, remark }: PlannedReturn): void {
  const words = texts.mission.commands;
  if (way !== "classic") {
    const underWay = `🏠 ${words.comesBack[way]} ${words.stopStops}`;
    void sendAndStart(wayHomeBy(route), { underWay, begin: clearBoatPlan, stranded: words.notReturned });
    return;
  }
  if (!sendHome()) {
    // It may have been let go for this, or have scanned: nobody would follow it.
    standStill(texts.boat.notSent);
    return;
  }
  say(`${remark}${words.returning}`, NOTICE);
  watchReturn();
}

/** NaN while one of the two is unknown. */
const metresHome = () => (Auto.boat && Auto.homePt ? metresBetween(Auto.boat, Auto.homePt) : Number.NaN);

/** A boat that doesn't come is told once more; then the angler hears of it. */
export function watchReturn(from = metresHome(), again = false): void {
  const counts = untilNextOrder();
  setTimeout(() => {
    if (!counts() || !Auto.connected || Course.way?.kind !== "home") return;
    const left = metresHome();
    if (!(left > AT_HOME) || left < from - NEARER) return;
    const words = texts.mission.commands;
    if (again) say(words.notComing(wayText(left)), NOTICE);
    else if (sendHome()) {
      say(words.homeAgain, NOTICE);
      watchReturn(from, true);
    }
  }, RETURN_CHECK);
}
