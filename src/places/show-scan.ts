/** Brings a scan to the middle of the map and lets it stand out for a moment. */

import { app } from "../app/state";
import { AM } from "../boat/am";
import { closeBoatMode } from "../boat/screen";
import { isAtWork } from "../live/at-work";
import { drawMap } from "../map/drawing";
import { scanHull } from "../map/outlines";
import { compose } from "../map/overlays";
import { bringMapIntoSight } from "../map/show-point";
import { centreOn, clamp, view, ZOOM_MAX, ZOOM_MIN } from "../map/view";
import { latitudeOf, longitudeOf } from "../scan/grid";
import type { LoadedScan } from "../scan/records";
import { rebuildAwaited } from "../survey/rebuild";
import { extremes } from "./extremes";

/** The share of the map's shorter side that is filled by the scan's longer one. */
const SHARE = 0.8;
/** A smaller scan is shown as if it had this size, in metres. */
const SMALLEST = 10;
const STANDS_OUT = 8000;

let ending = 0;

export async function showScan(scan: LoadedScan): Promise<void> {
  if (!app.scans.includes(scan)) return;
  // The boat mode covers the map, and is closed. While a boat needs it, it stays open, and the boat's own map shows the scan.
  if (app.boatMode && !isAtWork()) closeBoatMode();
  scan.on = true;
  // A later map would change the view.
  await rebuildAwaited();
  const grid = app.grid;
  const outline = grid && scanHull(scan, grid);
  if (!outline) return;

  const [west, east] = extremes(outline.h, ([x]) => x);
  const [south, north] = extremes(outline.h, ([, y]) => y);
  const side = Math.min(view.boxW || view.canvasW, view.boxH || view.canvasH);
  const cells = Math.max(east - west, north - south, SMALLEST) / grid.step;
  view.VZ = clamp((side * SHARE) / cells / view.fitScale, ZOOM_MIN, ZOOM_MAX);
  const [x, y] = [(west + east) / 2, (south + north) / 2];
  centreOn(x, y);
  if (app.boatMode) {
    const [lat, lon] = [latitudeOf(grid, y), longitudeOf(grid, x)];
    AM.origin(lat, lon, false);
    AM.goTo(lat, lon);
  }
  app.markedScan = scan;
  drawMap();
  bringMapIntoSight();

  clearTimeout(ending);
  ending = window.setTimeout(() => {
    app.markedScan = null;
    compose();
  }, STANDS_OUT);
}
