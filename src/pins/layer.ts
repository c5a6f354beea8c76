/** The current pins on the bottom map, and what the map's popups offer for points and pins. */

import { app } from "../app/state";
import { KeptDrawing, mapRests } from "../map/kept-drawing";
import { addOverlay } from "../map/layers";
import { uprightAt } from "../map/markers";
import { measuring } from "../map/measuring";
import { isOn } from "../map/options";
import { placeToScreen, view } from "../map/view";
import { drawPinMarker } from "./icons";
import { drawProfile } from "./profile";
import { kindOf } from "./store";

export function setUpPinLayer(): void {
  addOverlay({ place: 80, draw: drawPins });
  addOverlay({ place: 95, draw: drawMeasuredProfile });
}

let kept: KeptDrawing | null = null;

/** While the map rests they are copied. On a moving one they keep their size, and stay upright. */
function drawPins(ctx: CanvasRenderingContext2D): void {
  if (!app.currentPins.length) return;
  if (!mapRests()) {
    drawEachPin(ctx);
    return;
  }
  kept ??= new KeptDrawing();
  const content = String(view.mapRotation);
  if (!kept.shows(content)) {
    kept.begin(content);
    drawEachPin(kept.ctx);
  }
  kept.copyTo(ctx);
}

function drawEachPin(ctx: CanvasRenderingContext2D): void {
  app.currentPins.forEach((pin, i) => {
    const [x, y] = placeToScreen(pin.la, pin.lo);
    if (x < -30 || y < -40 || x > view.canvasW + 30 || y > view.canvasH + 30) return;
    uprightAt(ctx, x, y, () => drawPinMarker(ctx, x, y, kindOf(pin), String(i + 1), true));
  });
}

/** The bottom under the ruler: by the option, or always when a tool laid the line. */
function drawMeasuredProfile(ctx: CanvasRenderingContext2D): void {
  if (!measuring.on || measuring.points.length < 2 || !(isOn("optProf") || measuring.byTool)) return;
  drawProfile(ctx);
}
