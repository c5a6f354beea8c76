/** Follows the boat's reported waypoints: they tell how far it has come, and that it still drives the route that it was sent. */

import { steadyNow } from "../base/clock";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { hasHeld } from "../boat/driver";
import { isAnswering } from "../boat/link-quality";
import { panelMessage } from "../boat/messages";
import { boatChanged, scanStopped, waypointReached } from "../boat/news";
import { isStopping, stopGivenUp } from "../boat/stop";
import { texts } from "../texts";
import { isAtReport, takeUpDriving } from "./kept-way";
import { keepScan, offerRest } from "./mission-store";
import { boatGoesOn } from "./orders";
import { showProgress } from "./progress";
import { endScan, finishScan, recordRest } from "./scan-run";

const REFRESH = 1000;

export function setUpProgress(): void {
  waypointReached.also(onWaypoint);
  // A silent boat sends no status, which would update the line otherwise.
  boatChanged.also(() => isAnswering() || showProgress());
  scanStopped.also(() => void endScan(texts.mission.scanStopped));
}

let shown = 0;

/** Runs after every status. */
export function followProgress(): void {
  const now = steadyNow();
  if (!Course.begun || now - shown <= REFRESH) return;
  shown = now;
  showProgress();
  offerRest();
}

function underWay(): string {
  const { commands, trip } = texts.mission;
  const kind = Course.way?.kind;
  return kind === "home" ? commands.returning : kind === "goto" ? trip.underWay : commands.goesOn;
}

function onWaypoint(i: number): void {
  takeUpDriving(i);
  goOn(i);
  Course.reached(i);
  keepScan();
  showProgress();
  const { scan } = Course;
  if (scan && scan.reached === scan.route.length - 1) void finishScan();
}

/** Notices that the remote control has let a stopped boat go on. Only its waypoints distinguish that from steering by hand. */
function goOn(reported: number): void {
  const { doing } = Course;
  const mayHaveStood = doing.is === "stopped" || (doing.is === "under way" && hasHeld());
  if (!mayHaveStood || isStopping() || Auto.st?.paused !== false) return;
  // The boat hasn't heard its stop, which is still to be repeated.
  if (stopGivenUp()?.heard === false) return;
  const { route, offset, reached } = doing.way;
  // Skip a late report from before the stop, and one from another way, such as the boat's own emergency return.
  if (reported + offset <= reached || !isAtReport(route[reported + offset])) return;
  boatGoesOn();
  recordRest();
  panelMessage(underWay());
}
