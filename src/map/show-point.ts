/** Shows a point on the bottom map, and scrolls to the map. */

import { app } from "../app/state";
import { byId } from "../base/dom";
import type { StoredPoint } from "../base/geo";
import { news } from "../base/operation";
import { toLocal } from "../scan/grid";
import { drawMap } from "./drawing";
import { centreOn, clamp, view, ZOOM_MIN } from "./view";

/** Zooms in to `zoom` at least. For a point beside the survey the zoom is lower, so that the survey stays in sight. */
export function showOnMap(point: StoredPoint, zoom: number): void {
  const { grid } = app;
  if (!grid) return;
  const { x, y } = toLocal(grid, point);
  const beside = (from: number, length: number) => Math.max(0, -from, from - length) / grid.step;
  const east = beside(x - grid.xmin, grid.nx * grid.step);
  const north = beside(y - grid.ymin, grid.ny * grid.step);
  const most = Math.min(view.canvasW / east, view.canvasH / north) / 2 / view.fitScale;
  view.VZ = Math.max(ZOOM_MIN, Math.min(Math.max(view.VZ, zoom), most));
  centreOn(x, y);
  drawMap();
  bringMapIntoSight();
}

/** Event: the page is about to scroll to the map, which will lie there on the screen. Listeners clear what would cover it. */
export const mapComesIntoSight = news<[bounds: DOMRect]>();

export function bringMapIntoSight(): void {
  const map = byId("map");
  const { left, width, top, height } = map.parentElement!.getBoundingClientRect();
  const { innerHeight, scrollY } = window;
  const lowest = document.documentElement.scrollHeight - innerHeight;
  const scrolled = clamp(scrollY + top + height / 2 - innerHeight / 2, 0, Math.max(0, lowest));
  mapComesIntoSight(new DOMRect(left, top + scrollY - scrolled, width, height));
  map.scrollIntoView({ behavior: "smooth", block: "center" });
}
