/** The marks of what was found in the sonar: a fish in the colour of its size, and a warning sign for a snag. */

import { drawLabel, type LabelLook } from "../base/canvas-label";
import { U, withComma } from "../base/units";
import { polygon } from "../map/markers";
import { fishColours } from "./layout";

const INK = "#1a1a1a";
const SIZES = [5, 7, 9];
const LABEL = { font: '600 10px "JetBrains Mono Variable", monospace', pad: 3, height: 14 };
const FISH_LABEL: LabelLook = { ...LABEL, ink: "#fff", box: "rgba(10,20,25,.75)" };
const SNAG_LABEL: LabelLook = { ...LABEL, ink: "#facc15", box: "rgba(10,20,25,.8)" };
const TRIANGLE = [0, -8, 8, 6, -8, 6];

/** The labels of both stand to the right, or to the left where there is no space. */
export function drawFishGlyph(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  sz: 0 | 1 | 2,
  label: string,
  left = false,
): void {
  const r = SIZES[sz];
  ctx.save();
  ctx.translate(x, y);
  ctx.beginPath();
  ctx.ellipse(0, 0, 1.25 * r, 0.62 * r, 0, 0, 2 * Math.PI);
  ctx.moveTo(-1.1 * r, 0);
  ctx.lineTo(-1.9 * r, -0.65 * r);
  ctx.lineTo(-1.9 * r, 0.65 * r);
  ctx.closePath();
  ctx.fillStyle = fishColours[sz];
  ctx.fill();
  ctx.strokeStyle = INK;
  ctx.lineWidth = 1.3;
  ctx.stroke();
  ctx.beginPath();
  ctx.arc(0.6 * r, -0.12 * r, 1.2, 0, 2 * Math.PI);
  ctx.fillStyle = INK;
  ctx.fill();
  ctx.restore();
  if (label) drawLabel(ctx, label, left ? x - 2 * r : x + 1.4 * r, y, FISH_LABEL, left ? -1 : 1);
}

export function drawSnagMark(
  ctx: CanvasRenderingContext2D,
  x: number,
  y: number,
  label: string,
  left = false,
): void {
  ctx.save();
  ctx.translate(x, y);
  polygon(ctx, TRIANGLE);
  ctx.fillStyle = "#facc15";
  ctx.fill();
  ctx.strokeStyle = INK;
  ctx.lineWidth = 1.5;
  ctx.stroke();
  ctx.fillStyle = INK;
  ctx.font = '900 10px "Inter Variable", sans-serif';
  ctx.textAlign = "center";
  ctx.textBaseline = "alphabetic";
  ctx.fillText("!", 0, 4.5);
  ctx.restore();
  if (label) drawLabel(ctx, label, left ? x - 10 : x + 10, y, SNAG_LABEL, left ? -1 : 1);
}

export const snagHeight = (h: number) => withComma(U.d(h, 1));
