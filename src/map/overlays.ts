/** The overlay pass: over the composed picture everything that moves or changes more often than the map itself. */

import { AM, Auto, Live } from "../app/objects";
import { compose } from "../app/operations";
import { app } from "../app/state";
import { cssVar } from "../base/dom";
import { Sess } from "../places/sess";
import type { ScanPoint, Trip } from "../scan/records";
import { gestureTransform, mapComposite } from "./composite";
import { addOverlay, overlays } from "./layers";
import { drawPersonMarker, uprightAt } from "./markers";
import { isOn, optionNumber } from "./options";
import { drawScanLabels } from "./outlines";
import { drawMeasuring } from "./read-out";
import { screenX, screenY, view } from "./view";

/** An older position of the boat says nothing any more. */
const BOAT_AGE = 15_000;
/** A trip is drawn through about this many of its points. */
const TRIP_POINTS = 3000;
/** The arrow points from where the boat was so many soundings ago. */
const HEADING_POINTS = 8;

export function setUpOverlays(): void {
  compose.extend(() => paint);
  addOverlay({ place: 10, draw: drawTrip });
  addOverlay({ place: 50, draw: drawTablet });
  addOverlay({ place: 60, draw: drawBoat });
  addOverlay({ place: 70, draw: drawScanLabels });
  addOverlay({ place: 90, draw: drawMeasuring });
  addOverlay({ place: 140, draw: drawFeedingStars });
}

function paint(): void {
  const picture = mapComposite;
  if (!app.S || !picture) return;
  const ctx = view.mapCtx;
  ctx.resetTransform();
  ctx.clearRect(0, 0, view.mapCanvas.width, view.mapCanvas.height);
  if (gestureTransform) {
    const [factor, dx, dy] = gestureTransform;
    ctx.setTransform(factor, 0, 0, factor, dx * view.ratio, dy * view.ratio);
  }
  ctx.drawImage(picture, 0, 0);
  ctx.setTransform(view.ratio, 0, 0, view.ratio, 0, 0);
  for (const layer of overlays) layer.draw(ctx);
}

/** The trip's path up to a point, in grid metres: it stays the same while the view moves and the cursor runs. */
interface TripLine {
  trip: Trip;
  points: ScanPoint[];
  path: Path2D;
}
let line: TripLine | null = null;

/** The points that a trip is drawn through: thinned out, breaks always kept. */
const takesPoint = (points: ScanPoint[], { i0, i1 }: Trip, i: number, last: number) => {
  const stride = Math.max(1, Math.ceil((i1 - i0) / TRIP_POINTS));
  return (i - i0) % stride === 0 || i === last || points[i].br;
};

export function tripPath(points: ScanPoint[], trip: Trip, last: number): Path2D {
  const path = new Path2D();
  for (let i = trip.i0; i <= last; i++) {
    if (!takesPoint(points, trip, i, last)) continue;
    const { x, y, br } = points[i];
    if (i === trip.i0 || br) path.moveTo(x, y);
    else path.lineTo(x, y);
  }
  return path;
}

function wholeTrip(points: ScanPoint[], trip: Trip): Path2D {
  if (line?.trip !== trip || line.points !== points)
    line = { trip, points, path: tripPath(points, trip, trip.i1) };
  return line.path;
}

/** Strokes a path of grid metres; the width is in pixels of the screen. */
function strokeMetres(
  ctx: CanvasRenderingContext2D,
  path: Path2D,
  colour: string,
  width: number,
  alpha: number,
): void {
  const grid = app.S!;
  const factor = view.scale / grid.step;
  ctx.save();
  ctx.globalAlpha = alpha;
  ctx.strokeStyle = colour;
  ctx.lineCap = "round";
  ctx.lineJoin = "round";
  ctx.transform(factor, 0, 0, -factor, screenX(0), screenY(0));
  ctx.lineWidth = width / factor;
  ctx.stroke(path);
  ctx.restore();
}

function drawTrip(ctx: CanvasRenderingContext2D): void {
  const grid = app.S!;
  const trip = grid.trips[app.sel];
  if (!trip) return;
  const { pts } = grid;
  const marker = cssVar("--pin");
  const cursor = app.replayPoint;
  const track = isOn("optTrack");
  if (track) {
    const path = wholeTrip(pts, trip);
    strokeMetres(ctx, path, "#fff", 2.4, 0.45);
    strokeMetres(ctx, path, marker, 1.2, 0.4);
  }
  if (cursor !== null && cursor > trip.i0 && (track || app.playing)) {
    strokeMetres(ctx, tripPath(pts, trip, cursor), marker, 2.6, 1);
  }
  if (track) {
    const first = pts[trip.i0];
    ctx.beginPath();
    ctx.arc(screenX(first.x), screenY(first.y), 4.5, 0, 2 * Math.PI);
    ctx.fillStyle = "#fff";
    ctx.fill();
    ctx.strokeStyle = marker;
    ctx.lineWidth = 2;
    ctx.stroke();
  }
  if (cursor !== null) drawCursor(ctx, pts, trip, cursor);
}

function drawCursor(ctx: CanvasRenderingContext2D, pts: ScanPoint[], trip: Trip, i: number): void {
  const at = pts[i];
  const x = screenX(at.x);
  const y = screenY(at.y);
  // The beam's choice comes with the sonar pane.
  const beam = optionNumber("eBeam") || 47;
  const radius = ((at.d * Math.tan((beam * Math.PI) / 360)) / app.S!.step) * view.scale;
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
  ctx.save();
  ctx.translate(x, y);
  ctx.rotate(Math.atan2(-(at.y - from.y), at.x - from.x) + back);
  polygon(ctx, [10, 0, -7, -6, -4, 0, -7, 6]);
  ctx.fillStyle = cssVar("--accent");
  ctx.fill();
  ctx.strokeStyle = "#0f0f0f";
  ctx.lineWidth = 1.5;
  ctx.stroke();
  ctx.restore();
}

function polygon(ctx: CanvasRenderingContext2D, corners: readonly number[]): void {
  ctx.beginPath();
  for (let i = 0; i < corners.length; i += 2) ctx.lineTo(corners[i], corners[i + 1]);
  ctx.closePath();
}

const screenOf = (lat: number, lon: number): [number, number] => {
  const grid = app.S!;
  return [screenX((lon - grid.lon0) * grid.kx), screenY((lat - grid.lat0) * grid.ky)];
};

function drawTablet(ctx: CanvasRenderingContext2D): void {
  const fix = Sess.pos ?? AM.me;
  if (!fix || !Number.isFinite(fix.lat)) return;
  const [x, y] = screenOf(fix.lat, fix.lon);
  uprightAt(ctx, x, y, () => drawPersonMarker(ctx, x, y, 12));
}

function boatPosition(): [number, number] | null {
  const { boat } = Auto;
  if (boat && Date.now() - boat.t < BOAT_AGE) return [boat.lat, boat.lon];
  const fix = Live.on ? Live.last : null;
  return fix && Number.isFinite(fix.la) ? [fix.la, fix.lo] : null;
}

function drawBoat(ctx: CanvasRenderingContext2D): void {
  const position = boatPosition();
  if (!position) return;
  const [x, y] = screenOf(...position);
  const heading = Auto.st?.hdg;
  ctx.save();
  ctx.translate(x, y);
  if (heading !== undefined && Number.isFinite(heading)) ctx.rotate((heading * Math.PI) / 180);
  polygon(ctx, [0, -13, 9, 10, 0, 5, -9, 10]);
  ctx.fillStyle = "#e85d04";
  ctx.fill();
  ctx.strokeStyle = "#fff";
  ctx.lineWidth = 2.5;
  ctx.stroke();
  ctx.restore();
}

/** Ten corners, the tips and the notches in turn. */
const STAR = Array.from({ length: 10 }, (_, k) => {
  const angle = ((k * 36 - 90) * Math.PI) / 180;
  const r = k % 2 ? 6 : 14;
  return [r * Math.cos(angle), r * Math.sin(angle)];
}).flat();

function drawFeedingStars(ctx: CanvasRenderingContext2D): void {
  const spots = app.mapMode === "feed" ? app.S?._feed?.top : undefined;
  if (!spots) return;
  ctx.save();
  ctx.font = '800 10px "Archivo Variable", sans-serif';
  ctx.textAlign = "center";
  ctx.textBaseline = "alphabetic";
  ctx.lineWidth = 1.5;
  spots.forEach((spot, i) => {
    const x = screenX(spot.x);
    const y = screenY(spot.y);
    ctx.translate(x, y);
    polygon(ctx, STAR);
    ctx.fillStyle = "#ffc53d";
    ctx.fill();
    ctx.strokeStyle = "#5a3a00";
    ctx.stroke();
    ctx.fillStyle = "#3a2500";
    ctx.fillText(String(i + 1), 0, 3.5);
    ctx.translate(-x, -y);
  });
  ctx.restore();
}
