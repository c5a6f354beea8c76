/** Shows a point on the bottom map, and scrolls to the map. */

import { app } from "../app/state";
import { byId } from "../base/dom";
import type { StoredPoint } from "../base/geo";
import { news } from "../base/operation";
import { toLocal } from "../scan/grid";
import { drawMap } from "./drawing";
import { centreOn, clamp, view, ZOOM_MIN } from "./view";

/** Zooms in to `zoom` at least, but keeps the nearest sounding in sight. */
export function showOnMap(point: StoredPoint, zoom: number): void {
  const { grid } = app;
  if (!grid) return;
  const at = toLocal(grid, point);
  let away = grid.pts.length ? Number.POSITIVE_INFINITY : 0;
  for (const { x, y } of grid.pts) away = Math.min(away, Math.hypot(x - at.x, y - at.y));
  // Half as much again, or the sounding would lie at the very edge.
  const reach = (1.5 * away) / grid.step;
  const most = Math.min(view.boxW, view.boxH) / 2 / reach / view.fitScale;
  view.VZ = Math.max(ZOOM_MIN, Math.min(Math.max(view.VZ, zoom), most));
  centreOn(at.x, at.y);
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
