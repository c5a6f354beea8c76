/** How the boat's own map begins: at the scans that are shown, and near enough to see what is on it. */

import { app } from "../app/state";
import type { XY } from "../base/geo";
import { AM, UNTOUCHED_SCALE } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { Live } from "../boat/live";
import { latitudeOf, longitudeOf } from "../scan/grid";

/** Free at each edge for the buttons and what is written there, in pixels; less on a small map. */
const EDGE = 64;
/** Metres per pixel: the nearest view, and the farthest, where the boat is at another water. */
const [NEAREST, FARTHEST] = [0.05, 1];

/** Begins the map at the boat or else at the middle of the shown scans. */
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

/** Until the angler zooms by hand: zooms in as far as the plan, or else the scans, fit around the boat. */
export function fitWhatIsShown(canvas: HTMLCanvasElement): void {
  if (AM.mpp !== UNTOUCHED_SCALE || !Number.isFinite(AM.lat0)) return;
  const { boat } = Auto;
  const { plan } = Course;
  const [x, y] = AM.follow && boat ? AM.xy(boat.lat, boat.lon) : [AM.cx, AM.cy];
  const shown = plan.length ? plan.map(({ lat, lon }) => AM.xy(lat, lon)) : cornersOfScans();
  const half = (size: number) => size / 2 - Math.min(EDGE, 0.15 * size);
  const [halfWidth, halfHeight] = [half(canvas.clientWidth), half(canvas.clientHeight)];
  const needed = shown.map(([east, north]) =>
    Math.max(Math.abs(east - x) / halfWidth, Math.abs(north - y) / halfHeight),
  );
  const scale = Math.max(NEAREST, ...needed);
  if (needed.length && scale <= FARTHEST) AM.mpp = scale;
}

function cornersOfScans(): XY[] {
  const { grid } = app;
  if (!grid || grid.empty) return [];
  const { xmin, ymin, nx, ny, step } = grid;
  return [
    [xmin, ymin],
    [xmin + nx * step, ymin + ny * step],
  ].map(([east, north]) => AM.xy(latitudeOf(grid, north), longitudeOf(grid, east)));
}
