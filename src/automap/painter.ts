/** Paints the boat's map: tiles, the bottom's colours, then all other layers. */

import { attempt } from "../base/guard";
import { grownFont } from "../base/text-size";
import { AM } from "../boat/am";
import { texts } from "../texts";
import { drawGround, WATER } from "./ground";
import { boatMapLabels, boatMapLayers } from "./layers";

export function paintBoatMap(canvas: HTMLCanvasElement): void {
  const { width, height } = canvas.getBoundingClientRect();
  // A canvas that isn't laid out measures 0; AM then keeps its last size.
  if (!width || !height) return;
  const ratio = window.devicePixelRatio || 1;
  AM.W = width;
  AM.H = height;
  // Canvas sizes are whole numbers: 400.5 px at ratio 1.5 gives 601, not 600.75, which would
  // differ at each painting and clear the canvas again.
  const [w, h] = [Math.round(width * ratio), Math.round(height * ratio)];
  // Setting the size clears a canvas, and takes its time.
  if (canvas.width !== w || canvas.height !== h) Object.assign(canvas, { width: w, height: h });

  const ctx = canvas.getContext("2d", { alpha: false })!;
  if (!Number.isFinite(AM.lat0)) {
    ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
    tellWaiting(ctx);
    return;
  }
  drawGround(ctx, ratio);
  // Layers draw in CSS pixels, whatever transform drawGround has left.
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
  boatMapLabels.clear();
  for (const layer of boatMapLayers) {
    // Each layer's transform and styles end with it, so the next one starts from the same state.
    ctx.save();
    attempt("boat map: layer", () => layer.draw(ctx));
    ctx.restore();
  }
}

function tellWaiting(ctx: CanvasRenderingContext2D): void {
  ctx.fillStyle = WATER;
  ctx.fillRect(0, 0, AM.W, AM.H);
  ctx.font = grownFont('600 14px "Inter Variable", sans-serif');
  ctx.fillStyle = "#9ab";
  ctx.textAlign = "center";
  // The maximum width narrows long text to leave 8 px on either side.
  ctx.fillText(texts.automap.waiting, AM.W / 2, AM.H / 2, AM.W - 16);
}
