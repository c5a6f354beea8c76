/** Closes the gaps between the boat's passes, so that its way shows as an area already while it measures. */

import type { Layer } from "../scan/grid";

/** The sonar is taken to see at least so far around the boat, in metres across. */
const LEAST_WIDTH = 1.5;
/** Lanes that lie this much closer than the filling is wide leave no gap. */
const OVERLAP = 1.1;
const WIDEST = 14;

/**
 * How far a gap is filled, in cells of `step` metres. `footprint` is the width that the sonar sees, `spacing` the distance of
 * the lanes of a running scan, 0 without one; in metres.
 */
export function fillingRadius(step: number, footprint: number, spacing: number): number {
  const width = Math.max(LEAST_WIDTH, footprint, OVERLAP * spacing);
  return Math.min(WIDEST, Math.max(1, Math.round(width / 2 / step)));
}

/** Each empty cell gets the mean of what was measured within `radius` cells around it. */
export function withoutGaps(values: Layer, nx: number, ny: number, radius: number): Layer {
  // Sum and number of the values to the left of each cell: a piece of a row is then the difference of two.
  const sums = new Float64Array((nx + 1) * ny);
  const counts = new Uint32Array((nx + 1) * ny);
  for (let j = 0; j < ny; j++) {
    for (let i = 0, at = j * (nx + 1); i < nx; i++, at++) {
      const value = values[j * nx + i];
      const isKnown = !Number.isNaN(value);
      sums[at + 1] = sums[at] + (isKnown ? value : 0);
      counts[at + 1] = counts[at] + (isKnown ? 1 : 0);
    }
  }
  const reach = Array.from({ length: radius + 1 }, (_, dj) => Math.floor(Math.sqrt(radius ** 2 - dj ** 2)));

  const filled = values.slice();
  for (let j = 0; j < ny; j++) {
    const [first, last] = [Math.max(0, j - radius), Math.min(ny - 1, j + radius)];
    for (let i = 0; i < nx; i++) {
      if (!Number.isNaN(values[j * nx + i])) continue;
      let sum = 0;
      let count = 0;
      for (let row = first; row <= last; row++) {
        const side = reach[Math.abs(row - j)];
        const from = row * (nx + 1) + Math.max(0, i - side);
        const to = row * (nx + 1) + Math.min(nx, i + side + 1);
        sum += sums[to] - sums[from];
        count += counts[to] - counts[from];
      }
      if (count) filled[j * nx + i] = sum / count;
    }
  }
  return filled;
}
