/** The line that tells how far the scan has come. */

import "./progress.css";
import { steadyNow } from "../base/clock";
import { query, setText } from "../base/dom";
import type { Place } from "../base/geo";
import { figure } from "../base/units";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { standsOnItsWay } from "../boat/driver";
import type { Waypoint } from "../boat/frames";
import { isAnswering } from "../boat/link-quality";
import { isKept } from "../boat/standing";
import { texts } from "../texts";
import { lengthOf } from "./estimate";
import { showEstimate } from "./plan";

const ESTIMATE_EVERY = 10_000;
/** Without a measured speed that is faster than the first, the second counts; in m/s. */
const SLOWEST = 0.3;
const USUAL_SPEED = 1;

interface MissionProgress {
  percent: number;
  /** Number of the last waypoint reached, and of all. */
  point: number;
  points: number;
  minutes: number;
}

/** Null before the first waypoint. */
export function progress(): MissionProgress | null {
  const { lastPlace: boat, vel } = Auto;
  const { route, reached } = Course.scan ?? { route: [], reached: -1 };
  if (reached < 0) return null;
  const total = lengthOf(route, AM) || 1;
  let done = lengthOf(route.slice(0, reached + 1), AM);
  if (boat && reached < route.length - 1) done += metresAlong(route[reached], route[reached + 1], boat);
  return {
    percent: (done / total) * 100,
    point: reached + 1,
    points: route.length,
    minutes: (total - done) / (vel > SLOWEST ? vel : USUAL_SPEED) / 60,
  };
}

/** How much of a leg lies behind the boat. */
function metresAlong(from: Waypoint, to: Waypoint, boat: Place): number {
  const [x, y] = AM.xy(from.lat, from.lon);
  const [toX, toY] = AM.xy(to.lat, to.lon);
  const [boatX, boatY] = AM.xy(boat.lat, boat.lon);
  const length = Math.hypot(toX - x, toY - y) || 1;
  const along = ((boatX - x) * (toX - x) + (boatY - y) * (toY - y)) / length;
  return Math.min(length, Math.max(0, along));
}

let estimated = 0;

export function showProgress(): void {
  const current = progress();
  const text = current ? lineOf(current) : "";
  const line = query("#apProg");
  setText(line, text);
  if (line) line.hidden = !text;
  setText(query("#qProg"), text);
  if (!current) return;
  line?.style.setProperty("--p", `${current.percent.toFixed(1)}%`);
  const now = steadyNow();
  if (now - estimated <= ESTIMATE_EVERY) return;
  estimated = now;
  showEstimate();
}

function lineOf({ percent, point, points, minutes }: MissionProgress): string {
  const { mission, point: word } = texts.mission;
  const line = `${mission} ${figure(percent)} % · ${word} ${point}/${points}`;
  // Of a boat that stands, or that nobody hears, there is no telling.
  if (isKept() || standsOnItsWay() || !isAnswering()) return line;
  return `${line} · ~${Math.max(1, Math.round(minutes))} ${texts.mission.commands.toTheEnd}`;
}
