/** The planned mission: what the angler has drawn becomes the boat's route, and the panel shows what it costs. */

import { app } from "../app/state";
import { nothing, query, render, setText } from "../base/dom";
import type { LatLon } from "../base/geo";
import { news } from "../base/operation";
import { unitsChanged } from "../base/units";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { Ed } from "../boat/drawing";
import type { Waypoint } from "../boat/frames";
import { Live } from "../boat/live";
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
/** The area is stored once the finger has rested so long, in ms. */
const SETTLED = 400;

/** The route, or how its figures are written, is new. */
export const planShown = news();

/** Of the last planned scan; null for a route without lanes. */
let lanes: Pick<PlannedScan, "spacing" | "widened"> | null = null;
let saving: ReturnType<typeof setTimeout> | undefined;

/** Metres between its lanes where they had to lie wider than the angler wanted, else 0. */
export const widenedTo = () => (lanes?.widened ? lanes.spacing : 0);

export function setUpPlan(): void {
  planDropped.also(showEstimate);
  placeMade.also(() => {
    // The first scan of a new user makes its place while the boat is on the route.
    if (!Auto.running) clearBoatPlan();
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
    if (Auto.hasRoute) panelMessage(texts.mission.plan.spacingLater);
    else if (Auto.rect) planArea();
  });
}

/** Plans the lanes of the drawn area anew: at every move of a finger that changes it. */
export function planArea(): void {
  const { rect } = Auto;
  if (Auto.scanning) return;
  if (!rect?.b) {
    setRoute([]);
    return;
  }
  Object.assign(rect, ordered({ ...rect, b: rect.b }));
  if (Auto.routeSent) panelMessage(texts.mission.plan.changed);
  const planned = areaRoute({ ...rect, b: rect.b }, laneSpacing(), AM, whereBoatComesFrom());
  planScan(planned.wps, planned);
  clearTimeout(saving);
  saving = setTimeout(() => saveAreaOfPlace(), SETTLED);
}

/** Plans the stripes of the drawn polygon anew. */
export function planPolygon(): void {
  if (Auto.scanning) return;
  Auto.rect = null;
  const planned = polygonRoute(Ed.pts ?? [], Ed.th, laneSpacing(), AM, whereBoatComesFrom());
  planScan(planned.wps, planned);
}

/**
 * A new route for the next scan; the boat doesn't have it yet, and goes on with its trip or its way home. A route without
 * lanes leaves their figures out.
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
  if (Auto.scanning) return;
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

/** The typical depth of the map, kept with the depths that it was found in. */
let typical: { of: Float64Array; depth: number | null } | null = null;

export function planDepth(): number {
  const depths = app.grid?.z;
  if (depths && typical?.of !== depths) typical = { of: depths, depth: typicalDepth(depths) };
  const live = Live.last?.d ?? 0;
  return (depths && typical?.depth) || (live > 0 && Number.isFinite(live) ? live : USUAL_DEPTH);
}

/** Shows what the route costs, and what of it in one line. */
export function showEstimate(): void {
  const { wps, wpIdx } = Auto;
  const remaining = Auto.scanning && wpIdx >= 0;
  const battery = batteryPlan(remaining ? wps.slice(Math.min(wpIdx + 1, wps.length - 1)) : wps);
  const box = query("#autoEst");
  if (box) box.hidden = !battery;
  if (!battery) {
    Auto._estTxt = "";
    if (box) render(nothing, box);
    return;
  }
  const metres = routeLength(wps, AM);
  const depth = planDepth();
  const estimate = {
    lanes: lanesOf(wps),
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
  setText(line, Auto.rect ? hintArea : hint);
  if (line) line.hidden = false;
}
