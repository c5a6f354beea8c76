/** The bottom as a surface: a corner for each cell of the grid, in the colours of the map. */

import type { ColourLut } from "../map/mode-layer";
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

/** Depth of the bottom where a line of sight meets it, NaN where it doesn't. It goes from cell to cell, not through triangles. */
export function depthInSight(
  { nx, ny, step, z }: Cells,
  exaggeration: number,
  deepest: number,
  from: Vector,
  towards: Vector,
): number {
  const [dx, dy, dz] = towards;
  if (dy >= 0) return Number.NaN;
  // Between the water's surface and the deepest place.
  let enters = Math.max(0, -from[1] / dy);
  let leaves = (-deepest * exaggeration - from[1]) / dy;
  // And over the grid: near the horizon the way would have no end.
  for (const [at, along, cells] of [
    [from[0], dx, nx],
    [from[2], dz, ny],
  ]) {
    if (!along) continue;
    const edges = [-1, 1].map((side) => ((side * (cells + 1) * step) / 2 - at) / along);
    enters = Math.max(enters, Math.min(...edges));
    leaves = Math.min(leaves, Math.max(...edges));
  }
  if (enters > leaves) return Number.NaN;
  const steps = Math.max(1, Math.ceil((2 * Math.hypot(dx, dz) * (leaves - enters)) / step));
  for (let i = 0; i <= steps; i++) {
    const t = enters + ((leaves - enters) * i) / steps;
    const column = Math.round((from[0] + t * dx) / step + nx / 2);
    const row = Math.round(ny / 2 - (from[2] + t * dz) / step);
    if (column < 0 || row < 0 || column >= nx || row >= ny) continue;
    const depth = z[row * nx + column];
    if (from[1] + t * dy <= -depth * exaggeration) return depth;
  }
  return Number.NaN;
}
