/** The current pins on the bottom map, and the bottom under the ruler. */

import { app } from "../app/state";
import { drawAtOnce } from "../map/drawing-steps";
import { SteppedDrawing } from "../map/kept-drawing";
import { addOverlay, mapLabels } from "../map/layers";
import { uprightAt } from "../map/markers";
import { measuring } from "../map/measuring";
import { isOn } from "../map/option-values";
import { pointToScreen, view } from "../map/view";
import type { DepthGrid } from "../scan/grid";
import { drawPinMarker, images } from "./icons";
import { drawProfile } from "./profile";
import { kindOf } from "./store";

export function setUpPinLayer(): void {
  addOverlay({ order: 80, draw: drawPins });
  addOverlay({ order: 145, draw: drawMeasuredProfile });
}

/** More pins than this can't be drawn in every frame of a moving map. */
const MANY = 150;
/** Pins that are drawn in one step. */
const AT_ONCE = 50;

export const keptPins = new SteppedDrawing(drawEachPin);

/**
 * While the map rests, the pins are copied from a cache. On a moving map they are drawn anew, to keep their size and
 * stay upright, unless there are too many.
 */
function drawPins(ctx: CanvasRenderingContext2D): void {
  const count = app.currentPins.length;
  if (!count) return;
  for (const { la, lo } of app.currentPins) mapLabels.takePin(...pointToScreen(la, lo));
  if (keptPins.renew(`${view.mapRotation} ${images.arrived}`) || count > MANY) keptPins.copyTo(ctx);
  else drawAtOnce(drawEachPin(ctx));
}

function* drawEachPin(ctx: CanvasRenderingContext2D): Generator<void> {
  for (const [i, pin] of app.currentPins.entries()) {
    if (i && i % AT_ONCE === 0) yield;
    const [x, y] = pointToScreen(pin.la, pin.lo);
    if (x < -30 || y < -40 || x > view.canvasW + 30 || y > view.canvasH + 30) continue;
    uprightAt(ctx, x, y, () => drawPinMarker(ctx, x, y, kindOf(pin), String(i + 1), true));
  }
}

/** The bottom under the ruler: by the option, or always when a tool laid the line. */
function drawMeasuredProfile(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  if (!measuring.on || measuring.points.length < 2 || !(isOn("optProf") || measuring.byTool)) return;
  drawProfile(ctx, grid);
}
