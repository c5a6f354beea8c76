/** How strong an echo must be to take a palette's last colour: the picture's own bottom decides. */

import type { EchoParams } from "./values";

/** The levels in one slice of a picture: how often each code occurs, and the strongest value on the bottom of each column. */
export interface Levels {
  counts: Uint32Array;
  bottom: number[];
}

/** Every second row and column is enough. */
const STEP = 2;
/** The surface is left out down to this depth, or a little below the ring. */
const SURFACE = 0.3;
const BELOW_RING = 0.05;
/** The strongest value is searched this far above and below the bottom, in metres. */
const BAND = { above: 0.05, below: 0.3 };
const STRONGEST_SHARE = 0.008;
const BOTTOM_SHARE = 0.6;
const MIN_BOTTOMS = 20;
const LEAST = 20;

export function levelsOf(values: Float32Array, params: EchoParams): Levels {
  const { lock, kRing, bin, dpp, y0, L0, colB, pw, ph } = params;
  const x0 = params.x0 ?? 0;
  const width = (params.x1 ?? pw) - x0;
  const first = x0 % STEP;
  const counts = new Uint32Array(256);
  const top = lock ? 0 : Math.ceil(Math.max(SURFACE, kRing * bin + BELOW_RING) / dpp);
  for (let j = top; j < ph; j += STEP) {
    for (let at = j * width + first; at < (j + 1) * width; at += STEP) {
      const value = values[at];
      if (value >= 0) counts[value | 0]++;
    }
  }

  const bottom: number[] = [];
  for (let x = first; x < width; x += STEP) {
    const row = Math.round(lock ? -L0 / dpp : (colB[x0 + x] - y0) / dpp);
    const end = Math.min(ph, row + Math.round(BAND.below / dpp));
    let strongest = -1;
    for (let j = Math.max(0, row - Math.round(BAND.above / dpp)); j < end; j++) {
      strongest = Math.max(strongest, values[j * width + x]);
    }
    if (strongest >= 0) bottom.push(strongest);
  }
  return { counts, bottom };
}

/** A code from 1 to 255. */
export function whitePoint(slices: readonly Levels[]): number {
  const bottoms = Float32Array.from(slices.flatMap(({ bottom }) => bottom)).sort();
  if (bottoms.length >= MIN_BOTTOMS)
    return Math.max(LEAST, bottoms[Math.floor(bottoms.length * BOTTOM_SHARE)]);
  const counts = Array.from({ length: 256 }, (_, code) =>
    slices.reduce((sum, slice) => sum + slice.counts[code], 0),
  );
  const all = counts.reduce((sum, count) => sum + count, 0);
  if (!all) return 255;
  let stronger = 0;
  for (let code = 255; code > 0; code--) {
    stronger += counts[code];
    if (stronger >= STRONGEST_SHARE * all) return code;
  }
  return 255;
}
