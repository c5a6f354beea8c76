/** The strip under the map that explains its colours. */

import { pageDrawing } from "../app/page-drawing";
import { app } from "../app/state";
import { byId, cssVar } from "../base/dom";
import { news } from "../base/operation";
import { cssColour } from "./colour-scale";
import { showModeHelp } from "./mode-help";
import { type Legend, mapModes } from "./mode-table";
import { palettesOf } from "./palettes";

/** Height of the strip and of its colours, and where the labels begin. */
const HEIGHT = 30;
const BAR = 12;
const LABEL_TOP = 16;
/** Width of a canvas that isn't laid out. */
const WIDTH = 300;

/** The map shows another mode, other colours or another grid: what else follows them changes now. */
export const legendDrawn = news();

export const drawLegend = pageDrawing("drawLegend", () => {
  const mode = app.mapMode;
  paint(byId<HTMLCanvasElement>("leg"), mapModes[mode].legend(palettesOf(mode), app.grid));
  showModeHelp(mode);
  legendDrawn();
});

function paint(canvas: HTMLCanvasElement, legend: Legend | null): void {
  const ratio = window.devicePixelRatio || 1;
  const width = canvas.clientWidth || WIDTH;
  // Setting the size also clears the canvas.
  canvas.width = Math.round(width * ratio);
  canvas.height = Math.round(HEIGHT * ratio);
  if (!legend) return;
  const ctx = canvas.getContext("2d")!;
  ctx.scale(ratio, ratio);

  const { colours, labels } = legend;
  const boxes = typeof colours !== "function";
  const part = width / labels.length;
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
  ctx.font = '500 11px "JetBrains Mono Variable", monospace';
  ctx.textBaseline = "top";
  // On a phone a long label is squeezed, else it would cover its neighbours. At the ends of a ramp half of it is pushed in.
  const room = boxes ? part - 4 : (width / (labels.length - 1) - 4) / 1.5;
  labels.forEach((label, i) => {
    const middle = boxes ? (i + 0.5) * part : (i / (labels.length - 1)) * (width - 1);
    const taken = Math.min(room, ctx.measureText(label).width);
    ctx.fillText(label, Math.max(0, Math.min(width - taken, middle - taken / 2)), LABEL_TOP, room);
  });
}
