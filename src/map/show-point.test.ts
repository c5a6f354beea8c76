// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { app } from "../app/state";
import type { ScanPoint } from "../scan/records";
import { testGrid } from "../scan/testing";
import { type FloatingWindow, FloatingWindows } from "../settings/windows";
import { bringMapIntoSight, showOnMap } from "./show-point";
import { screenX, view } from "./view";

// Checks how far showOnMap zooms for points on, beside and far from the track, and which floating
// windows are hidden when the page scrolls to the map. The tests set the shared app, view and
// FloatingWindows objects directly, and drawMap is replaced so that nothing is painted.
vi.mock("./drawing", () => ({ drawMap() {} }));

// The track ends at x = 88, so x = 100 is 12 away. Half as much again is 18 cells, and half of the
// 700-pixel side divided by 18 and by the scale 6 gives a zoom of about 3.24.
test.each([
  ["on the track is shown from near", 50, 6],
  ["beside it together with the track", 100, 700 / 2 / 18 / 6],
  ["far away, too", 888, 700 / 2 / 1200 / 6],
])("a point %s", (_, x, zoom) => {
  document.body.innerHTML = '<canvas id="map"></canvas>';
  // The grid reaches beyond the track.
  const pts = Array.from({ length: 89 }, (_, x) => ({ x, y: 25 }) as ScanPoint);
  const grid = testGrid(100, 50, () => 2, { pts });
  app.grid = grid;
  Object.assign(view, { VZ: 1, fitScale: 6, boxW: 900, boxH: 700, canvasW: 900, canvasH: 700 });
  showOnMap({ la: grid.lat0 + 25 / grid.ky, lo: grid.lon0 + x / grid.kx }, 6);
  expect(view.VZ).toBeCloseTo(zoom, 6);
  expect(screenX(x)).toBeCloseTo(450, -1);
});

test("a window that lies over the map closes, one beside it stays", () => {
  document.body.innerHTML = '<div><canvas id="map"></canvas></div>';
  const at = (element: HTMLElement, left: number) => {
    element.getBoundingClientRect = () => new DOMRect(left, 100, 300, 400);
    return element;
  };
  at(document.querySelector("div")!, 0);
  const windowAt = (left: number): FloatingWindow => {
    const part = document.createElement("div");
    return { id: `fw${left}`, w: at(document.createElement("section"), left), b: part, c: part, n: 0 };
  };
  FloatingWindows.init();
  // The map spans 0 to 300 across: the window at 200 overlaps it, while the one at 300 only
  // touches its edge.
  FloatingWindows.wins = [windowAt(200), windowAt(300)];
  bringMapIntoSight();
  expect(FloatingWindows.wins.map(({ w }) => w.hidden)).toEqual([true, false]);
});
