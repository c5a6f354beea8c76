/** The boat is home: that ends whatever it was doing. */

import { steadyNow } from "../base/clock";
import { metresBetween, type Place } from "../base/geo";
import { attempt } from "../base/guard";
import { fmtClockSeconds } from "../base/moments";
import { Auto } from "../boat/auto";
import { believedPlace, isPlaceSure } from "../boat/belief";
import { Course } from "../boat/course";
import type { Waypoint } from "../boat/frames";
import { boatToast, panelMessage } from "../boat/messages";
import { endFollowing, untilNextOrder } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";
import { lowBattery } from "./battery";

/** Metres from home: farther than the first the boat was away, nearer than the second it is back. */
const AWAY = 15;
const BACK = 4;
/** One that nobody has sent out lies there: wind and jumps of its receiver take it as far as this, and it drives back. */
const DRIFTS = 30;
/** At the target of a trip, in metres. */
const VISITED = 8;
/** Who only passes his home is gone after so many ms. */
const PASSING = 10_000;
/** A boat is at home only when its places have agreed on that for so many ms. */
const SURE = 2000;
const NOTICE = 5000;

/** Of a boat that has been at home for so many ms: it may only pass, or stand there by somebody's word. */
function hasComeByItself(ms: number): boolean {
  const { st, hold } = Auto;
  return ms > PASSING && (Boolean(st?.emerg) || (!hold && !st?.paused));
}

/** It has been away from this home since it was sent out on this route. */
let away = false;
let home: Place | null = null;
/** A simulated boat was away: that says nothing of the real one. */
let simulated = false;
let sent: readonly Waypoint[] | null = null;
/** The route of the trip whose target the boat has been at. */
let visited: readonly Waypoint[] | null = null;
/** Since when the boat has been at home, as long as nobody sends it anywhere. */
let back: { since: number; counts: () => boolean } | null = null;

/** Runs at every position of the boat. */
export function noticeArrival(): void {
  const { homePt, st } = Auto;
  const boat = believedPlace();
  // Carried ashore, or still to be put in.
  if (!boat || !homePt || !st?.water) return;
  // Another home was written where it lies: it hasn't come there.
  if ((home && metresBetween(home, homePt) > AWAY) || simulated !== Auto.simulated) away = false;
  home = homePt;
  simulated = Auto.simulated;
  const { way, trip } = Course;
  if (way && way.kind !== "home" && way.route !== sent) {
    sent = way.route;
    away = false;
  }
  if (trip && metresBetween(boat, trip.t) <= VISITED) visited = trip.route;
  const metres = metresBetween(boat, homePt);
  if (metres > (way ? AWAY : DRIFTS)) away = true;
  if (metres > BACK || !isPlaceSure(SURE)) {
    back = null;
    return;
  }
  if (!back?.counts()) back = { since: steadyNow(), counts: untilNextOrder() };
  const isSentElsewhere = way !== null && way.kind !== "home" && way.route !== visited;
  if (isSentElsewhere && !hasComeByItself(steadyNow() - back.since)) return;
  // Called home where it lies, it is there as well.
  if (!away && way?.kind !== "home") return;
  away = false;
  // Whoever watches over its way would send a boat that is home already.
  // Taken aside on its way home, it has come there all the same.
  const { way: last } = Course.doing;
  if (way || Auto.mission === "goto" || Course.doing.way?.kind === "home") endFollowing(Course.isHome());
  QLMBeep.home();
  attempt("vibration", () => navigator.vibrate?.([200, 100, 200, 100, 400]));
  const why = last?.kind === "home" && last.battery !== null ? ` · ${lowBattery(last.battery)}` : "";
  const text = `🏠 ${texts.mission.commands.home}${why}`;
  panelMessage(`${text} (${fmtClockSeconds(Date.now())})`);
  boatToast(text, NOTICE);
}
