/** Measures the drop-off nearest to a tapped point: from its top edge to its foot. */

import { showMessage } from "../app/message";
import { app } from "../app/state";
import type { Point } from "../base/geo";
import { drawMap } from "../map/drawing";
import { measuring } from "../map/measuring";
import { setMeasureMode } from "../map/ruler";
import { type DepthGrid, nodeAt } from "../scan/grid";
import { texts } from "../texts";

/** Half the side of the searched square, in metres. */
const REACH = 30;
/** Degrees from which a cell belongs to a slope, and from which it is preferred. */
const SLOPE = 1.5;
const STEEP = 4;
const WALK_STEP = 0.25;
const WALK_LIMIT = 40;

export function measureNearestEdge(x: number, y: number): void {
  const grid = app.grid;
  const edge = grid && findEdge(grid, x, y);
  if (!edge) {
    showMessage(texts.pins.noSlope, { refusal: true });
    return;
  }
  setMeasureMode(true);
  measuring.points = edge;
  measuring.byTool = true;
  showMessage(texts.pins.edgeMeasured);
  drawMap();
}

export function findEdge(grid: DepthGrid, x: number, y: number): [Point, Point] | null {
  const node = nearestSlope(grid, x, y);
  if (node < 0) return null;
  const { s, z, gx: east, gy: north, nx, ny, step } = grid;
  const i = node % nx;
  const j = (node - i) / nx;
  if (i === 0 || j === 0 || i === nx - 1 || j === ny - 1) return null;
  const gx = z[node + 1] - z[node - 1];
  const gy = z[node + nx] - z[node - nx];
  const g = Math.sqrt(gx * gx + gy * gy);
  // A neighbour without a depth gives NaN.
  if (!(g > 0)) return null;
  const cell = { x: grid.xmin + i * step, y: grid.ymin + j * step };
  const threshold = Math.max(1, 0.35 * s[node]);
  /**
   * Whether the point is still on this slope. Beyond a trench or a ridge the bottom falls the other way: that is another
   * slope.
   */
  const falls = (x: number, y: number) => {
    const at = nodeAt(grid, x, y);
    return at >= 0 && s[at] >= threshold && east[at] * gx + north[at] * gy > 0;
  };
  const walk = (ux: number, uy: number): Point => {
    let k = 0;
    while (k < WALK_LIMIT && falls(cell.x + ux * (k + WALK_STEP), cell.y + uy * (k + WALK_STEP))) {
      k += WALK_STEP;
    }
    return { x: cell.x + ux * k, y: cell.y + uy * k };
  };
  return [walk(-gx / g, -gy / g), walk(gx / g, gy / g)];
}

/** The nearest steep cell; without one the steepest of the gentler ones. −1 without any slope. */
function nearestSlope({ s, nx, ny, step, xmin, ymin }: DepthGrid, x: number, y: number): number {
  const ci = Math.floor((x - xmin) / step + 0.5);
  const cj = Math.floor((y - ymin) / step + 0.5);
  const reach = Math.ceil(REACH / step);
  let best = -1;
  let bestDistance = Number.POSITIVE_INFINITY;
  let bestSlope = 0;
  for (let j = Math.max(0, cj - reach); j <= Math.min(ny - 1, cj + reach); j++) {
    for (let i = Math.max(0, ci - reach); i <= Math.min(nx - 1, ci + reach); i++) {
      const slope = s[j * nx + i];
      if (!(slope >= SLOPE)) continue;
      const distance = (i - ci) ** 2 + (j - cj) ** 2;
      const better =
        slope >= STEEP
          ? distance < bestDistance
          : bestDistance === Number.POSITIVE_INFINITY && slope > bestSlope;
      if (!better) continue;
      best = j * nx + i;
      bestSlope = slope;
      if (slope >= STEEP) bestDistance = distance;
    }
  }
  return best;
}
