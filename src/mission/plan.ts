/** The planned mission: what the angler has drawn becomes the boat's route, and the panel shows what it costs. */

import { app } from "../app/state";
import { nothing, query, render, setText } from "../base/dom";
import type { LatLon } from "../base/geo";
import { news } from "../base/operation";
import { unitsChanged } from "../base/units";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, isPlanBegun, isPlanDone, isScanning, reachedInPlan } from "../boat/course";
import { Ed } from "../boat/drawing";
import type { Waypoint } from "../boat/frames";
import { Live, liveDepth } from "../boat/live";
import { panelMessage } from "../boat/messages";
import { planDropped } from "../boat/news";
import { boatModeOpened } from "../boat/screen";
import { placeMade } from "../places/news";
import { saveAreaOfPlace } from "../places/sess";
import { texts } from "../texts";
import { batteryPlan, isRateLearned } from "./battery";
import {
  estimateCards,
  footprintAt,
  lanesOf,
  minutesFor,
  routeLength,
  summaryOf,
  typicalDepth,
} from "./estimate";
import { areaRoute, ordered, type PlannedScan } from "./lanes";
import { polygonRoute } from "./polygon";

/** Metres from lane to lane when the angler leaves it to the app. */
const USUAL_SPACING = 4.8;
const USUAL_DEPTH = 3;
/** The area is stored once it hasn't changed for so many ms. */
const SETTLED = 400;

/** The planned route, or the units of its figures, have changed. */
export const planShown = news();

/** Lanes of the last planned scan; null for a route without lanes. */
let lanes: Pick<PlannedScan, "spacing" | "widened"> | null = null;
let saving: ReturnType<typeof setTimeout> | undefined;

/** Metres between the lanes if they had to be wider than the angler wanted, else 0. */
export const widenedTo = () => (lanes?.widened ? lanes.spacing : 0);

export function setUpPlan(): void {
  planDropped.also(showEstimate);
  placeMade.also(() => {
    // A new user's first scan creates its place while the boat is on the route, which must stay.
    if (!isPlanBegun()) clearBoatPlan();
  });
  unitsChanged.also(() => {
    showEstimate();
    planShown();
  });
  boatModeOpened.also(() => {
    showEstimate();
    showPlanHint();
  });
  query("#autoSpace")?.addEventListener("change", () => {
    if (isPlanBegun()) panelMessage(texts.mission.plan.spacingLater);
    else if (Auto.rect) planArea();
  });
}

/** Plans the lanes of the drawn area. Runs at every move of a finger that changes it. */
export function planArea(): void {
  const { rect } = Auto;
  if (isScanning()) return;
  if (!rect?.b) {
    setRoute([]);
    return;
  }
  Object.assign(rect, ordered({ ...rect, b: rect.b }));
  if (isPlanBegun()) panelMessage(texts.mission.plan.changed);
  const planned = areaRoute({ ...rect, b: rect.b }, laneSpacing(), AM, whereBoatComesFrom());
  planScan(planned.wps, planned);
  clearTimeout(saving);
  saving = setTimeout(() => saveAreaOfPlace(), SETTLED);
}

export function planPolygon(): void {
  if (isScanning()) return;
  Auto.rect = null;
  const planned = polygonRoute(Ed.pts ?? [], Ed.th, laneSpacing(), AM, whereBoatComesFrom());
  planScan(planned.wps, planned);
}

/**
 * Sets the route of the next scan. It isn't sent yet: the boat goes on with its trip or its way home. `figures` is null for a
 * route without lanes.
 */
export function planScan(wps: readonly Waypoint[], figures: typeof lanes = null): void {
  Auto.sp = figures?.spacing ?? Number.NaN;
  lanes = figures;
  setRoute(wps);
}

function setRoute(wps: readonly Waypoint[]): void {
  Course.planned(wps);
  showEstimate();
  planShown();
  requestBoatMap();
}

/** Drops the drawn area and its route, but never one that the boat is following. */
export function clearBoatPlan(): void {
  if (isScanning()) return;
  clearTimeout(saving);
  Auto.rect = null;
  Course.planned([]);
  showEstimate();
  showPlanHint();
  requestBoatMap();
}

export const laneSpacing = () => Number(query<HTMLSelectElement>("#autoSpace")?.value) || USUAL_SPACING;

function whereBoatComesFrom(): LatLon | null {
  const { last } = Live;
  return (
    Auto.boat ?? Auto.homePt ?? (last && Number.isFinite(last.la) ? { lat: last.la, lon: last.lo } : null)
  );
}

/** Cache of the map's typical depth, with the depths that it was made from. */
let typical: { of: Float64Array; depth: number | null } | null = null;

export function planDepth(): number {
  const depths = app.grid?.z;
  if (depths && typical?.of !== depths) typical = { of: depths, depth: typicalDepth(depths) };
  return (depths && typical?.depth) || liveDepth() || USUAL_DEPTH;
}

/** Shows the route's cost as cards, and keeps it as one line for the editor's bar. */
export function showEstimate(): void {
  const { plan } = Course;
  const reached = reachedInPlan();
  const remaining = isScanning() && reached >= 0;
  const battery = batteryPlan(remaining ? plan.slice(Math.min(reached + 1, plan.length - 1)) : plan);
  const box = query("#autoEst");
  if (box) box.hidden = !battery;
  if (!battery) {
    Auto._estTxt = "";
    if (box) render(nothing, box);
    return;
  }
  const metres = routeLength(plan);
  const depth = planDepth();
  const estimate = {
    lanes: lanesOf(plan),
    metres,
    minutes: minutesFor(metres),
    spacing: lanes?.spacing || laneSpacing(),
    widened: lanes?.widened === true,
    depth,
    footprint: footprintAt(depth, Auto.beam),
    battery,
    rough: !isRateLearned(),
    remaining,
  };
  Auto._estTxt = summaryOf(estimate);
  if (box) render(estimateCards(estimate), box);
}

export function showPlanHint(): void {
  const { hintArea, hint } = texts.mission.plan;
  const line = query("#autoHint");
  setText(line, Auto.rect && !isPlanBegun() && !isPlanDone() ? hintArea : hint);
  if (line) line.hidden = false;
}
