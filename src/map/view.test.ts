// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { app } from "../app/state";
import { byId, query } from "../base/dom";
import { testGrid } from "../scan/testing";
import { renderPage } from "../start/page";
import { clampView, currentViewGeo, gridX, gridY, layoutMap, screenX, screenY, view } from "./view";

/**
 * Checks the map's layout in pixels, its limits, and how a view is carried over to another grid.
 * The page is rendered once, and the tests share one view object, so the state they change is put
 * back before each of them and a fresh grid is laid out. A test then changes the view, the grid or
 * the box and calls layoutMap or clampView again.
 */
const grid = (nx = 100, ny = 50) => testGrid(nx, ny, () => 2, { step: 0.5, xmin: -10, ymin: -5 });

let boxWidth = 0;

beforeAll(() => {
  renderPage();
  view.bgCanvas = byId<HTMLCanvasElement>("bg");
  view.mapCanvas = byId<HTMLCanvasElement>("map");
  // Reads boxWidth at each call, so a test can still change the width, or hide the map with 0.
  vi.spyOn(query(".canvaswrap")!, "getBoundingClientRect").mockImplementation(
    () => new DOMRect(0, 0, boxWidth, 0),
  );
});

beforeEach(() => {
  boxWidth = 696.4;
  vi.stubGlobal("innerHeight", 642);
  vi.stubGlobal("devicePixelRatio", 2);
  view.mapRotation = 0;
  view.pendingView = null;
  app.grid = grid();
  layoutMap();
});

test("a new grid is shown whole, with a margin, and points land in the middle of their cells", () => {
  expect([view.boxW, view.boxH, view.fitScale]).toEqual([696, 500, 6]);
  // At 6 pixels a cell the grid takes 600 by 300 of the 696 by 500 box, and half of the rest lies
  // on each side.
  expect([view.OX, view.OY]).toEqual([48, 100]);
  // The first node lies half a cell, 3 pixels, inside the grid's left and bottom edges: 48 + 3 and
  // 400 - 3. Rows count upwards on the screen.
  expect([screenX(-10), screenY(-5)]).toEqual([51, 397]);
  expect([gridX(51), gridY(397)]).toEqual([-10, -5]);
  expect([view.mapCanvas.width, view.mapCanvas.height]).toEqual([1392, 1000]);
});

test("a turned map has square canvases that cover the box, at the same zoom", () => {
  view.mapRotation = 0.5;
  layoutMap();
  // The side is the box's diagonal, √(696² + 500²), rounded up to 857. Half of the surplus hangs
  // over on the left: (696 - 857) / 2 = -80.5.
  expect([view.canvasW, view.canvasH, view.fitScale]).toEqual([857, 857, 6]);
  expect(view.mapCanvas.style.left).toBe("-80.5px");
  expect(byId("mapNorth").hidden).toBe(false);
  view.mapRotation = 0;
  layoutMap();
  expect([view.canvasW, view.canvasH]).toEqual([696, 500]);
  expect(byId("mapNorth").hidden).toBe(true);
});

test("a hand that begins to turn the map sees the turn first, and then the corners", () => {
  view.gestureActive = true;
  // The setup before each test doesn't reset this flag, so it would leak into the next one.
  onTestFinished(() => void Object.assign(view, { gestureActive: false }));
  view.mapRotation = 0.1;
  // The first layout keeps the old canvas and only turns it; the second enlarges it to cover the
  // corners.
  const widths = [1, 2].map(() => {
    layoutMap();
    return view.canvasW;
  });
  expect(view.mapCanvas.style.transform).toBe("rotate(0.1rad)");
  expect(widths).toEqual([696, 857]);
});

test("the grid's edge goes as far as the opposite side of the canvas", () => {
  view.VX = 1e6;
  view.VY = -1e6;
  clampView();
  expect(view.OX + view.gridW).toBeCloseTo(0);
  expect(view.OY).toBeCloseTo(view.canvasH);
});

test("a view is kept for the next grid, but the whole map stays the whole map", () => {
  expect(currentViewGeo()).toBeNull();
  view.VZ = 4;
  view.VX = 20;
  view.VY = 10;
  clampView();
  const kept = currentViewGeo()!;

  view.pendingView = kept;
  app.grid = grid(300, 90);
  layoutMap();
  const again = currentViewGeo()!;
  // Place and metres per pixel are compared, not VZ: 300 columns don't fit at 6 pixels each, so
  // the same VZ would mean another scale.
  for (const key of ["lat", "lon", "mpp"] as const) expect(again[key]).toBeCloseTo(kept[key], 9);
});

test.each([
  ["beside the new grid, as on a live map", 40, 24],
  ["of another lake", 1000, 1],
])("a view %s (%d m off) opens at zoom %d", (_, metres, zoom) => {
  const { lat0, lon0, kx } = app.grid!;
  // A cell of 0.5 m is 6 pixels wide at zoom 1, so this resolution means zoom 24. It is kept 40 m
  // west of the origin, but at 1000 m the whole map is shown.
  view.pendingView = { lat: lat0, lon: lon0 - metres / kx, mpp: 0.5 / 6 / 24 };
  app.grid = grid();
  layoutMap();
  expect(view.VZ).toBeCloseTo(zoom);
});

test("a hidden map keeps its layout, and a waiting view waits on", () => {
  boxWidth = 0;
  view.pendingView = { lat: 48, lon: 17, mpp: 0.1 };
  app.grid = grid();
  layoutMap();
  expect([view.boxW, view.fitScale]).toEqual([696, 6]);
  expect(view.pendingView).not.toBeNull();
  expect(view.viewGrid).not.toBe(app.grid);
});
