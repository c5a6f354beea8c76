/** Brings a place onto the bottom map, and the map before the user's eyes. */

import { app } from "../app/state";
import { byId } from "../base/dom";
import type { Point, Spot } from "../base/geo";
import { news } from "../base/operation";
import { type DepthGrid, toLocal } from "../scan/grid";
import { drawMap } from "./drawing";
import { centreOn, clamp, view, ZOOM_MIN } from "./view";

/** How far apart a place beside the survey and the nearest measured water are shown, as a share of the box's shorter side. */
const SPAN = 0.6;

/** Zooms in to `zoom` at least; beside the survey only as far as measured water stays in sight. */
export function showPlaceOnMap(place: Spot, zoom: number): void {
  const grid = app.grid;
  if (!grid) return;
  const at = toLocal(grid, place);
  const water = nearestWater(grid, at) ?? at;
  const away = Math.hypot(water.x - at.x, water.y - at.y) / grid.step;
  const span = (SPAN * Math.min(view.boxW, view.boxH)) / view.fitScale;
  view.VZ = Math.max(ZOOM_MIN, Math.min(Math.max(view.VZ, zoom), span / away));
  if (away * view.VZ > span / 2) centreOn((at.x + water.x) / 2, (at.y + water.y) / 2);
  else centreOn(at.x, at.y);
  drawMap();
  bringMapIntoSight();
}

/** The page is about to scroll to the map, which will lie there on the screen: what would hide it gives way. */
export const mapComesIntoSight = news<[place: DOMRect]>();

export function bringMapIntoSight(): void {
  const map = byId("map");
  const { left, width, top, height } = map.parentElement!.getBoundingClientRect();
  const { innerHeight, scrollY } = window;
  const lowest = document.documentElement.scrollHeight - innerHeight;
  const scrolled = clamp(scrollY + top + height / 2 - innerHeight / 2, 0, Math.max(0, lowest));
  mapComesIntoSight(new DOMRect(left, top + scrollY - scrolled, width, height));
  map.scrollIntoView({ behavior: "smooth", block: "center" });
}

/** The node with a depth that is nearest to a place; null on a map without depths. */
function nearestWater({ z, nx, ny, xmin, ymin, step }: DepthGrid, { x, y }: Point): Point | null {
  let nearest = -1;
  let least = Number.POSITIVE_INFINITY;
  for (let j = 0; j < ny; j++) {
    const dy = ymin + j * step - y;
    if (dy * dy >= least) continue;
    for (let i = 0; i < nx; i++) {
      const dx = xmin + i * step - x;
      const distance = dx * dx + dy * dy;
      if (distance >= least || Number.isNaN(z[j * nx + i])) continue;
      least = distance;
      nearest = j * nx + i;
    }
  }
  if (nearest < 0) return null;
  const column = nearest % nx;
  return { x: xmin + column * step, y: ymin + ((nearest - column) / nx) * step };
}
