/** The strip under the map that explains its colours. */

import { pageDrawing } from "../app/page-drawing";
import { app, type MapMode } from "../app/state";
import { byId, cssVar } from "../base/dom";
import { news } from "../base/operation";
import { heightText, U } from "../base/units";
import type { DepthGrid } from "../scan/grid";
import { texts } from "../texts";
import { showModeHelp } from "./mode-help";
import { bottomTypes, depthColours, depthStretch } from "./mode-layer";
import { type Colour, cssColour, type Palette, paletteAt, palettesOf } from "./palettes";

/** Height of the strip and of its colours, and where the labels begin. */
const HEIGHT = 30;
const BAR = 12;
const LABEL_TOP = 16;
/** Width of a canvas that isn't laid out. */
const WIDTH = 300;
const DEPTH_TICKS = [0, 0.2, 0.4, 0.6, 0.8, 1];

interface Legend {
  /** One box a class, or the colour at a share of the width. */
  colours: Colour[] | ((share: number) => Colour);
  /** Under the boxes, or spread evenly from end to end. */
  labels: string[];
}

/** The map shows another mode, other colours or another grid: what else follows them changes now. */
export const legendDrawn = news();

export const drawLegend = pageDrawing("drawLegend", () => {
  const mode = app.mapMode;
  paint(byId<HTMLCanvasElement>("leg"), legendOf(mode, app.grid));
  showModeHelp(mode);
  legendDrawn();
});

/** Null where depths would be shown and there are none. */
function legendOf(mode: MapMode, grid: DepthGrid | null): Legend | null {
  const words = texts.colours.legend;
  const palettes = palettesOf(mode);
  const along = (palette: Palette) => (share: number) => paletteAt(palette, share);
  switch (mode) {
    case "slope":
      return { colours: palettes.slopeClasses.map(({ colour }) => colour), labels: texts.map.slopes };
    case "type": {
      const classes = bottomTypes();
      return { colours: classes.map(({ colour }) => colour), labels: classes.map(({ label }) => label) };
    }
    case "hard":
      return { colours: along(palettes.hardPalette), labels: [words.soft, words.hard] };
    case "weed":
      return { colours: along(palettes.weedPalette), labels: [words.clean, words.weed] };
    case "feed":
      return { colours: along(palettes.feedPalette), labels: [words.lessSuitable, words.best] };
    case "mud": {
      const about = (metres: number) => (grid?.mz ? ` ~${heightText(Math.max(0, metres))}` : "");
      return {
        colours: (share) => paletteAt(palettes.hardPalette, 1 - share),
        labels: [words.thin + about(grid?.mzlo ?? 0), words.thick + about(grid?.mzhi ?? 0)],
      };
    }
    default: {
      if (!grid) return null;
      const { lo, inv } = depthStretch(grid);
      if (Number.isNaN(lo)) return null;
      const colourOf = depthColours(grid, mode);
      return {
        colours: (share) => colourOf(inv(share)),
        labels: DEPTH_TICKS.map((share) => U.d(inv(share), 2)),
      };
    }
  }
}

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
