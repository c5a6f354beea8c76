/** The boat on its map with its way, where it was when the sonar saw what is shown, and where the tablet is. */

import { Tablet } from "../app/tablet";
import { drawLabel, LABEL_BOX, labelSize } from "../base/canvas-label";
import { ageOf } from "../base/clock";
import type { XY } from "../base/geo";
import { fmtSpan } from "../base/moments";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { drawBoatMarker, drawPersonMarker } from "../map/markers";
import { texts } from "../texts";
import { addBoatMapLayer, boatMapLabels } from "./layers";
import { simplified } from "./simplified";

/** A heading comes from the last of so many earlier points that lies this far behind, in metres. */
const HEADING_STEP = 1.5;
const TRAIL_POINTS = 7;
const SONAR_COLUMNS = 200;
/** A corner that sticks out less doesn't show, in pixels. */
const TRAIL_TOLERANCE = 0.7;
/** Opacity of the boat's marker while the sonar is scrolled back, and when its last position is more than `OLD` ms old. */
const FADED = 0.35;
const PALE = 0.7;
const OLD = 5000;
const AGE_TICK = 1000;
/** Width of its marker, in pixels. */
const MARKER = 24;
const AGE_LOOK = {
  font: '700 13px "Inter Variable", sans-serif',
  ink: "#fff",
  box: LABEL_BOX,
  pad: 6,
  height: 20,
};

export function addBoatLayers(): void {
  addBoatMapLayer({ order: 180, draw: drawTrail });
  addBoatMapLayer({ order: 190, draw: drawTablet });
  addBoatMapLayer({ order: 200, draw: drawBoat });
  addBoatMapLayer({ order: 210, draw: drawSonarPosition });
  setInterval(() => isPositionOld() && requestBoatMap(), AGE_TICK);
}

function drawTrail(ctx: CanvasRenderingContext2D): void {
  if (!AM.showLines || AM.trail.length < 2) return;
  ctx.beginPath();
  for (const point of simplified(AM.trail, TRAIL_TOLERANCE * AM.mpp)) ctx.lineTo(...AM.toS(...point));
  ctx.lineJoin = "round";
  ctx.strokeStyle = "rgba(15,15,15,.6)";
  ctx.lineWidth = 5.5;
  ctx.stroke();
  ctx.strokeStyle = "#f97316";
  ctx.lineWidth = 3;
  ctx.stroke();
}

function drawTablet(ctx: CanvasRenderingContext2D): void {
  const { fix } = Tablet;
  if (fix) drawPersonMarker(ctx, ...AM.toS(...AM.xy(fix.lat, fix.lon)), 11);
}

/** Radians clockwise from north, from an earlier point to this one; NaN when the boat has hardly moved. */
function headingAt([x, y]: XY, earlier: Iterable<XY>): number {
  for (const point of earlier) {
    const [east, north] = [x - point[0], y - point[1]];
    if (Math.hypot(east, north) > HEADING_STEP) return Math.atan2(east, north);
  }
  return Number.NaN;
}

export function boatHeading(): number {
  const last = AM.trail.at(-1);
  const way = last ? headingAt(last, AM.trail.slice(-1 - TRAIL_POINTS, -1).reverse()) : Number.NaN;
  const course = Live.on ? Live.last?.hdg : undefined;
  return Number.isNaN(way) && course !== undefined ? (course * Math.PI) / 180 : way;
}

export const isPositionOld = () => Auto.lastPosition !== null && (!Auto.boat || ageOf(Auto.boat.t) > OLD);

function drawBoat(ctx: CanvasRenderingContext2D): void {
  const { lastPosition } = Auto;
  if (!lastPosition) return;
  const [x, y] = AM.toS(...AM.xy(lastPosition.lat, lastPosition.lon));
  const isOld = isPositionOld();
  ctx.globalAlpha = sonarPosition() ? FADED : isOld ? PALE : 1;
  drawBoatMarker(ctx, x, y, boatHeading() - AM.rot);
  boatMapLabels.take(x, y, MARKER, MARKER);
  if (!isOld) return;
  ctx.globalAlpha = 1;
  const age = texts.base.ago(spanSince(lastPosition.t));
  boatMapLabels.take(x, y + 28, ...labelSize(ctx, age, AGE_LOOK));
  drawLabel(ctx, age, x, y + 28, AGE_LOOK);
}

export const spanSince = (t: number) => fmtSpan(Math.max(0, Date.now() - t));

/** In metres; null where a column has no position. */
function columnPosition(i: number): XY | null {
  const { la = Number.NaN, lo = Number.NaN } = Live.hist[i] ?? {};
  return Number.isFinite(la) && Number.isFinite(lo) ? AM.xy(la, lo) : null;
}

/** Where the boat was at the newest column in sight, while the sonar is scrolled back. */
export const sonarPosition = () => (Live.eoff > 0 ? columnPosition(Live.hist.length - 1 - Live.eoff) : null);

function drawSonarPosition(ctx: CanvasRenderingContext2D): void {
  const position = sonarPosition();
  if (position) drawBoatMarker(ctx, ...AM.toS(...position), headingAt(position, columnsBefore()) - AM.rot);
}

function* columnsBefore(): Generator<XY> {
  const shown = Live.hist.length - 1 - Live.eoff;
  for (let i = shown - 1; i >= Math.max(0, shown - SONAR_COLUMNS); i--) {
    const position = columnPosition(i);
    if (position) yield position;
  }
}
