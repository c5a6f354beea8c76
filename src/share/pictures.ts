/** The parts of a picture of the map: colours, contours, depths in figures, a legend, and text that fits. */

import { app, type MapMode } from "../app/state";
import { U } from "../base/units";
import { depthContours } from "../map/contours";
import { depthColours, depthStretch } from "../map/depth-colours";
import { computeModeLayer } from "../map/mode-layer";
import { pixelsOf } from "../map/mode-pixels";
import { palettesOf } from "../map/palettes";
import type { DepthGrid, StretchCurve } from "../scan/grid";

export const FONT = "system-ui,-apple-system,Segoe UI,Roboto,sans-serif";
const [TOP, BOTTOM] = ["#0a1f2e", "#14506a"];
const LARGEST_FACTOR = 8;
/**
 * Tried from small to large, so they must stay in ascending order.
 */
const LEGEND_STEPS = [0.25, 0.5, 1, 2, 5, 10, 20, 50];

/** Where the middle of a cell lies in the picture. */
export type CellMapper = (column: number, row: number) => readonly [x: number, y: number];

/**
 * The size is set before the smoothing, because a canvas that changes its size resets its context.
 */
export function newPicture(width: number, height: number): CanvasRenderingContext2D {
  const canvas = Object.assign(document.createElement("canvas"), { width, height });
  const ctx = canvas.getContext("2d")!;
  ctx.imageSmoothingQuality = "high";
  return ctx;
}

/** The background of shared pictures and films: deep water. */
export function fillSea(ctx: CanvasRenderingContext2D): void {
  const { width, height } = ctx.canvas;
  const sea = ctx.createLinearGradient(0, 0, 0, height);
  sea.addColorStop(0, TOP);
  sea.addColorStop(1, BOTTOM);
  ctx.fillStyle = sea;
  ctx.fillRect(0, 0, width, height);
}

/** The grid in the colours of a mode, north up, its longer side as near to `target` pixels as a whole factor comes. */
export function mapImg(grid: DepthGrid, mode: MapMode, target: number): HTMLCanvasElement {
  const { nx, ny } = grid;
  // One pixel a cell at first: putImageData ignores scaling, so the enlargement needs a second
  // canvas and drawImage.
  const picture = newPicture(nx, ny);
  picture.putImageData(new ImageData(pixelsOf(grid, computeModeLayer(grid, mode)), nx, ny), 0, 0);
  // With 400 by 300 cells and a target of 3000, 7.5 is cut to 7, which gives 2800 by 2100 pixels.
  // A grid longer than the target keeps the factor 1, so the picture can exceed the target.
  const factor = Math.max(1, Math.min(LARGEST_FACTOR, Math.floor(target / Math.max(nx, ny))));
  const large = newPicture(nx * factor, ny * factor);
  large.drawImage(picture.canvas, 0, 0, nx * factor, ny * factor);
  return large.canvas;
}

/**
 * The segments are a flat list with four numbers a line: column and row of its start, then of its
 * end. All lines of an entry go into one path with a single stroke, so the half-transparent colour
 * doesn't darken where they meet.
 */
export function contourDraw(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  cell: CellMapper,
  width: number,
): void {
  ctx.save();
  Object.assign(ctx, { lineJoin: "round", lineCap: "round", strokeStyle: "rgba(10,25,30,.6)" });
  for (const { bold, segments } of depthContours(grid)) {
    ctx.beginPath();
    for (let i = 0; i < segments.length; i += 4) {
      ctx.moveTo(...cell(segments[i], segments[i + 1]));
      ctx.lineTo(...cell(segments[i + 2], segments[i + 3]));
    }
    ctx.lineWidth = bold ? 2 * width : width;
    ctx.stroke();
  }
  ctx.restore();
}

/** Depths in the user's unit, where there is bottom all around them; `size` is a cell's, in pixels. */
export function numsDraw(
  ctx: CanvasRenderingContext2D,
  { nx, ny, z }: DepthGrid,
  cell: CellMapper,
  size: number,
  font: number,
  lowest = Number.POSITIVE_INFINITY,
): void {
  // Distance between figures, in cells. A font of 36 on cells of 7 pixels gives 165.6 / 7, so 24
  // cells; `around` is then a quarter of that, held to 3.
  const apart = Math.max(3, Math.round((font * 4.6) / size));
  const around = Math.max(1, Math.min(3, Math.round(apart / 4)));
  // Tests the cell itself and eight others `around` cells away, not those between. A place over
  // the edge counts as no bottom, which keeps figures off the border of the grid.
  const isInside = (column: number, row: number) => {
    for (const dy of [-around, 0, around]) {
      for (const dx of [-around, 0, around]) {
        const [x, y] = [column + dx, row + dy];
        if (x < 0 || y < 0 || x >= nx || y >= ny || Number.isNaN(z[y * nx + x])) return false;
      }
    }
    return true;
  };
  ctx.save();
  Object.assign(ctx, {
    font: `700 ${font}px ${FONT}`,
    textAlign: "center",
    textBaseline: "middle",
    lineJoin: "round",
    lineWidth: Math.max(3, font * 0.28),
    strokeStyle: "rgba(0,0,0,.65)",
    fillStyle: "#fff",
  });
  // Starts half a distance in, so 24 cells apart means the columns 12, 36, 60 and so on.
  for (let row = apart >> 1; row < ny; row += apart) {
    for (let column = apart >> 1; column < nx; column += apart) {
      if (!isInside(column, row)) continue;
      const [x, y] = cell(column, row);
      // Keeps the figures clear of whatever the caller draws from `lowest` down; the default of
      // infinity leaves none out.
      if (y > lowest - font) continue;
      const text = U.n(z[row * nx + column], 1);
      // The outline goes first, or its inner half would cover the white digits.
      ctx.strokeText(text, x, y);
      ctx.fillText(text, x, y);
    }
  }
  ctx.restore();
}

/** The colours from shallow to deep, along the map's own scale. */
export function colourBar(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  x: number,
  top: number,
  width: number,
  height: number,
  mode = app.mapMode,
  { inv } = depthStretch(grid),
): void {
  const colourOf = depthColours(grid, palettesOf(mode).depthPalette);
  for (let i = 0; i < width; i++) {
    // `inv` turns a share of the bar's length, 0 at the left and 1 at the last column, back into a
    // depth, so the bar is stretched as the scale is.
    const [red, green, blue] = colourOf(inv(i / (width - 1))).map(Math.round);
    ctx.fillStyle = `rgb(${red},${green},${blue})`;
    // Wider than the step of one pixel, so no gaps show between the columns when `x` is a
    // fraction.
    ctx.fillRect(x + i, top, 1.5, height);
  }
}

/** In a white strip of this height. */
export function legend(
  ctx: CanvasRenderingContext2D,
  grid: DepthGrid,
  x: number,
  top: number,
  width: number,
  height: number,
  mode = app.mapMode,
  scale: StretchCurve = depthStretch(grid),
): void {
  // `t` gives the place of a depth on the bar from 0 to 1, the reverse of the `inv` that colourBar
  // uses. Both must come from the same scale, or the figures wouldn't match the colours.
  const { lo, hi, t } = scale;
  const bar = Math.round(height * 0.2);
  const bottom = top + Math.round(height * 0.2) + bar;
  const font = Math.round(height * 0.26);
  colourBar(ctx, grid, x, bottom - bar, width, bar, mode, scale);
  // The smallest step that cuts the range into six parts or fewer: a range of 14 gives 7 parts
  // with 2, so it takes 5. Ranges above 300 fall back to 50.
  const step = LEGEND_STEPS.find((size) => (hi - lo) / size <= 6) ?? LEGEND_STEPS[LEGEND_STEPS.length - 1];
  const decimals = step < 1 || U.ft ? 1 : 0;
  ctx.fillStyle = "#222";
  ctx.font = `600 ${font}px ${FONT}`;
  ctx.textBaseline = "alphabetic";
  ctx.textAlign = "center";
  let last = Number.NEGATIVE_INFINITY;
  // Begins at the first multiple of the step within the range: 1.3 with a step of 0.5 begins at
  // 1.5. The 1e-9 at both ends keeps a multiple that rounding errors push just outside.
  for (let depth = Math.ceil(lo / step - 1e-9) * step; depth <= hi + 1e-9; depth += step) {
    const at = x + t(depth) * (width - 1);
    // A stretched scale can crowd its figures. `last` is the last one drawn, not the last one
    // tried, so a skipped figure doesn't hold back the next.
    if (at - last < 2.6 * font) continue;
    ctx.fillRect(at - 1, bottom, 2, Math.round(bar * 0.4));
    ctx.fillText(U.n(depth, decimals), at, bottom + font * 1.35);
    last = at;
  }
  ctx.textAlign = "left";
  ctx.fillText(U.l(), x + width + font * 0.6, bottom + font * 0.2);
}

export function withLegend(
  picture: HTMLCanvasElement,
  grid: DepthGrid,
  mode = app.mapMode,
  scale?: StretchCurve,
): HTMLCanvasElement {
  const { width, height } = picture;
  // A picture 2800 pixels wide gets a strip of 168; 64 is the least, for widths up to about 1066.
  const strip = Math.round(Math.max(64, width * 0.06));
  const ctx = newPicture(width, height + strip);
  ctx.fillStyle = "#fff";
  ctx.fillRect(0, 0, width, height + strip);
  ctx.drawImage(picture, 0, 0);
  // A missing `scale` is passed on as undefined, so that legend's own default takes effect.
  legend(ctx, grid, Math.round(width * 0.04), height, Math.round(width * 0.5), strip, mode, scale);
  return ctx.canvas;
}

export interface TextLook {
  /** Widest that the text may be, in pixels. */
  maxWidth: number;
  /**
   * The size to begin with; fitText may go below it.
   */
  size: number;
  weight: number;
  color: string;
  align?: CanvasTextAlign;
}

/** One line, in smaller letters where it is too long. */
export function fitText(
  ctx: CanvasRenderingContext2D,
  text: string,
  x: number,
  y: number,
  look: TextLook,
): void {
  const { maxWidth, weight, color, align = "left" } = look;
  let { size } = look;
  const write = () => {
    ctx.font = `${weight} ${size}px ${FONT}`;
  };
  write();
  // Goes down in steps of 2 and stops before 12: from 20 it ends at 14, from 17 at 13. Text that
  // is still too wide then is drawn as it is.
  while (ctx.measureText(text).width > maxWidth && size - 2 > 12) {
    size -= 2;
    write();
  }
  ctx.fillStyle = color;
  ctx.textAlign = align;
  ctx.textBaseline = "alphabetic";
  ctx.fillText(text, x, y);
}

/** The part of a picture that isn't empty, with a margin around it; the whole picture when all of it is empty. */
export function croppedTo(
  { canvas }: CanvasRenderingContext2D,
  isContent: (pixels: Uint8ClampedArray, at: number) => boolean,
  margin: number,
): [x: number, y: number, width: number, height: number] {
  const { width, height } = canvas;
  const pixels = canvas.getContext("2d")!.getImageData(0, 0, width, height).data;
  // The edges start crossed over, so the first content sets all four, and edges that are still
  // crossed mean that nothing was found.
  let [left, top, right, bottom] = [width, height, 0, 0];
  // Reading every second pixel of every second row takes a quarter of the work; the margin makes
  // up for an edge missed by one pixel.
  for (let y = 0; y < height; y += 2) {
    for (let x = 0; x < width; x += 2) {
      if (!isContent(pixels, 4 * (y * width + x))) continue;
      left = Math.min(left, x);
      right = Math.max(right, x);
      top = Math.min(top, y);
      bottom = Math.max(bottom, y);
    }
  }
  if (right <= left || bottom <= top) return [0, 0, width, height];
  // The margin is a share of the longer side: content of 400 by 200 with 0.1 gets 40 pixels on all
  // sides, less where the canvas ends.
  const space = Math.round(Math.max(right - left, bottom - top) * margin);
  left = Math.max(0, left - space);
  top = Math.max(0, top - space);
  return [left, top, Math.min(width, right + space) - left, Math.min(height, bottom + space) - top];
}
