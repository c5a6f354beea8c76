/** Notices that the boat is home, which ends its mission. */

import { type LatLon, metresBetween } from "../base/geo";
import { attempt } from "../base/guard";
import { fmtClockSeconds } from "../base/moments";
import { Auto } from "../boat/auto";
import { believedPosition } from "../boat/belief";
import { Course, isAway } from "../boat/course";
import { standsOnItsWay } from "../boat/driver";
import type { Waypoint } from "../boat/frames";
import { boatToast, panelMessage } from "../boat/messages";
import { hasStood, isKept } from "../boat/standing";
import { endFollowing } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { texts } from "../texts";
import { lowBattery } from "./battery";

/** The boat is home within `THERE` metres of its home, and away beyond `AWAY`. */
const THERE = 4;
const AWAY = 15;
/** A boat without a mission counts as away only beyond this, in metres: the wind may move it. */
const DRIFTS = 30;
const NOTICE = 5000;

/** The home from which the boat was away, and on which route; null once it is back. */
let left: { home: LatLon; route?: readonly Waypoint[] } | null = null;

/** Runs after every status. A boat that was called home has arrived at once, any other one when it stays. */
export function noticeArrival(): void {
  const { homePt, st } = Auto;
  const boat = believedPosition();
  // Out of the water the boat is being carried.
  if (!boat || !homePt || !st?.water) return;
  const { way, trip } = Course;
  const route = Course.doing.way?.route;
  const metres = metresBetween(boat, homePt);
  if (metres > (way ? AWAY : DRIFTS)) left = { home: homePt, route };
  // A trip is also over when the boat stands nearby: the angler may have steered it back to his feet.
  if (metres > (trip && standsOnItsWay() ? AWAY : THERE)) return;
  // It isn't a return when a new home was set where the boat lies, or when the boat is just being sent out again.
  const isBack = left !== null && left.route === route && metresBetween(left.home, homePt) <= THERE;
  const stays = hasStood() && !(way && isKept());
  if (way?.kind !== "home" && !(isBack && stays)) return;
  left = null;
  tellArrival();
}

function tellArrival(): void {
  const { way } = Course.doing;
  // End the mission first, or the battery guard calls home a boat that is home.
  if (isAway() || way?.kind === "home") endFollowing(Course.isHome());
  QLMBeep.home();
  attempt("vibration", () => navigator.vibrate?.([200, 100, 200, 100, 400]));
  const why = way?.kind === "home" && way.battery !== null ? ` · ${lowBattery(way.battery)}` : "";
  const text = `🏠 ${texts.mission.commands.home}${why}`;
  panelMessage(`${text} (${fmtClockSeconds(Date.now())})`);
  boatToast(text, NOTICE);
}
