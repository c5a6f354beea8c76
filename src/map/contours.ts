/** Lines of equal depth: traced once for all levels, painted over the map's colours. */

import { LabelSpace } from "../base/label-space";
import { grownFont, textSize } from "../base/text-size";
import { figure, U } from "../base/units";
import type { DepthGrid, Layer } from "../scan/grid";
import { isOn, optionNumber } from "./option-values";
import { view } from "./view";

export interface Contour {
  level: number;
  /** Every fourth multiple of the interval. */
  bold: boolean;
  /** Both ends of each segment as column and row, in cells from the grid's south-western point. */
  segments: Float32Array;
  /** Where the level may be written, as column and row. */
  labels: number[];
}

/** Where cell positions lie on a canvas: the south-western point, and the size of a cell. */
interface CellPlacement {
  x: number;
  y: number;
  cell: number;
}

const MOST_LABELS = 4;
const LABEL_HEIGHT = 10;
const LINE_COLOUR = "rgba(10, 25, 30, 0.55)";
const LABEL_COLOUR = "rgba(10, 25, 30, 0.95)";
const LABEL_HALO = "rgba(255, 255, 255, 0.9)";
/** A depth that lies this close to a level, in intervals, may be on either side of it after rounding. */
const ROUNDING = 1e-6;

/** Cached by layer, since a new grid also has a new layer. */
const traced = new WeakMap<Layer, { interval: number; contours: Contour[] }>();

/** The contours of the grid at the chosen interval, shallow ones first. */
export function depthContours({ z, nx, ny, zmin, zmax }: DepthGrid): Contour[] {
  const interval = optionNumber("optInt");
  let known = traced.get(z);
  if (known?.interval !== interval) {
    known = { interval, contours: traceContours(z, nx, ny, interval, zmin, zmax) };
    traced.set(z, known);
  }
  return known.contours;
}

export function* drawContours(ctx: CanvasRenderingContext2D, grid: DepthGrid): Generator<void> {
  if (!isOn("optCont")) return;
  const placement = mapPlacement(grid);
  const contours = depthContours(grid);
  ctx.save();
  ctx.font = grownFont('600 11px "JetBrains Mono Variable", monospace');
  ctx.lineJoin = "round";
  const space = new LabelSpace();
  const height = LABEL_HEIGHT * textSize();
  for (const { level, bold, segments, labels } of contours) {
    yield;
    const text = levelText(level);
    const width = labels.length && ctx.measureText(text).width;
    ctx.lineWidth = 3;
    ctx.strokeStyle = LABEL_HALO;
    ctx.fillStyle = LABEL_COLOUR;
    for (let i = 0; i < labels.length; i += 2) {
      const x = placement.x + labels[i] * placement.cell + 2;
      const y = placement.y - labels[i + 1] * placement.cell - 2;
      const middle = [x + width / 2, y - height / 2] as const;
      if (!space.isFree(...middle, width, height)) continue;
      space.take(...middle, width, height);
      ctx.strokeText(text, x, y);
      ctx.fillText(text, x, y);
    }
    ctx.beginPath();
    addSegments(ctx, segments, placement);
    ctx.lineWidth = bold ? 1.4 : 0.7;
    ctx.strokeStyle = LINE_COLOUR;
    ctx.stroke();
  }
  ctx.restore();
}

function levelText(level: number): string {
  const length = level * U.k();
  return figure(length, Math.abs(length - Math.round(length)) < ROUNDING ? 0 : 2);
}

export const mapPlacement = ({ ny }: DepthGrid): CellPlacement => ({
  x: view.OX + view.scale / 2,
  y: view.OY + (ny - 0.5) * view.scale,
  cell: view.scale,
});

/** Adds the segments to the context's path; what lies beside the map is left out. */
export function addSegments(
  ctx: CanvasRenderingContext2D,
  segments: Float32Array,
  { x, y, cell }: CellPlacement,
): void {
  const west = (-cell - x) / cell;
  const east = (view.canvasW + cell - x) / cell;
  const south = (y - view.canvasH - cell) / cell;
  const north = (y + cell) / cell;
  for (let i = 0; i < segments.length; i += 4) {
    const column = segments[i];
    const row = segments[i + 1];
    if (column < west || column > east || row < south || row > north) continue;
    ctx.moveTo(x + column * cell, y - row * cell);
    ctx.lineTo(x + segments[i + 2] * cell, y - segments[i + 3] * cell);
  }
}

/**
 * Traces the multiples of the interval between `min` and `max` in one pass: each square between four neighbouring points
 * is asked only for the levels between its own least and greatest value. Squares without a value at a corner have no line.
 */
export function traceContours(
  values: Float32Array | Float64Array,
  nx: number,
  ny: number,
  interval: number,
  min: number,
  max: number,
): Contour[] {
  const first = Math.ceil(min / interval - ROUNDING);
  const last = Math.floor(max / interval + ROUNDING);
  if (!(interval > 0 && last >= first)) return [];

  const contours: Contour[] = [];
  for (let n = first; n <= last; n++) {
    contours.push({ level: n * interval, bold: n % 4 === 0, segments: new Float32Array(0), labels: [] });
  }
  const counts = new Int32Array(contours.length);
  let found = new Float32Array(1 << 14);
  let levels = new Uint16Array(found.length / 4);
  let end = 0;

  for (let j = 0; j < ny - 1; j++) {
    for (let i = 0; i < nx - 1; i++) {
      const at = j * nx + i;
      const a = values[at];
      const b = values[at + 1];
      const c = values[at + nx + 1];
      const d = values[at + nx];
      // With a missing corner both ends are NaN, and no level lies between them.
      const least = Math.min(Math.min(a, b), Math.min(c, d)) / interval;
      const greatest = Math.max(Math.max(a, b), Math.max(c, d)) / interval;
      const highest = Math.min(last, Math.floor(greatest + ROUNDING));
      for (let n = Math.max(first, Math.ceil(least - ROUNDING)); n <= highest; n++) {
        const level = n * interval;
        const start = end;
        if (a < level !== b < level) {
          found[end++] = i + (level - a) / (b - a);
          found[end++] = j;
        }
        if (b < level !== c < level) {
          found[end++] = i + 1;
          found[end++] = j + (level - b) / (c - b);
        }
        if (c < level !== d < level) {
          found[end++] = i + 1 - (level - c) / (d - c);
          found[end++] = j + 1;
        }
        if (d < level !== a < level) {
          found[end++] = i;
          found[end++] = j + 1 - (level - d) / (a - d);
        }
        if (end === start) continue;

        const { bold, labels } = contours[n - first];
        if (bold && (7 * i + 13 * j) % 97 === 0 && labels.length < 2 * MOST_LABELS) {
          labels.push(found[start], found[start + 1]);
        }
        for (let segment = start / 4; segment < end / 4; segment++) levels[segment] = n - first;
        counts[n - first] += end - start;
        // A square adds two segments at most.
        if (end + 8 > found.length) {
          found = grown(found, new Float32Array(found.length * 2));
          levels = grown(levels, new Uint16Array(levels.length * 2));
        }
      }
    }
  }

  contours.forEach((contour, i) => {
    contour.segments = new Float32Array(counts[i]);
  });
  const ends = new Int32Array(contours.length);
  for (let from = 0; from < end; from += 4) {
    const level = levels[from / 4];
    contours[level].segments.set(found.subarray(from, from + 4), ends[level]);
    ends[level] += 4;
  }
  return contours;
}

function grown<Numbers extends Float32Array | Uint16Array>(from: Numbers, to: Numbers): Numbers {
  to.set(from);
  return to;
}
