/** Weighted sums over a lattice, first along the rows, then along the columns. Nodes outside the lattice are left out. */

import type { Layer } from "./grid";

/** The inner loop adds this many neighbours at once, which halves the time. */
const AT_ONCE = 4;

export interface Kernel {
  /** In node steps. */
  radius: number;
  /** For the distances −radius to radius, then zeros up to a multiple of `AT_ONCE`. */
  weights: Float64Array;
}

/** A bell `sigma` node steps wide; its weights aren't normalised. */
export function bell(sigma: number, radius = Math.ceil(2.5 * sigma)): Kernel {
  const weights = new Float64Array(Math.ceil((2 * radius + 1) / AT_ONCE) * AT_ONCE);
  for (let k = -radius; k <= radius; k++) weights[k + radius] = Math.exp(-(k * k) / (2 * sigma * sigma));
  return { radius, weights };
}

export function sumAlongRows(layer: Layer, nx: number, ny: number, { radius, weights }: Kernel): Layer {
  const sums = new Float64Array(nx * ny);
  const padded = new Float64Array(nx + weights.length);
  for (let row = 0; row < sums.length; row += nx) {
    for (let i = 0; i < nx; i++) padded[radius + i] = layer[row + i];
    addWeighted(sums, row, nx, padded, 0, 1, weights);
  }
  return sums;
}

export function sumAlongColumns(layer: Layer, nx: number, ny: number, { radius, weights }: Kernel): Layer {
  const sums = new Float64Array(nx * ny);
  const padded = new Float64Array(nx * (ny + weights.length));
  padded.set(layer, radius * nx);
  for (let row = 0; row < sums.length; row += nx) addWeighted(sums, row, nx, padded, row, nx, weights);
  return sums;
}

/**
 * Adds to each of `count` sums its weighted neighbours in `layer`: the first sum's begin at `from` and lie `apart` from each
 * other.
 */
function addWeighted(
  sums: Layer,
  to: number,
  count: number,
  layer: Layer,
  from: number,
  apart: number,
  weights: Float64Array,
): void {
  for (let k = 0; k < weights.length; k += AT_ONCE) {
    const a = weights[k];
    const b = weights[k + 1];
    const c = weights[k + 2];
    const d = weights[k + 3];
    let at = from + k * apart;
    for (let sum = to; sum < to + count; sum++, at++) {
      sums[sum] =
        sums[sum] +
        a * layer[at] +
        b * layer[at + apart] +
        c * layer[at + 2 * apart] +
        d * layer[at + 3 * apart];
    }
  }
}
