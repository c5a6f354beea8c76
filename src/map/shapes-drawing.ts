/** Outlines and names what stands out of the bottom: plateaus and humps in green, gullies in purple. */

import { app } from "../app/state";
import { type BottomShape, findShapes } from "../scan/shapes";
import { texts } from "../texts";
import { addSegments, mapPlacement, traceContours } from "./contours";
import { isOn } from "./options";
import { screenX, screenY, view } from "./view";

const RAISED = "#a3e635";
const GULLY = "#c084fc";
const OUTLINE_EDGE = "rgba(8, 14, 20, 0.6)";
const LABEL_BOX = "rgba(8, 14, 20, 0.88)";

export function drawShapes(ctx: CanvasRenderingContext2D): void {
  const raised = isOn("xPlat");
  const gullies = isOn("xChan");
  if (!raised && !gullies) return;
  const { plat, chan, Mp, Mc } = findShapes(app.grid!);
  ctx.save();
  if (raised) drawKind(ctx, plat, Mp, RAISED);
  if (gullies) drawKind(ctx, chan, Mc, GULLY);
  ctx.restore();
}

function drawKind(
  ctx: CanvasRenderingContext2D,
  shapes: BottomShape[],
  mask: Float32Array,
  colour: string,
): void {
  const { nx, ny } = app.grid!;
  // The outline runs halfway between the cells of a shape and the others: the only level between 0 and 1.
  const [outline] = traceContours(mask, nx, ny, 0.5, 0.5, 0.5);
  ctx.beginPath();
  addSegments(ctx, outline.segments, mapPlacement());
  ctx.lineCap = "round";
  ctx.lineWidth = 4;
  ctx.strokeStyle = OUTLINE_EDGE;
  ctx.stroke();
  ctx.lineWidth = 2;
  ctx.strokeStyle = colour;
  ctx.stroke();

  ctx.font = '700 11px "Inter Variable", sans-serif';
  ctx.textAlign = "center";
  for (const shape of shapes) {
    const x = screenX(shape.x);
    const y = screenY(shape.y);
    if (x < -40 || x > view.canvasW + 40 || y < -20 || y > view.canvasH + 20) continue;
    const text = shapeLabel(shape);
    const width = ctx.measureText(text).width + 10;
    ctx.fillStyle = LABEL_BOX;
    ctx.fillRect(x - width / 2, y - 9, width, 18);
    ctx.fillStyle = colour;
    ctx.fillText(text, x, y + 4);
  }
}

export function shapeLabel({ kind, h, area, L }: BottomShape): string {
  const words = texts.colours.shapes;
  const height = `${Math.round(h * 100)} cm`;
  if (kind === "gully") return `${words.gully} \u2212${height} · ${Math.round(L)} m`;
  if (kind === "plateau") return `${words.plateau} +${height} · ${Math.round(area)} m²`;
  return `${kind} +${height}`;
}
