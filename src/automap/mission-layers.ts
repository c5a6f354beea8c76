/** What the boat is to do, and what the angler is drawing for it: home, target, scan area, routes and no-go zones. */

import { app } from "../app/state";
import { drawLabel, labelSize } from "../base/canvas-label";
import type { LatLon } from "../base/geo";
import { grownFont } from "../base/text-size";
import { areaText, wayText } from "../base/units";
import { AM, type CanvasPoint } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, pointsHome } from "../boat/course";
import { Ed, Go } from "../boat/drawing";
import { Zones } from "../boat/no-go-zones";
import { polygon } from "../map/markers";
import { chosenWayBack, ownRouteTo } from "../mission/chosen-way-home";
import { turned, type WholeRect } from "../mission/lanes";
import { drawPinMarker } from "../pins/icons";
import { BUTTONS } from "./furniture";
import { between, draggedHome, isAreaFixed } from "./gestures";
import { addBoatMapLayer, boatMapLabels } from "./layers";
import { KNOB, rectHandles } from "./rect-handles";

const ORANGE = "#f97316";
const ACCENT = "#e85d04";
const GREEN = "#22c55e";
const RED = "#ef4444";
const BODY = '"Inter Variable", sans-serif';
const SIZE_LOOK = { font: `800 13px ${BODY}`, ink: "#fff", box: "rgba(15,15,15,.78)", pad: 6, height: 20 };

/** Two points are the same when they differ by less, in degrees. */
const SAME_POINT = 1e-7;
/** A smaller area has no space for its label, in pixels from corner to corner. */
const SPACE_FOR_AREA = 110;

/** Space between a side, with its handle, and its length, in pixels. */
const BESIDE = 12;
/** On a map lower than `LOW`, the buttons stand in two columns, which are `TWO_COLUMNS` wide. */
const [LOW, TWO_COLUMNS] = [484, 115];

export function addMissionLayers(): void {
  addBoatMapLayer({ order: 60, draw: drawHome });
  addBoatMapLayer({ order: 80, draw: drawTarget });
  addBoatMapLayer({ order: 90, draw: drawRect });
  addBoatMapLayer({ order: 100, draw: drawRoute });
  // Above the route, whose lanes would cross out the figures.
  addBoatMapLayer({ order: 105, draw: drawRectSize });
  addBoatMapLayer({ order: 120, draw: drawZones });
  addBoatMapLayer({ order: 130, draw: drawWayHome });
  addBoatMapLayer({ order: 140, draw: drawPlannedWayHome });
  addBoatMapLayer({ order: 150, draw: drawEditedPolygon });
  addBoatMapLayer({ order: 160, draw: drawEditedRoute });
}

const onCanvas = ({ lat, lon }: LatLon): CanvasPoint => AM.toS(...AM.xy(lat, lon));
/** The points being drawn in one of these modes; none in another one. */
const edited = (...modes: (typeof Ed.mode)[]) => (modes.includes(Ed.mode) && Ed.pts) || [];

function drawHome(ctx: CanvasRenderingContext2D): void {
  const dragged = draggedHome();
  const home = dragged ?? (Ed.mode === "home" ? Ed.home : null) ?? Auto.homePt;
  if (!home) return;
  ctx.globalAlpha = dragged ? 0.75 : 1;
  drawPinMarker(ctx, ...onCanvas(home), "_home", "", false);
  boatMapLabels.takePin(...onCanvas(home));
}

/** The target of the boat's trip, fainter while another one is being chosen. On a spot, the spot's own marker shows it. */
function drawTarget(ctx: CanvasRenderingContext2D): void {
  const { way } = Course.doing;
  const { target: chosen } = Go;
  for (const target of new Set([way?.kind === "goto" ? way.t : null, chosen])) {
    if (!target) continue;
    const isSpot = app.currentPins.some(
      ({ la, lo }) => Math.abs(la - target.lat) < SAME_POINT && Math.abs(lo - target.lon) < SAME_POINT,
    );
    ctx.globalAlpha = target === chosen || !chosen || chosen.isSent ? 1 : 0.5;
    if (!isSpot) drawPinMarker(ctx, ...onCanvas(target), "_pin", "", false);
  }
}

/** An area that can't be moved has no handles, and its lanes show through. */
function drawRect(ctx: CanvasRenderingContext2D): void {
  const { rect } = Auto;
  const isFixed = isAreaFixed();
  if (!rect?.b) return;
  const whole = { ...rect, b: rect.b };
  polygon(ctx, cornersOf(whole).flat());
  ctx.fillStyle = `rgba(34,211,238,${isFixed ? 0.08 : 0.38})`;
  ctx.fill();
  ctx.strokeStyle = ACCENT;
  ctx.lineWidth = 2.5;
  ctx.stroke();
  if (!isFixed) drawHandles(ctx, whole);
}

const cornersOf = ({ th, a, b }: WholeRect) =>
  [a, [b[0], a[1]], b, [a[0], b[1]]].map(([x, y]) => AM.toS(...turned(x, y, -th)));

/** The lengths stand outside the area, clear of its lanes, spots and the boat, and at the sides without the knob. */
function drawRectSize(ctx: CanvasRenderingContext2D): void {
  const { rect } = Auto;
  if (!rect?.b) return;
  const { a, b } = rect;
  const corners = cornersOf({ ...rect, b });
  const [width, height] = [Math.abs(b[0] - a[0]), Math.abs(b[1] - a[1])];
  const [first, second, opposite, last] = corners;
  const hasSpace = Math.hypot(first[0] - opposite[0], first[1] - opposite[1]) > SPACE_FOR_AREA;
  const middle = between(first, opposite);
  const extent = (axis: 0 | 1) =>
    2 * Math.max(...corners.map((corner) => Math.abs(corner[axis] - middle[axis])));
  boatMapLabels.take(...middle, extent(0), extent(1));
  const length = hasSpace ? `${wayText(width)} · ${areaText(width * height)}` : wayText(width);
  drawBeside(ctx, length, between(opposite, last), middle);
  drawBeside(ctx, wayText(height), between(second, opposite), middle);
}

/** Draws a text on the outer side of a line, or on the inner side where the outer one is out of sight. */
function drawBeside(
  ctx: CanvasRenderingContext2D,
  text: string,
  [x, y]: CanvasPoint,
  middle: CanvasPoint,
): void {
  const [width, height] = labelSize(ctx, text, SIZE_LOOK);
  const [dx, dy] = [x - middle[0], y - middle[1]];
  const away = Math.hypot(dx, dy) || 1;
  const [ux, uy] = [dx / away, dy / away];
  const reach = BESIDE + (Math.abs(ux) * width + Math.abs(uy) * height) / 2;
  const [right, bottom] = [AM.W - (AM.H < LOW ? TWO_COLUMNS : BUTTONS), AM.H];
  const isInSight = ([atX, atY]: CanvasPoint) =>
    atX > width / 2 && atX < right - width / 2 && atY > height / 2 && atY < bottom - height / 2;
  const far: CanvasPoint = [x + ux * reach, y + uy * reach];
  const near: CanvasPoint = [x - ux * reach, y - uy * reach];
  const at = isInSight(far) || !isInSight(near) ? far : near;
  boatMapLabels.take(...at, width, height);
  drawLabel(ctx, text, ...at, SIZE_LOOK);
}

function drawHandles(ctx: CanvasRenderingContext2D, rect: WholeRect): void {
  const handles = rectHandles(rect, AM);
  const [x, y] = handles[KNOB];
  handles.slice(0, KNOB).forEach((handle, i) => {
    disc(ctx, handle, i < 4 ? 9 : 7, "#fff", ACCENT, 3);
  });
  line(ctx, [handles[4], handles[KNOB]]);
  ctx.lineWidth = 2;
  ctx.stroke();
  disc(ctx, handles[KNOB], 13, ACCENT);
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 2.2;
  ctx.beginPath();
  ctx.arc(x, y, 6.5, -2.4, 1.6);
  ctx.stroke();
  polygon(ctx, [x - 1, y + 8.5, x + 4, y + 5.5, x - 1.5, y + 3.5]);
  ctx.fillStyle = "#fff";
  ctx.fill();
}

function drawRoute(ctx: CanvasRenderingContext2D): void {
  if (!AM.showLines || !Course.plan.length) return;
  const points = Course.plan.map(onCanvas);
  line(ctx, points);
  ctx.setLineDash([7, 5]);
  ctx.strokeStyle = "rgba(255,255,255,.9)";
  ctx.lineWidth = 1.6;
  ctx.stroke();
  ctx.setLineDash([]);
  // Start and end differ not only in colour: the route starts at a dot and ends at a square.
  disc(ctx, points[0], 6, GREEN, "#fff");
  const [x, y] = points[points.length - 1];
  ctx.beginPath();
  ctx.rect(x - 6, y - 6, 12, 12);
  ctx.fillStyle = RED;
  ctx.fill();
  ctx.stroke();
}

function drawZones(ctx: CanvasRenderingContext2D): void {
  for (const { name, pts } of Zones.list) {
    drawZone(
      ctx,
      pts.map(([lat, lon]) => onCanvas({ lat, lon })),
      true,
    );
    const middle = [0, 1].map((axis) => pts.reduce((sum, point) => sum + point[axis], 0) / pts.length);
    const [x, y] = onCanvas({ lat: middle[0], lon: middle[1] });
    ctx.font = grownFont(`800 12px ${BODY}`);
    ctx.textAlign = "center";
    ctx.textBaseline = "middle";
    ctx.strokeStyle = "rgba(0,0,0,.75)";
    ctx.lineWidth = 3;
    ctx.lineJoin = "round";
    ctx.strokeText(`⛔ ${name}`, x, y);
    ctx.fillStyle = "#fff";
    ctx.fillText(`⛔ ${name}`, x, y);
  }
  const corners = edited("zone").map(onCanvas);
  drawZone(ctx, corners, corners.length > 2);
  corners.forEach((corner, i) => {
    numbered(ctx, corner, i, 10, RED);
  });
}

function drawZone(ctx: CanvasRenderingContext2D, corners: CanvasPoint[], closed: boolean): void {
  if (!corners.length) return;
  line(ctx, corners);
  if (closed) {
    ctx.closePath();
    ctx.fillStyle = "rgba(239,68,68,.28)";
    ctx.fill();
  }
  ctx.strokeStyle = RED;
  ctx.lineWidth = 2.5;
  ctx.setLineDash([8, 6]);
  ctx.stroke();
  ctx.setLineDash([]);
}

function drawWayHome(ctx: CanvasRenderingContext2D): void {
  const { boat } = Auto;
  const path = pointsHome();
  if (path) drawGreenLine(ctx, [...(boat ? [boat] : []), ...path]);
}

/** Shown only when the angler has drawn his own way back, or is drawing it. */
function drawPlannedWayHome(ctx: CanvasRenderingContext2D): void {
  const { homePt: home, boat } = Auto;
  if (!home) return;
  const isDrawn = Ed.mode === "back";
  const points = isDrawn ? Ed.pts : chosenWayBack() === "route" ? ownRouteTo(home) : null;
  if (!points?.length) return;
  ctx.setLineDash([6, 6]);
  drawGreenLine(ctx, [...(boat && !isDrawn ? [boat] : []), ...points, home]);
}

function drawGreenLine(ctx: CanvasRenderingContext2D, points: readonly LatLon[]): void {
  line(ctx, points.map(onCanvas));
  ctx.strokeStyle = GREEN;
  ctx.lineWidth = 3;
  ctx.stroke();
}

function drawEditedPolygon(ctx: CanvasRenderingContext2D): void {
  const corners = edited("poly").map(onCanvas);
  if (!corners.length) return;
  polygon(ctx, corners.flat());
  ctx.fillStyle = "rgba(249,115,22,.14)";
  ctx.fill();
  ctx.strokeStyle = ORANGE;
  ctx.lineWidth = 2.5;
  ctx.stroke();
  // A tap on the middle of a side makes a new corner.
  corners.forEach((corner, i) => {
    disc(ctx, between(corner, corners[(i + 1) % corners.length]), 5, "rgba(255,255,255,.9)", ORANGE);
  });
  corners.forEach((corner, i) => {
    const isSelected = i === Ed._sel;
    numbered(ctx, corner, i, isSelected ? 13 : 11, isSelected ? RED : ORANGE);
  });
}

function drawEditedRoute(ctx: CanvasRenderingContext2D): void {
  const points = edited("route", "back");
  points.forEach((point, i) => {
    numbered(ctx, onCanvas(point), i, 11, i === points.length - 1 ? RED : i ? "#0ea5e9" : GREEN);
  });
}

function line(ctx: CanvasRenderingContext2D, points: readonly CanvasPoint[]): void {
  ctx.beginPath();
  for (const point of points) ctx.lineTo(...point);
}

function disc(
  ctx: CanvasRenderingContext2D,
  [x, y]: CanvasPoint,
  r: number,
  fill: string,
  outline = "",
  width = 2,
): void {
  ctx.beginPath();
  ctx.arc(x, y, r, 0, 2 * Math.PI);
  ctx.fillStyle = fill;
  ctx.fill();
  if (!outline) return;
  ctx.strokeStyle = outline;
  ctx.lineWidth = width;
  ctx.stroke();
}

function numbered(ctx: CanvasRenderingContext2D, at: CanvasPoint, i: number, r: number, fill: string): void {
  disc(ctx, at, r, fill, "#fff");
  ctx.font = `800 11px ${BODY}`;
  ctx.textAlign = "center";
  ctx.textBaseline = "middle";
  ctx.fillStyle = "#fff";
  ctx.fillText(String(i + 1), at[0], at[1] + 0.5);
}
