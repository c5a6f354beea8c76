/** Small grids for tests, and points that can be compared and copied. */

import type { DepthGrid } from "./grid";
import type { ScanPoint } from "./records";

const none = Number.NaN;

/** A finished grid around 48° N, 17° E with 1 m cells; `depth` gives each node's depth from its column and row. */
export function testGrid(
  nx: number,
  ny: number,
  depth: (i: number, j: number) => number,
  more: Partial<DepthGrid> = {},
): DepthGrid {
  const z = new Float64Array(nx * ny);
  for (let j = 0; j < ny; j++) for (let i = 0; i < nx; i++) z[j * nx + i] = depth(i, j);
  const known = z.filter((value) => !Number.isNaN(value));
  const zmin = Math.min(...known);
  const zmax = Math.max(...known);
  const s = new Float64Array(nx * ny).fill(none);
  const gx = new Float64Array(nx * ny);
  const gy = new Float64Array(nx * ny);
  for (let j = 1; j < ny - 1; j++) {
    for (let i = 1; i < nx - 1; i++) {
      const at = j * nx + i;
      gx[at] = (z[at + 1] - z[at - 1]) / 2;
      gy[at] = (z[at + nx] - z[at - nx]) / 2;
      s[at] = (Math.atan(Math.hypot(gx[at], gy[at])) * 180) / Math.PI;
    }
  }
  return {
    lat0: 48,
    lon0: 17,
    kx: 111320 * Math.cos((48 * Math.PI) / 180),
    ky: 110540,
    step: 1,
    nx,
    ny,
    xmin: 0,
    ymin: 0,
    filledRaw: z,
    z,
    zg: z,
    gx,
    gy,
    s,
    zmin,
    zmax,
    clo: zmin,
    chi: zmax,
    rawH: null,
    rawW: null,
    rawM: null,
    rawE: null,
    hz: null,
    wz: null,
    mz: null,
    ez: null,
    hzlo: none,
    hzhi: none,
    wzlo: none,
    wzhi: none,
    mzlo: none,
    mzhi: none,
    pts: [],
    trips: [],
    dmin: zmin,
    dmax: zmax,
    temp: none,
    dist: 0,
    area: known.length,
    n: 1,
    drop: 0,
    total: 0,
    ...more,
  };
}

/** A plain copy of a point: spreading alone would lose its numbers, which are accessors. */
export function plainPoint(point: ScanPoint): ScanPoint {
  const plain = { ...point };
  for (const name in point) Object.assign(plain, { [name]: point[name as keyof ScanPoint] });
  return plain;
}
