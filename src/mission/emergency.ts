/** The boat's own emergency return: it tells the reason, and leaves its lanes. Nobody has called it, and nobody has to. */

import type { Place } from "../base/geo";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import type { Waypoint } from "../boat/frames";
import { endFollowing, say } from "../boat/stop";
import { texts } from "../texts";
import { leaveScan } from "./mission-store";
import { straightHome } from "./orders";

/** The reason of a boat that can't come. */
const STUCK = 2;
/** The boat is never so many metres beside its lanes, once it has reached them. */
const BESIDE = 15;
const NOTICE = 10_000;

/** Runs at every position of the boat. */
export function noticeEmergencyReturn(): void {
  const { boat, st } = Auto;
  const { scan } = Course;
  if (!boat || !scan || scan.reached < scan.offset || !st?.emerg || st.emerg === STUCK) return;
  if (metresBeside(scan.route.slice(scan.reached), boat) <= BESIDE) return;
  endFollowing(Course.comesHome(straightHome()));
  leaveScan();
  say(`⚠️ ${texts.mission.guard.comesByItself(texts.panel.facts.causes[st.emerg - 1])}`, NOTICE);
}

/** From the nearest leg. */
function metresBeside(route: readonly Waypoint[], boat: Place): number {
  const [boatX, boatY] = AM.xy(boat.lat, boat.lon);
  const points = route.map(({ lat, lon }) => AM.xy(lat, lon));
  const distances = points.map(([x, y], i) => {
    const [toX, toY] = points[i + 1] ?? [x, y];
    const [dx, dy] = [toX - x, toY - y];
    const along = ((boatX - x) * dx + (boatY - y) * dy) / (dx * dx + dy * dy || 1);
    const share = Math.min(1, Math.max(0, along));
    return Math.hypot(boatX - x - share * dx, boatY - y - share * dy);
  });
  return Math.min(...distances);
}
