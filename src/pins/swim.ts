/** The angler's own spot on the bank: every distance for baiting and casting is measured from it. */

import { changedForAccount } from "../app/session";
import { app } from "../app/state";
import type { StoredPoint } from "../base/geo";
import { asRecord, readJson, removeKey, writeJson, writeText } from "../base/store";
import { isLatitude, isLongitude } from "../base/stored-positions";
import { drawEcho } from "../echo/panes";
import { drawMap } from "../map/drawing";
import type { DepthGrid } from "../scan/grid";
import { pinsChanged } from "./news";

const KEY = "qlm-swim";

export function loadSwim(): void {
  const { la, lo } = readJson(KEY, asRecord, {});
  app.swimSpot = isLatitude(la) && isLongitude(lo) ? { la, lo } : null;
}

/** False when the device couldn't store it. */
export function setSwim(position: StoredPoint | null): boolean {
  app.swimSpot = position && { la: position.la, lo: position.lo };
  const stored = position ? writeJson(KEY, app.swimSpot) : true;
  if (!position) removeKey(KEY);
  writeText("qlm-swim-pd", "1");
  changedForAccount();
  app.feedListShown = null;
  pinsChanged();
  drawMap();
  // The sonar shows the boat's distance from the swim spot.
  drawEcho();
  return stored;
}

/** Depth between the cells; at the edge of the data that of the nearest cell. */
export function depthBilinear({ z, nx, ny, xmin, ymin, step }: DepthGrid, x: number, y: number): number {
  const fx = (x - xmin) / step;
  const fy = (y - ymin) / step;
  const i = Math.floor(fx);
  const j = Math.floor(fy);
  if (i < 0 || j < 0 || i >= nx || j >= ny) return Number.NaN;
  const east = i + 1 < nx;
  const north = j + 1 < ny;
  const a = z[j * nx + i];
  const b = east ? z[j * nx + i + 1] : Number.NaN;
  const c = north ? z[(j + 1) * nx + i] : Number.NaN;
  const d = east && north ? z[(j + 1) * nx + i + 1] : Number.NaN;
  const tx = fx - i;
  const ty = fy - j;
  const blend = ((1 - tx) * a + tx * b) * (1 - ty) + ((1 - tx) * c + tx * d) * ty;
  if (!Number.isNaN(blend)) return blend;
  const ni = Math.floor(fx + 0.5);
  const nj = Math.floor(fy + 0.5);
  const nearest = ni < nx && nj < ny ? z[nj * nx + ni] : Number.NaN;
  return Number.isNaN(nearest) ? a : nearest;
}

/** Weed of a cell as a share of what this map has; NaN where it isn't known. */
export function weedAt(grid: DepthGrid, node: number): number {
  if (!grid.wz || node < 0) return Number.NaN;
  return (grid.wz[node] - grid.wzlo) / (grid.wzhi - grid.wzlo || 1);
}
export const DENSE_WEED = 0.65;
