/** The strip under the map that explains its colours. */

import { pageDrawing } from "../app/page-drawing";
import { app } from "../app/state";
import { byId, cssVar } from "../base/dom";
import { news } from "../base/operation";
import { grownFont, textSize } from "../base/text-size";
import { cssColour } from "./colour-scale";
import { type Legend, mapModes } from "./mode-table";
import { palettesOf } from "./palettes";

/** Height of the colours, and where the labels begin. */
const BAR = 12;
const LABEL_TOP = 16;
const LINE = 12;
const FONT = '500 11px "JetBrains Mono Variable", monospace';
/** Width used while the canvas isn't laid out. */
const WIDTH = 300;

/** Event: the map shows another mode, other colours or another grid. */
export const legendDrawn = news();

export const drawLegend = pageDrawing("drawLegend", () => {
  const mode = app.mapMode;
  paint(byId<HTMLCanvasElement>("leg"), mapModes[mode].legend(palettesOf(mode), app.grid));
  legendDrawn();
});

function paint(canvas: HTMLCanvasElement, legend: Legend | null): void {
  const ratio = window.devicePixelRatio || 1;
  const width = canvas.clientWidth || WIDTH;
  const ctx = canvas.getContext("2d")!;
  ctx.font = grownFont(FONT);
  const { colours, labels } = legend ?? { colours: [], labels: [] };
  const boxes = typeof colours !== "function";
  const part = width / labels.length;
  // The first and last label of a ramp are moved inwards by half their width.
  const space = boxes ? part - 4 : (width / (labels.length - 1) - 4) / 1.5;
  const written = labels.map((label) => (boxes ? linesOf(label, space, ctx) : [label]));
  const lineHeight = LINE * textSize();
  const height = LABEL_TOP + 2 + lineHeight * Math.max(1, ...written.map((lines) => lines.length));
  canvas.style.height = `${height}px`;
  // Setting the size also clears the canvas.
  canvas.width = Math.round(width * ratio);
  canvas.height = Math.round(height * ratio);
  if (!legend) return;
  ctx.scale(ratio, ratio);

  if (boxes) {
    colours.forEach((colour, i) => {
      ctx.fillStyle = cssColour(colour);
      ctx.fillRect(i * part, 0, part - 1, BAR);
    });
  } else {
    for (let x = 0; x < width; x++) {
      ctx.fillStyle = cssColour(colours(x / (width - 1)));
      ctx.fillRect(x, 0, 1, BAR);
    }
  }

  ctx.fillStyle = cssVar("--muted");
  ctx.font = grownFont(FONT);
  ctx.textBaseline = "top";
  written.forEach((lines, i) => {
    const middle = boxes ? (i + 0.5) * part : (i / (labels.length - 1)) * (width - 1);
    lines.forEach((line, row) => {
      const taken = Math.min(space, ctx.measureText(line).width);
      const left = Math.max(0, Math.min(width - taken, middle - taken / 2));
      ctx.fillText(line, left, LABEL_TOP + lineHeight * row, space);
    });
  });
}

/** Wraps a long label. A word that is wider than the label's space is squeezed when it is written. */
function linesOf(label: string, space: number, ctx: CanvasRenderingContext2D): string[] {
  const lines: string[] = [];
  for (const word of label.split(" ")) {
    const longer = lines.length ? `${lines[lines.length - 1]} ${word}` : word;
    if (lines.length && ctx.measureText(longer).width <= space) lines[lines.length - 1] = longer;
    else lines.push(word);
  }
  return lines;
}
