/** Short texts in a box on a canvas: they stay legible over any map and any sonar picture, in both themes. */

import { grownFont, textSize } from "./text-size";

/** The box of most labels. */
export const LABEL_BOX = "rgba(15,15,15,.85)";
/** Line height at the usual text size, in pixels. */
const LINE = 17;

export interface LabelLook {
  font: string;
  ink: string;
  box: string;
  /** Space left and right of the text. */
  pad: number;
  /** Height of a box with one line. */
  height: number;
}

/** The box ends at x, is centred on it, or begins there. */
type LabelSide = -1 | 0 | 1;

/** Width and height of the box that the text will have. */
export function labelSize(ctx: CanvasRenderingContext2D, text: string, look: LabelLook): [number, number] {
  const lines = text.split("\n");
  ctx.save();
  ctx.font = grownFont(look.font);
  const width = Math.max(...lines.map((line) => ctx.measureText(line).width));
  ctx.restore();
  return [width + 2 * look.pad, (look.height + (lines.length - 1) * LINE) * textSize()];
}

/** `y` is the middle of the box. A line break begins a new line. */
export function drawLabel(
  ctx: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  look: LabelLook,
  side: LabelSide = 0,
): void {
  const [width, height] = labelSize(ctx, text, look);
  const middle = x + (side * width) / 2;
  ctx.save();
  ctx.fillStyle = look.box;
  ctx.fillRect(middle - width / 2, y - height / 2, width, height);
  ctx.fillStyle = look.ink;
  ctx.font = grownFont(look.font);
  ctx.textAlign = "center";
  ctx.textBaseline = "middle";
  const lines = text.split("\n");
  lines.forEach((line, i) => {
    ctx.fillText(line, middle, y + (i - (lines.length - 1) / 2) * LINE * textSize());
  });
  ctx.restore();
}
