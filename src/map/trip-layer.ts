/** The selected trip on the bottom map: its line, the travelled part, and the replay's cursor with the sonar's beam. */

import { app } from "../app/state";
import { cssVar } from "../base/dom";
import type { DepthGrid } from "../scan/grid";
import type { RecordedTrip } from "../scan/records";
import { drawAtOnce } from "./drawing-steps";
import { type Area, mapRests, SteppedDrawing } from "./kept-drawing";
import { polygon } from "./markers";
import { isOn, optionNumber } from "./option-values";
import { screenX, screenY, view } from "./view";

/** A trip is drawn through about this many of its points. */
const TRIP_POINTS = 3000;
/** The arrow's direction is taken over this many soundings. */
const HEADING_POINTS = 8;
/** The sonar's widest beam, in degrees. */
const WIDE_BEAM = 47;

export function drawTrip(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  const trip = grid.trips[app.sel];
  if (!trip) return;
  const cursor = cursorOn(trip);
  const track = isOn("optTrack");
  const travelled = travelledOn(trip);
  const marker = cssVar("--pin");
  ctx.save();
  ctx.lineCap = "round";
  ctx.lineJoin = "round";
  if (track || travelled > trip.i0) drawLines(ctx, grid, trip, track, travelled, marker);
  if (track) drawStart(ctx, grid, trip, marker);
  if (cursor !== null) drawCursor(ctx, grid, trip, cursor);
  ctx.restore();
}

/** Null when the cursor isn't on this trip. After a new grid it may still be an index into the points of the old one. */
export function cursorOn({ i0, i1 }: RecordedTrip): number | null {
  const i = app.replayPoint;
  return i !== null && i >= i0 && i <= i1 ? i : null;
}

/** The last point of the part that is drawn as travelled. */
const travelledOn = (trip: RecordedTrip) => ((isOn("optTrack") || app.playing) && cursorOn(trip)) || trip.i0;

const strideOf = ({ i0, i1 }: RecordedTrip) => Math.max(1, Math.ceil((i1 - i0) / TRIP_POINTS));

/** Begins a path through the trip's points: thinned out, the breaks always kept. */
export function traceTrip(
  ctx: CanvasRenderingContext2D,
  { pts }: DepthGrid,
  trip: RecordedTrip,
  from: number,
  to: number,
): void {
  const stride = strideOf(trip);
  ctx.beginPath();
  for (let i = from; i <= to; i++) {
    const { x, y, br } = pts[i];
    if (i === from || br) ctx.moveTo(screenX(x), screenY(y));
    else if (i === to || (i - trip.i0) % stride === 0) ctx.lineTo(screenX(x), screenY(y));
  }
}

function* strokeWhole(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  trip: RecordedTrip,
  marker: string,
): Generator<void> {
  traceTrip(ctx, grid, trip, trip.i0, trip.i1);
  ctx.globalAlpha = 0.45;
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 2.4;
  ctx.stroke();
  yield;
  ctx.globalAlpha = 0.4;
  ctx.strokeStyle = marker;
  ctx.lineWidth = 1.2;
  ctx.stroke();
  ctx.globalAlpha = 1;
}

function strokeTravelled(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  trip: RecordedTrip,
  from: number,
  to: number,
  marker: string,
): void {
  if (to <= from) return;
  traceTrip(ctx, grid, trip, from, to);
  ctx.strokeStyle = marker;
  ctx.lineWidth = 2.6;
  ctx.stroke();
}

/** A track lies within its grid; the lines have some width. */
const gridArea = (): Area => ({
  left: view.OX - 4,
  top: view.OY - 4,
  right: view.OX + view.gridW + 4,
  bottom: view.OY + view.gridH + 4,
});

/**
 * The cached lines: drawing them again takes longer than a frame. The replay only adds the newest stretch, and while a
 * hand moves the map they move along with the composed picture.
 */
export const tripLines = new SteppedDrawing(
  (ctx) => drawLinesAnew(ctx, app.grid!, app.grid!.trips[app.sel], cssVar("--pin")),
  gridArea,
);
/** The last travelled point in each cached picture. */
const drawnUpTo = new WeakMap<CanvasRenderingContext2D, number>();
/** Counts the cursor's moves backwards. It is part of the cache key, because a drawn line can't be shortened. */
let timesBack = 0;

function* drawLinesAnew(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  trip: RecordedTrip,
  marker: string,
): Generator<void> {
  ctx.lineCap = "round";
  ctx.lineJoin = "round";
  if (isOn("optTrack")) yield* strokeWhole(ctx, grid, trip, marker);
  const upTo = settledPoint(trip, travelledOn(trip));
  strokeTravelled(ctx, grid, trip, trip.i0, upTo, marker);
  drawnUpTo.set(ctx, upTo);
}

/** The last point that the thinned-out line keeps, wherever the cursor goes next. */
const settledPoint = (trip: RecordedTrip, travelled: number) =>
  travelled - ((travelled - trip.i0) % strideOf(trip));

function drawLines(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  trip: RecordedTrip,
  track: boolean,
  travelled: number,
  marker: string,
): void {
  const settled = settledPoint(trip, travelled);
  const content = () => `${trip.i0} ${track} ${marker} ${timesBack}`;
  const before = tripLines.upToDate(content());
  if (before && drawnUpTo.get(before)! > settled) timesBack++;
  const rests = mapRests();
  tripLines.renew(content());
  const picture = tripLines.upToDate(content());
  if (!picture && !rests) {
    if (track) drawAtOnce(strokeWhole(ctx, grid, trip, marker));
    strokeTravelled(ctx, grid, trip, trip.i0, travelled, marker);
    return;
  }

  if (picture && rests) {
    strokeTravelled(picture, grid, trip, drawnUpTo.get(picture)!, settled, marker);
    drawnUpTo.set(picture, settled);
  }
  tripLines.copyTo(ctx);
  if (picture) strokeTravelled(ctx, grid, trip, drawnUpTo.get(picture)!, travelled, marker);
}

function drawStart(
  ctx: CanvasRenderingContext2D,
  { pts }: DepthGrid,
  { i0 }: RecordedTrip,
  marker: string,
): void {
  ctx.beginPath();
  ctx.arc(screenX(pts[i0].x), screenY(pts[i0].y), 4.5, 0, 2 * Math.PI);
  ctx.fillStyle = "#fff";
  ctx.fill();
  ctx.strokeStyle = marker;
  ctx.lineWidth = 2;
  ctx.stroke();
}

function drawCursor(
  ctx: CanvasRenderingContext2D,
  { pts, step }: DepthGrid,
  trip: RecordedTrip,
  i: number,
): void {
  const at = pts[i];
  const x = screenX(at.x);
  const y = screenY(at.y);
  // The control for the beam is missing until the sonar pane is loaded.
  const beam = optionNumber("eBeam") || WIDE_BEAM;
  const radius = ((at.d * Math.tan((beam * Math.PI) / 360)) / step) * view.scale;
  if (radius > 2) {
    ctx.beginPath();
    ctx.arc(x, y, radius, 0, 2 * Math.PI);
    ctx.fillStyle = "rgba(255,106,26,.18)";
    ctx.fill();
    ctx.setLineDash([4, 3]);
    ctx.strokeStyle = "rgba(255,106,26,.9)";
    ctx.lineWidth = 1.5;
    ctx.stroke();
    ctx.setLineDash([]);
  }
  let from = pts[Math.max(trip.i0, i - HEADING_POINTS)];
  if (from === at) from = pts[Math.min(i + HEADING_POINTS, trip.i1)];
  const back = from.t > at.t ? Math.PI : 0;
  ctx.translate(x, y);
  ctx.rotate(Math.atan2(-(at.y - from.y), at.x - from.x) + back);
  polygon(ctx, [10, 0, -7, -6, -4, 0, -7, 6]);
  ctx.fillStyle = cssVar("--accent");
  ctx.fill();
  ctx.strokeStyle = "#0f0f0f";
  ctx.lineWidth = 1.5;
  ctx.stroke();
}
