/** The overlay pass: over the composed picture everything that moves or changes more often than the map itself. */

import { pageDrawing } from "../app/page-drawing";
import { app } from "../app/state";
import { Tablet } from "../app/tablet";
import { ageOf, steadyNow } from "../base/clock";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import type { DepthGrid } from "../scan/grid";
import { composeOn, compositeKey, drawMoved, mapComposite } from "./composite";
import { drawnInSteps, inOneGo } from "./drawing-steps";
import { addOverlay, mapLabels, overlays } from "./layers";
import { drawBoatMarker, drawPersonMarker, polygon, uprightAt } from "./markers";
import { drawScanLabels, drawScanOutline } from "./outlines";
import { drawMeasuring, drawReadouts } from "./read-out";
import { drawTrip } from "./trip-layer";
import { pointToScreen, screenX, screenY, view } from "./view";

/** An older position of the boat isn't shown, in ms. */
const BOAT_AGE = 15_000;
const BOAT_CHECK = 1000;

let isBoatShown = false;

export function setUpOverlays(): void {
  drawnInSteps.also(compose);
  addOverlay({ order: 10, draw: drawTrip });
  addOverlay({ order: 12, draw: drawScanOutline });
  addOverlay({ order: 50, draw: drawTablet });
  addOverlay({ order: 60, draw: drawBoat });
  addOverlay({ order: 90, draw: drawMeasuring });
  addOverlay({ order: 140, draw: drawFeedingStars });
  // The pins (80), the ways from the swim (120) and the bottom's shapes (122) matter more.
  addOverlay({ order: 125, draw: drawScanLabels });
  // The line's profile (145) and the labels of other lines would cover its figures.
  addOverlay({ order: 150, draw: drawReadouts });
  // There is no event when the boat is lost.
  setInterval(() => isBoatShown && !boatPosition() && compose(), BOAT_CHECK);
}

/** Paints the map: its picture as it is, and the overlays. */
export const compose = pageDrawing("compose", () => inOneGo(paint));

function paint(): void {
  const { grid } = app;
  // Until a new grid has a picture, the map shows the last one.
  if (!grid || !composeOn(grid)) return;
  const ctx = view.mapCtx;
  // Replaces the last frame, also where the picture doesn't reach.
  ctx.globalCompositeOperation = "copy";
  drawMoved(ctx, mapComposite!, compositeKey!);
  ctx.globalCompositeOperation = "source-over";
  mapLabels.clear();
  for (const layer of overlays) layer.draw(ctx, grid);
}

function drawTablet(ctx: CanvasRenderingContext2D): void {
  const { fix } = Tablet;
  if (!fix) return;
  const [x, y] = pointToScreen(fix.lat, fix.lon);
  uprightAt(ctx, x, y, () => drawPersonMarker(ctx, x, y, 12));
}

function boatPosition(): [number, number] | null {
  const { boat } = Auto;
  if (boat && ageOf(boat.t) < BOAT_AGE) return [boat.lat, boat.lon];
  const fix = Live.on ? Live.last : null;
  const isFresh = steadyNow() - (fix?.tPos ?? Number.NEGATIVE_INFINITY) < BOAT_AGE;
  return fix && isFresh ? [fix.la, fix.lo] : null;
}

function drawBoat(ctx: CanvasRenderingContext2D): void {
  const position = boatPosition();
  isBoatShown = position !== null;
  if (!position) return;
  const heading = Auto.st?.hdg ?? 0;
  drawBoatMarker(
    ctx,
    ...pointToScreen(...position),
    Number.isFinite(heading) ? (heading * Math.PI) / 180 : 0,
  );
}

/** Ten corners, the tips and the notches in turn. */
const STAR = Array.from({ length: 10 }, (_, k) => {
  const angle = ((k * 36 - 90) * Math.PI) / 180;
  const r = k % 2 ? 6 : 14;
  return [r * Math.cos(angle), r * Math.sin(angle)];
}).flat();

function drawFeedingStars(ctx: CanvasRenderingContext2D, { _feed }: DepthGrid): void {
  const spots = app.mapMode === "feed" ? _feed?.top : undefined;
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
