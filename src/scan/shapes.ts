/** Finds what stands out of the bottom: plateaus and humps above their surroundings, gullies below them. */

import type { DepthGrid, Layer } from "./grid";

export interface BottomShape {
  cells: number[];
  /** Square metres. */
  area: number;
  /** Greatest height above the surroundings, or depth below them, in metres. */
  h: number;
  /** Mean slope in degrees. */
  slope: number;
  /** Length and width along the principal axes, in metres. */
  L: number;
  W: number;
  /** Local position and depth of the cell that stands out most. */
  x: number;
  y: number;
  d: number;
  /** "hrbolec" means a hump, in the editions of all languages. */
  kind: "plateau" | "hrbolec" | "gully";
}

export interface ShapeSet {
  /** The depth layer that the shapes were found in. */
  z: Layer;
  plat: BottomShape[];
  chan: BottomShape[];
  /** 1 where the cell belongs to a shape of the list, else 0. */
  Mp: Float32Array;
  Mc: Float32Array;
}

/** Half the side of the square that counts as a cell's surroundings, in metres. */
const SURROUNDINGS = 6;
const LEAST_RELIEF = 0.15;
const LEAST_AREA = 6;
/** A plateau is flat, and large enough to put a bait on it. */
const PLATEAU_SLOPE = 2;
const PLATEAU_AREA = 20;
const GULLY_LENGTH = 8;

/** The grid's shapes; searched again only when its depth layer was replaced. */
export function findShapes(grid: DepthGrid): ShapeSet {
  for (const search = searchShapes(grid); !search.next().done; );
  return grid._shapes!;
}

/** Like `findShapes`, in steps. The result is in `grid._shapes`. */
export function* searchShapes(grid: DepthGrid): Generator<void> {
  const { z } = grid;
  if (grid._shapes?.z === z) return;
  const relief = localRelief(grid);
  yield;
  const plat = standingOut(grid, relief, 1);
  yield;
  const chan = standingOut(grid, relief, -1).filter(({ L, W }) => L >= GULLY_LENGTH && L >= 2 * W);
  grid._shapes = { z, plat, chan, Mp: maskOf(plat, grid), Mc: maskOf(chan, grid) };
}

function maskOf(shapes: BottomShape[], { z }: DepthGrid): Float32Array {
  const mask = new Float32Array(z.length);
  for (const { cells } of shapes) for (const at of cells) mask[at] = 1;
  return mask;
}

/** Height of each cell above the mean of its surroundings; NaN where less than half of them is known. */
function localRelief({ z, nx, ny, step }: DepthGrid): Float32Array {
  const reach = Math.max(2, Math.floor(SURROUNDINGS / step + 0.5));
  const enough = (2 * reach + 1) ** 2 / 2;
  // Entry (i, j) sums all cells west of column i and south of row j, so any box takes four entries.
  const width = nx + 1;
  const sums = new Float64Array(width * (ny + 1));
  const counts = new Int32Array(width * (ny + 1));
  for (let j = 0; j < ny; j++) {
    let sum = 0;
    let count = 0;
    for (let i = 0; i < nx; i++) {
      const depth = z[j * nx + i];
      if (!Number.isNaN(depth)) {
        sum += depth;
        count++;
      }
      const at = (j + 1) * width + i + 1;
      sums[at] = sums[at - width] + sum;
      counts[at] = counts[at - width] + count;
    }
  }

  const relief = new Float32Array(z.length).fill(Number.NaN);
  for (let j = 0; j < ny; j++) {
    const south = Math.max(0, j - reach) * width;
    const north = Math.min(ny, j + reach + 1) * width;
    for (let i = 0; i < nx; i++) {
      const depth = z[j * nx + i];
      if (Number.isNaN(depth)) continue;
      const west = Math.max(0, i - reach);
      const east = Math.min(nx, i + reach + 1);
      const count = counts[north + east] - counts[north + west] - counts[south + east] + counts[south + west];
      if (count < enough) continue;
      const sum = sums[north + east] - sums[north + west] - sums[south + east] + sums[south + west];
      relief[j * nx + i] = sum / count - depth;
    }
  }
  return relief;
}

/** The connected areas above (sign 1) or below (sign −1) their surroundings, in the order of their first cells. */
function standingOut(grid: DepthGrid, relief: Float32Array, sign: 1 | -1): BottomShape[] {
  const { nx, ny, step } = grid;
  const waiting = new Uint8Array(relief.length);
  for (let at = 0; at < relief.length; at++) waiting[at] = sign * relief[at] >= LEAST_RELIEF ? 1 : 0;

  const shapes: BottomShape[] = [];
  const stack = new Int32Array(relief.length);
  let height = 0;
  const push = (at: number) => {
    if (!waiting[at]) return;
    waiting[at] = 0;
    stack[height++] = at;
  };
  for (let seed = 0; seed < relief.length; seed++) {
    push(seed);
    if (!height) continue;
    const cells: number[] = [];
    while (height) {
      const at = stack[--height];
      const i = at % nx;
      cells.push(at);
      // Among equal peaks the first cell counts, so the order matters.
      if (i + 1 < nx) push(at + 1);
      if (i > 0) push(at - 1);
      if (at + nx < nx * ny) push(at + nx);
      if (at >= nx) push(at - nx);
    }
    if (cells.length * step * step >= LEAST_AREA) shapes.push(measured(grid, relief, sign, cells));
  }
  return shapes;
}

function measured(grid: DepthGrid, relief: Float32Array, sign: 1 | -1, cells: number[]): BottomShape {
  const { nx, step, s, z } = grid;
  const area = cells.length * step * step;
  let peak = cells[0];
  let slopes = 0;
  for (const at of cells) {
    if (sign * relief[at] > sign * relief[peak]) peak = at;
    slopes += s[at] || 0;
  }
  const slope = slopes / cells.length;
  const column = peak % nx;
  const flat = slope < PLATEAU_SLOPE && area >= PLATEAU_AREA;
  return {
    cells,
    area,
    h: sign * relief[peak],
    slope,
    ...extent(cells, nx, step),
    x: grid.xmin + column * step,
    y: grid.ymin + ((peak - column) / nx) * step,
    d: z[peak],
    kind: sign < 0 ? "gully" : flat ? "plateau" : "hrbolec",
  };
}

/** Length and width along the principal axes: a uniform strip of length a has the variance a² / 12. */
function extent(cells: number[], nx: number, step: number): { L: number; W: number } {
  let columns = 0;
  let rows = 0;
  for (const at of cells) {
    columns += at % nx;
    rows += Math.floor(at / nx);
  }
  const middleColumn = columns / cells.length;
  const middleRow = rows / cells.length;
  let xx = 0;
  let yy = 0;
  let xy = 0;
  for (const at of cells) {
    const dx = (at % nx) - middleColumn;
    const dy = Math.floor(at / nx) - middleRow;
    xx += dx * dx;
    yy += dy * dy;
    xy += dx * dy;
  }
  xx /= cells.length;
  yy /= cells.length;
  xy /= cells.length;
  const mean = (xx + yy) / 2;
  const spread = Math.sqrt(((xx - yy) / 2) ** 2 + xy ** 2);
  return {
    L: Math.sqrt(12 * (mean + spread)) * step,
    W: Math.sqrt(12 * Math.max(mean - spread, 0.01)) * step,
  };
}
