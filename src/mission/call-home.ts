/** Calls the boat home: straight when the angler does it himself, by the way home that he has chosen when the app does it. */

import { QDlg } from "../app/dialogs";
import { after } from "../base/beat";
import { type LatLon, metresBetween } from "../base/geo";
import { wayText } from "../base/units";
import { Auto } from "../boat/auto";
import { believedPosition } from "../boat/belief";
import { Course, restOf, wayHomeBy } from "../boat/course";
import { isDrivenByApp, makesStraightFor } from "../boat/driver";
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
/** So many ms after the order the boat must have set off: it is more than so many metres from where it got the order. */
const RETURN_CHECK = 10_000;
const SET_OFF = 4;

interface PlannedReturn {
  way: WayBack;
  route: readonly Waypoint[];
  /** The zone that lies in its way; else empty. */
  crossed: string;
  /** Why it isn't the way that the angler would expect; else empty. */
  remark: string;
}

function straightReturn(remark = ""): PlannedReturn {
  const route = straightHome();
  return { way: "classic", route, crossed: zoneRefusal(route), remark };
}

/** The way home that the angler has chosen, from where the boat is now. Without one the boat comes straight home. */
export function planReturn(): PlannedReturn {
  const { homePt } = Auto;
  const way = chosenWayBack();
  if (way === "classic" || !homePt) return straightReturn();
  const route = buildWayBack(way, homePt);
  if (!route) return straightReturn(texts.mission.commands.noWay[way]);
  const crossed = zoneRefusal(route);
  // Without a home of this shore no route can be uploaded.
  return crossed || isHomeReady() ? { way, route, crossed, remark: "" } : straightReturn();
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
 * The angler calls the boat. The question tells him what speaks against it; `confirmed` skips it when nothing does. Null when the
 * boat isn't to go.
 */
export async function askReturn(confirmed: boolean): Promise<PlannedReturn | null> {
  const { homeAsk, send, noHome } = texts.mission;
  const planned = planCall(noHome);
  if (!planned) return null;
  const doubts = planned.remark ? [planned.remark] : doubtsOfReturn();
  if (confirmed && !doubts.length) return planned;
  // Plan again: while the question was open, the link may have changed, or a zone have been drawn.
  return (await confirmOrder(homeAsk, send, doubts)) ? planCall(texts.boat.notSent) : null;
}

/**
 * Straight home, or the way that the angler has chosen if only that keeps clear of the zones. Null when the boat has no home, or
 * a zone lies in both ways: the angler is told.
 */
function planCall(noHome: string): PlannedReturn | null {
  if (!Auto.hasHome) {
    panelMessage(noHome);
    return null;
  }
  const { instead, byController } = texts.mission.commands;
  const straight = straightReturn();
  // A boat inside a zone may take any way out.
  if (!straight.crossed || zoneOfBoat()) return straight;
  const chosen = planReturn();
  if (chosen.way !== "classic" && !chosen.crossed) {
    return { ...chosen, remark: `${straight.crossed} ${instead[chosen.way]}` };
  }
  const refusal = `${straight.crossed} ${byController}`;
  panelMessage(refusal);
  void QDlg.alert(refusal);
  return null;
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
  const next = Course.way ? restOf(Course.way)[0] : undefined;
  if (!sendHome(battery)) {
    // The boat may be driving, and the app no longer follows its old way.
    standStill(texts.boat.notSent);
    return;
  }
  say(reasonOf(battery) + [remark, words.returning].filter(Boolean).join(" "), NOTICE);
  watchReturn(repeats, next);
}

/** NaN while the boat's position or its home is unknown. */
const metresHome = () => (Auto.boat && Auto.homePt ? metresBetween(Auto.boat, Auto.homePt) : Number.NaN);

/**
 * Checks that the boat sets off for home. If it hasn't moved, or drives on to the `next` point of its old way, the order is
 * repeated once (`repeats`), or the angler is told: he may be holding the boat there by the remote control. A boat that drives
 * elsewhere is steered by him.
 */
export function watchReturn(repeats: boolean, next?: LatLon): void {
  const counts = untilNextOrder();
  const start = believedPosition();
  after(RETURN_CHECK, () => {
    const { way } = Course;
    const { homePt } = Auto;
    const boat = believedPosition();
    if (!counts() || !Auto.connected || way?.kind !== "home" || !isDrivenByApp()) return;
    const left = metresHome();
    if (!(left > AT_HOME) || !homePt || !start || !boat) return;
    const drivesOn = next && makesStraightFor(next) && !makesStraightFor(homePt);
    if (metresBetween(start, boat) > SET_OFF && !drivesOn) return;
    const words = texts.mission.commands;
    if (!repeats) say(words.notComing(wayText(left)), NOTICE);
    else if (sendHome(way.battery)) {
      say(words.homeAgain, NOTICE);
      watchReturn(false, next);
    }
  });
}
