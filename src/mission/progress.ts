/** The line that tells how far the scan has come. */

import "./progress.css";
import { steadyNow } from "../base/clock";
import { query, setText } from "../base/dom";
import { figure } from "../base/units";
import { Auto } from "../boat/auto";
import { believedPosition } from "../boat/belief";
import { Course, restOf } from "../boat/course";
import { standsOnItsWay } from "../boat/driver";
import { isAnswering } from "../boat/link-quality";
import { isKept } from "../boat/standing";
import { texts } from "../texts";
import { minutesFor, routeLength } from "./estimate";
import { showEstimate } from "./plan";

const ESTIMATE_EVERY = 10_000;

interface MissionProgress {
  percent: number;
  /** Number of the last waypoint reached, and number of waypoints. */
  point: number;
  points: number;
  minutes: number;
}

/**
 * Reckoned from the last waypoint that the boat has reported, and its position on the leg after that. Null before the first
 * waypoint, and when the boat isn't scanning.
 */
export function progress(): MissionProgress | null {
  const { scan } = Course;
  if (!scan || scan.reached < 0) return null;
  const { route, reached } = scan;
  const boat = believedPosition() ?? Auto.lastPosition ?? route[reached];
  const total = routeLength(route) || 1;
  // After a silence the boat may be on a later leg, which would make the rest look too long.
  const left = Math.min(routeLength(route.slice(reached)), routeLength([boat, ...restOf(scan)]));
  return {
    percent: (1 - left / total) * 100,
    point: reached + 1,
    points: route.length,
    minutes: minutesFor(left) / Auto.pace,
  };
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
  // No time while the boat stands or is out of reach: that may last any time.
  if (isKept() || standsOnItsWay() || !isAnswering()) return line;
  return `${line} · ~${Math.max(1, Math.round(minutes))} ${texts.mission.commands.toTheEnd}`;
}
