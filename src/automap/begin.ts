/** Where the boat's own map begins while nobody has told it a place: at the scans that are shown. */

import { app } from "../app/state";
import { AM } from "../boat/am";
import { Live } from "../boat/live";
import { latitudeOf, longitudeOf } from "../scan/grid";

/** The view shows their middle. */
export function beginAtScans(): void {
  if (Number.isFinite(AM.lat0)) return;
  const { last } = Live;
  if (last?.la && Number.isFinite(last.la) && Number.isFinite(last.lo)) {
    AM.origin(last.la, last.lo, false);
    return;
  }
  const grid = app.grid;
  if (!grid) return;
  AM.origin(grid.lat0, grid.lon0, false);
  const east = grid.xmin + (grid.nx * grid.step) / 2;
  const north = grid.ymin + (grid.ny * grid.step) / 2;
  [AM.cx, AM.cy] = AM.xy(latitudeOf(grid, north), longitudeOf(grid, east));
}
