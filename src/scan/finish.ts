/**
 * Turns a merged grid into the one that the views show: smoothed, with slopes and ranges. It can be finished again with
 * another smoothing.
 */

import type { DepthGrid, Layer } from "./grid";
import { bell, type Kernel, sumAlongColumns, sumAlongRows } from "./kernel";
import { knownValues, percentile } from "./order";

/** A narrower bell (in node steps) changes nothing that could be seen. */
const LEAST_SIGMA = 0.3;
/** The boat's map is never less smooth than this, in metres. */
const BOAT_SMOOTHING = 1.6;

/** Placeholders for a grid that isn't finished yet: `finished` gives the values that replace them. */
export const unfinished = (layer: Layer) => ({
  z: layer,
  zg: layer,
  gx: layer,
  gy: layer,
  s: layer,
  zmin: Number.NaN,
  zmax: Number.NaN,
  hz: null,
  wz: null,
  mz: null,
  ez: null,
  hzlo: Number.NaN,
  hzhi: Number.NaN,
  wzlo: Number.NaN,
  wzhi: Number.NaN,
  mzlo: Number.NaN,
  mzhi: Number.NaN,
});

/** The input of `finished`. */
export type RawGrid = Pick<DepthGrid, "nx" | "ny" | "step" | "filledRaw" | "rawH" | "rawW" | "rawM" | "rawE">;
/** The result of `finished`, which goes into the grid. */
export type FinishedLayers = ReturnType<typeof finished>;

/** `smoothing` in metres. Every layer is a new array, which invalidates the caches that are keyed on the old ones. */
export function finished(grid: RawGrid, smoothing: number) {
  const sigma = smoothing / grid.step;
  const smoothed = (layer: Layer) => (sigma < LEAST_SIGMA ? layer.slice() : blurKnown(layer, grid, sigma));
  const hz = grid.rawH && smoothed(grid.rawH);
  const wz = grid.rawW && smoothed(grid.rawW);
  const mz = grid.rawM && smoothed(grid.rawM);
  const ez = grid.rawE && smoothed(grid.rawE);
  const [hzlo, hzhi] = rangeOf(hz);
  const [wzlo, wzhi] = rangeOf(wz);
  const [mzlo, mzhi] = rangeOf(mz);

  const z = smoothed(grid.filledRaw);
  const boatSigma = BOAT_SMOOTHING / grid.step;
  const zg = boatSigma <= sigma + 1e-9 ? z : blurKnown(grid.filledRaw, grid, boatSigma);
  return { hz, wz, mz, ez, hzlo, hzhi, wzlo, wzhi, mzlo, mzhi, z, zg, ...gridGradients(z, grid) };
}

function rangeOf(layer: Layer | null): [low: number, high: number] {
  const values = knownValues(layer ?? new Float64Array());
  return [percentile(values, 0.05), percentile(values, 0.95)];
}

/** Smooths over `sigma` node steps and keeps the gaps. */
function blurKnown(layer: Layer, { nx, ny }: RawGrid, sigma: number): Layer {
  const kernel = bell(Math.max(sigma, LEAST_SIGMA), radiusOf(sigma));
  const known = presence(layer);
  const rows = meansWhere(known, sumAlongRows, layer, nx, ny, kernel);
  return meansWhere(known, sumAlongColumns, rows, nx, ny, kernel);
}

/** Smooths over `sigma` node steps and fills the gaps within reach. */
export function blurNaN(layer: Layer, nx: number, ny: number, sigma: number): Layer {
  const kernel = bell(sigma, radiusOf(sigma));
  const rows = meansWhere(null, sumAlongRows, layer, nx, ny, kernel);
  return meansWhere(null, sumAlongColumns, rows, nx, ny, kernel);
}

const radiusOf = (sigma: number) => Math.max(1, Math.ceil(2.5 * sigma));

const presence = (layer: Layer) => layer.map((value) => (Number.isNaN(value) ? 0 : 1));

/** The weighted mean of the values in each node's window; with `where`, only at the nodes that are marked there. */
function meansWhere(
  where: Layer | null,
  sumAlong: typeof sumAlongRows,
  layer: Layer,
  nx: number,
  ny: number,
  kernel: Kernel,
): Layer {
  const values = layer.map((value) => (Number.isNaN(value) ? 0 : value));
  const means = sumAlong(values, nx, ny, kernel);
  const shares = sumAlong(where ?? presence(layer), nx, ny, kernel);
  for (let at = 0; at < means.length; at++) {
    means[at] = !where || where[at] ? means[at] / shares[at] : Number.NaN;
  }
  return means;
}

/** Slopes from the depths on both sides of each node, at the edge of the data from one side; and the range of depths. */
function gridGradients(z: Layer, { nx, ny, step }: RawGrid) {
  const none = () => new Float64Array(z.length).fill(Number.NaN);
  const gx = none();
  const gy = none();
  const s = none();
  let zmin = Number.NaN;
  let zmax = Number.NaN;
  for (let j = 0, at = 0; j < ny; j++) {
    for (let i = 0; i < nx; i++, at++) {
      const depth = z[at];
      if (Number.isNaN(depth)) continue;
      if (!(depth >= zmin)) zmin = depth;
      if (!(depth <= zmax)) zmax = depth;
      gx[at] = rate(i > 0 ? z[at - 1] : Number.NaN, depth, i < nx - 1 ? z[at + 1] : Number.NaN) / step;
      gy[at] = rate(j > 0 ? z[at - nx] : Number.NaN, depth, j < ny - 1 ? z[at + nx] : Number.NaN) / step;
      s[at] = (Math.atan(Math.sqrt(gx[at] * gx[at] + gy[at] * gy[at])) * 180) / Math.PI;
    }
  }
  return { gx, gy, s, zmin, zmax };
}

/** Change of the depth per node step; a neighbour without depth is NaN, a node without neighbours counts as level. */
function rate(before: number, here: number, after: number): number {
  if (Number.isNaN(before)) return Number.isNaN(after) ? 0 : after - here;
  return Number.isNaN(after) ? here - before : (after - before) / 2;
}
