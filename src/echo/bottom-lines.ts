/** Lines over the sonar picture that follow the bottom: its hardness, and the second echo far below it. */

import { drawLabel, type LabelLook } from "../base/canvas-label";
import { cssColour, type Palette, paletteAt } from "../map/colour-scale";
import { echoHardPalette } from "../map/palettes";
import { texts } from "../texts";
import type { PaneView } from "./pane-view";

/** Pixels, and columns of the picture, from point to point. */
const STEP = 2;
const UNKNOWN = "#bbb";

/** Number of shades: neighbouring ones look the same, and with fewer the line is drawn in fewer pieces. */
const SHADES = 48;
let shades: string[] = [];
let shadesOf: Palette | null = null;

function shadeOf(hardness: number): string {
  const palette = echoHardPalette();
  if (shadesOf !== palette) {
    shadesOf = palette;
    shades = Array.from({ length: SHADES + 1 }, (_, i) => cssColour(paletteAt(palette, i / SHADES)));
  }
  if (Number.isNaN(hardness)) return UNKNOWN;
  return shades[Math.round(Math.min(1, Math.max(0, hardness)) * SHADES)];
}

export function drawHardness(ctx: CanvasRenderingContext2D, view: PaneView): void {
  const { colB, colH } = view.state;
  const y = (x: number) => {
    const column = view.columnAt(x);
    return view.yAt(colB[column], column);
  };
  // Begin outside the view, or the line's round ends would show at the edge.
  const left = Math.max(0, STEP * Math.floor(view.left / STEP - 2));
  const right = Math.min(view.pw, view.right + 2 * STEP);
  ctx.save();
  ctx.lineCap = "round";
  ctx.lineJoin = "round";
  ctx.beginPath();
  for (let x = left; x <= right; x += STEP) ctx.lineTo(x, y(x));
  ctx.strokeStyle = "rgba(255,255,255,.75)";
  ctx.lineWidth = 5.5;
  ctx.stroke();

  ctx.lineWidth = 3.5;
  let shade = "";
  ctx.beginPath();
  for (let x = left + STEP; x <= right; x += STEP) {
    const next = shadeOf(colH[view.columnAt(x)]);
    if (next !== shade) {
      if (shade) ctx.stroke();
      shade = next;
      ctx.strokeStyle = shade;
      ctx.beginPath();
      ctx.moveTo(x - STEP, y(x - STEP));
    }
    ctx.lineTo(x, y(x));
  }
  ctx.stroke();
  ctx.restore();
}

const STRONG = 0.45;
const WEAK_DASH = [6, 5];
const OUTLINE = "rgba(0,0,0,.7)";

/** Solid where the echo is strong, dashed where it is weak. */
export function drawSecondEcho(ctx: CanvasRenderingContext2D, view: PaneView): void {
  const { colB, colE2 } = view.state;
  if (!colE2) return;
  const strong = new Path2D();
  const weak = new Path2D();
  let run: Path2D | null = null;
  let lastX = 0;
  let lastY = 0;
  // Begin at the first column even if only a part is drawn, so that the dashes of all parts meet.
  const end = view.columnAt(view.right) + 2 * STEP;
  for (let i = 0; i < Math.min(end, colE2.length); i += STEP) {
    const x = ((i + 0.5) / colE2.length) * view.pw;
    const y = view.yAt(2 * colB[i], i);
    if (Number.isNaN(colE2[i]) || y > view.ph) {
      run = null;
      continue;
    }
    const path = colE2[i] > STRONG ? strong : weak;
    if (!run) path.moveTo(x, y);
    else {
      // Where the strength changes, the lines stay joined.
      if (path !== run) path.moveTo(lastX, lastY);
      path.lineTo(x, y);
    }
    run = path;
    lastX = x;
    lastY = y;
  }
  ctx.save();
  strokeTwice(ctx, strong, "#4ade80", 3);
  ctx.setLineDash(WEAK_DASH);
  strokeTwice(ctx, weak, "#f5f5f5", 2);
  ctx.restore();
}

/** The line, two pixels wider in black below it. */
function strokeTwice(ctx: CanvasRenderingContext2D, path: Path2D, colour: string, width: number): void {
  ctx.strokeStyle = OUTLINE;
  ctx.lineWidth = width + 2;
  ctx.stroke(path);
  ctx.strokeStyle = colour;
  ctx.lineWidth = width;
  ctx.stroke(path);
}

const SECOND_LABEL: LabelLook = {
  font: '600 10px "Inter Variable", sans-serif',
  ink: "#d1fae5",
  box: "rgba(15,15,15,.8)",
  pad: 4,
  height: 14,
};
const LABEL_SPACE = 64;

/** Names the second echo where it begins in the window. */
export function drawSecondEchoLabel(ctx: CanvasRenderingContext2D, view: PaneView): void {
  const { colB, colE2 } = view.state;
  if (!colE2) return;
  for (let i = 0; i < colE2.length; i += STEP) {
    const y = view.yAt(2 * colB[i], i);
    if (Number.isNaN(colE2[i]) || y > view.ph) continue;
    const x = Math.min((i / colE2.length) * view.pw + 4, view.pw - LABEL_SPACE);
    drawLabel(ctx, texts.echo.secondEcho, x, Math.max(12, y - 12), SECOND_LABEL, 1);
    return;
  }
}
