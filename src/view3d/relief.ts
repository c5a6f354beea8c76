/** The bottom as a surface: a corner for each cell of the grid, in the colours of the map. */

import type { ColourLut } from "../map/colour-scale";
import type { Layer } from "../scan/grid";

/** Metres from the middle of the grid: east, up, south. Depths aren't exaggerated yet. */
export interface Relief {
  positions: Float32Array;
  triangles: Uint32Array;
  meanDepth: number;
}

interface Cells {
  nx: number;
  ny: number;
  step: number;
  z: Layer;
}

export function reliefOf({ nx, ny, step, z }: Cells): Relief {
  const positions = new Float32Array(3 * z.length);
  const triangles = new Uint32Array(6 * Math.max(0, nx - 1) * Math.max(0, ny - 1));
  let corners = 0;
  let sum = 0;
  let known = 0;
  for (let j = 0, i = 0; j < ny; j++) {
    for (let column = 0; column < nx; column++, i++) {
      const depth = z[i];
      positions[3 * i] = (column - nx / 2) * step;
      positions[3 * i + 2] = -(j - ny / 2) * step;
      if (Number.isNaN(depth)) continue;
      positions[3 * i + 1] = -depth;
      sum += depth;
      known++;
      // A square without one of its corners stays open.
      if (column === nx - 1 || j === ny - 1 || Number.isNaN(z[i + 1] + z[i + nx] + z[i + nx + 1])) continue;
      triangles[corners++] = i;
      triangles[corners++] = i + 1;
      triangles[corners++] = i + nx;
      triangles[corners++] = i + 1;
      triangles[corners++] = i + nx + 1;
      triangles[corners++] = i + nx;
    }
  }
  return { positions, triangles: triangles.slice(0, corners), meanDepth: known ? sum / known : 1 };
}

/** The palettes' colours as light: the lamps of a scene add light, not colours. */
export const linear = Float32Array.from({ length: 256 }, (_, value) => (value / 255) ** 2.2);
/** A cell without a value of the map's mode. */
const GREY = 0.6;

export function reliefColours(
  values: ArrayLike<number>,
  { L, lo, k, n }: ColourLut,
  none = GREY,
): Float32Array {
  const colours = new Float32Array(3 * values.length);
  for (let i = 0; i < values.length; i++) {
    const value = values[i];
    if (Number.isNaN(value)) {
      colours.fill(none, 3 * i, 3 * i + 3);
      continue;
    }
    const entry = 3 * Math.max(0, Math.min(n - 1, Math.round((value - lo) * k)));
    for (let channel = 0; channel < 3; channel++) colours[3 * i + channel] = linear[L[entry + channel]];
  }
  return colours;
}

type Vector = readonly [x: number, y: number, z: number];

/** A line of sight is followed in steps of half a cell. The step in which it meets the bottom is halved this many times. */
const HALVINGS = 12;

/** Depth of the bottom where a line of sight meets it, NaN where it doesn't. */
export function depthInSight(
  cells: Cells,
  exaggeration: number,
  deepest: number,
  from: Vector,
  towards: Vector,
): number {
  const { nx, ny, step } = cells;
  const [dx, dy, dz] = towards;
  if (dy >= 0) return Number.NaN;
  // Search only between the water's surface and the deepest point.
  let enters = Math.max(0, -from[1] / dy);
  let leaves = (-deepest * exaggeration - from[1]) / dy;
  // Search only over the grid, too: near the horizon the line of sight would be endless.
  for (const [at, along, count] of [
    [from[0], dx, nx],
    [from[2], dz, ny],
  ]) {
    if (!along) continue;
    const edges = [-1, 1].map((side) => ((side * (count + 1) * step) / 2 - at) / along);
    enters = Math.max(enters, Math.min(...edges));
    leaves = Math.min(leaves, Math.max(...edges));
  }
  if (enters > leaves) return Number.NaN;

  const depthAt = (t: number) =>
    surfaceDepth(cells, (from[0] + t * dx) / step + nx / 2, ny / 2 - (from[2] + t * dz) / step);
  const isBelow = (t: number) => from[1] + t * dy <= -depthAt(t) * exaggeration;
  const steps = Math.max(1, Math.ceil((2 * Math.hypot(dx, dz) * (leaves - enters)) / step));
  let above = enters;
  for (let i = 0; i <= steps; i++) {
    let below = enters + ((leaves - enters) * i) / steps;
    if (!isBelow(below)) {
      above = below;
      continue;
    }
    for (let k = 0; k < HALVINGS; k++) {
      const middle = (above + below) / 2;
      if (isBelow(middle)) below = middle;
      else above = middle;
    }
    return depthAt(below);
  }
  return Number.NaN;
}

/** Depth on the triangles of the relief, at a position in cells; NaN where there is no triangle. */
function surfaceDepth({ nx, ny, z }: Cells, column: number, row: number): number {
  const i = Math.min(Math.floor(column), nx - 2);
  const j = Math.min(Math.floor(row), ny - 2);
  if (i < 0 || j < 0 || column > nx - 1 || row > ny - 1) return Number.NaN;
  const east = column - i;
  const north = row - j;
  const corner = j * nx + i;
  const [a, b, c, d] = [z[corner], z[corner + 1], z[corner + nx], z[corner + nx + 1]];
  if (Number.isNaN(a + b + c + d)) return Number.NaN;
  return east + north <= 1
    ? a + east * (b - a) + north * (c - a)
    : d + (1 - east) * (c - d) + (1 - north) * (b - d);
}
