/** The map's current mode as a picture for others: a pixel for each cell of the grid. */

import type { DepthGrid } from "../scan/grid";
import type { ModeLayer } from "./mode-layer";

/** Where the bottom was surveyed without this attribute. */
export const NO_VALUE = [208, 212, 214] as const;

/** One pixel a cell, north at the top. */
export function pixelsOf(grid: DepthGrid, layer: ModeLayer): Uint8ClampedArray<ArrayBuffer> {
  const { nx, ny, z } = grid;
  const { L, lo, k, n } = layer.lut;
  const pixels = new Uint8ClampedArray(nx * ny * 4);
  for (let j = 0; j < ny; j++) {
    for (let i = 0; i < nx; i++) {
      const cell = j * nx + i;
      const value = layer.values[cell];
      const none = Number.isNaN(value);
      if (Number.isNaN(z[cell]) || (none && !layer.grey)) continue;
      const at = ((ny - 1 - j) * nx + i) * 4;
      const colour = none ? 0 : 3 * Math.min(n - 1, Math.max(0, Math.round((value - lo) * k)));
      const shade = layer.shade ? layer.shade[cell] : 1;
      for (let channel = 0; channel < 3; channel++) {
        pixels[at + channel] = none ? NO_VALUE[channel] : Math.round(L[colour + channel] * shade);
      }
      pixels[at + 3] = 255;
    }
  }
  return pixels;
}
