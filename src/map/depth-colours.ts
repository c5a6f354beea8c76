/** The colours of depths: the palette is spread over what occurs in the lake, and may go in bands. */

import type { DepthGrid, Layer, StretchCurve } from "../scan/grid";
import { ascending } from "../scan/order";
import { type Colour, type Palette, paletteAt } from "./colour-scale";
import { optionNumber } from "./option-values";

const QUANTILES = 200;
/** How much of the palette follows the frequency of the depths; the rest follows the depth itself. */
const BY_FREQUENCY = 0.7;

export function depthStretch(grid: DepthGrid): StretchCurve {
  if (grid._ds?.z !== grid.z) grid._ds = stretchOf(grid.z);
  return grid._ds;
}

/** Without any depth its range is NaN. */
export function stretchOf(z: Layer): StretchCurve {
  const sorted = ascending(z);
  const quantiles = new Float64Array(QUANTILES + 1);
  for (let i = 0; i <= QUANTILES; i++) {
    quantiles[i] = sorted[Math.floor((i / QUANTILES) * (sorted.length - 1))] ?? Number.NaN;
  }
  const lo = quantiles[0];
  const hi = quantiles[QUANTILES];

  const frequency = (depth: number) => {
    if (depth <= lo) return 0;
    if (depth >= hi) return 1;
    let below = 0;
    let above = QUANTILES;
    while (above - below > 1) {
      const middle = (below + above) >> 1;
      if (quantiles[middle] <= depth) below = middle;
      else above = middle;
    }
    return (below + (depth - quantiles[below]) / (quantiles[above] - quantiles[below] || 1)) / QUANTILES;
  };
  const t = (depth: number) => {
    const position = BY_FREQUENCY * frequency(depth) + ((1 - BY_FREQUENCY) * (depth - lo)) / (hi - lo || 1);
    return Math.min(1, Math.max(0, position));
  };
  const inv = (position: number) => {
    let above = lo;
    let below = hi;
    for (let step = 0; step < 28; step++) {
      const middle = (above + below) / 2;
      if (t(middle) < position) above = middle;
      else below = middle;
    }
    return (above + below) / 2;
  };
  return { z, lo, hi, t, inv };
}

/** The colour of each depth as the map shows it now; settings are read once, for a whole picture. */
export function depthColours(grid: DepthGrid, palette: Palette): (depth: number) => Colour {
  const { t } = depthStretch(grid);
  const band = optionNumber("optBand");
  return (depth) => paletteAt(palette, t(band > 0 ? middleOfBand(depth, band) : depth));
}

/** A depth on a boundary belongs to the band that begins there, also after the rounding of the division. */
export const middleOfBand = (depth: number, band: number) => (Math.floor(depth / band + 1e-9) + 0.5) * band;
