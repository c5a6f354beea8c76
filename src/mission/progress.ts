/** The line that tells how far the scan has come. */

import "./progress.css";
import { steadyNow } from "../base/clock";
import { query, setText } from "../base/dom";
import { figure } from "../base/units";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, type Scan } from "../boat/course";
import { standsOnItsWay } from "../boat/driver";
import { isAnswering } from "../boat/link-quality";
import { isKept } from "../boat/standing";
import { texts } from "../texts";
import { alongRoute } from "./along-route";
import { lengthOf } from "./estimate";
import { showEstimate } from "./plan";

const ESTIMATE_EVERY = 10_000;
/** Along its route, in m/s: as a boat begins, and the least that its time is reckoned with. */
const USUAL_SPEED = 1.2;
const SLOWEST = 0.3;
/** Its speed is that of the last half minute or so: lanes are left with a turn, and receivers err. */
const SMOOTHED = 30;

interface MissionProgress {
  percent: number;
  /** Number of the last waypoint reached, and of all. */
  point: number;
  points: number;
  minutes: number;
}

/** Null before the first waypoint, and while the boat has left its scan: it may go on with that. */
export function progress(): MissionProgress | null {
  const { begun, scan } = Course;
  if (!begun || begun.reached < 0) return null;
  const { route } = begun;
  const drives = scan !== null && !isKept() && !standsOnItsWay();
  const total = lengthOf(route, AM) || 1;
  const { done, passed } = alongRoute(begun, drives);
  const minutes = (total - done) / speedAlong(route, done, drives) / 60;
  return scan && { percent: (done / total) * 100, point: passed + 1, points: route.length, minutes };
}

/** How far the boat was when its speed was measured last. */
let measured = { route: null as Scan["route"] | null, done: 0, t: 0, speed: 0 };

/**
 * In m/s. Also after a silence: the way that the boat has come meanwhile took it that long. Once it has left its scan, whoever
 * took it aside may have slowed it down before.
 */
function speedAlong(route: Scan["route"], done: number, drives: boolean): number {
  const now = steadyNow();
  const { pace } = Auto;
  if (measured.route !== route || !Course.scan) measured = { route, done, t: now, speed: USUAL_SPEED * pace };
  else if (!drives) Object.assign(measured, { done, t: now });
  else if (isAnswering() && now > measured.t) {
    const seconds = (now - measured.t) / 1000;
    const share = 1 - Math.exp((-seconds * pace) / SMOOTHED);
    const speed = measured.speed + share * ((done - measured.done) / seconds - measured.speed);
    measured = { route, done, t: now, speed };
  }
  return Math.max(SLOWEST, measured.speed);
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
