// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { app } from "../app/state";
import { centreOn, view } from "../map/view";
import { prepareScan } from "../scan/prepare";
import type { RecordedTrip } from "../scan/records";
import { plainPoint, testGrid } from "../scan/testing";
import { renderPage } from "../start/page";
import { texts } from "../texts";
import { setUpReplay } from "./replay";
import { fillTripList } from "./trip-list";

// Vitest hoists these mocks above the imports, so the replay loads with a map that draws nothing
// and a builder that resolves to false.
vi.mock("../map/drawing", () => ({ drawMap() {} }));
vi.mock("./builder", () => ({ buildEcho: async () => false }));

test("after a new grid the map stays where the angler has moved it, away from the cursor", () => {
  renderPage();
  setUpReplay();
  // The sizes are set by hand because keepInView returns at once while boxW is 0, and the test
  // would then prove nothing.
  Object.assign(view, { boxW: 400, boxH: 400, canvasW: 400, canvasH: 400, fitScale: 10 });
  // Forty rows a second apart end at 39,000 ms, which is the trip's t1 below.
  const rows = Array.from({ length: 40 }, (_, i) => ({ t: i * 1000, d: 2, la: 48, lo: 17, temp: 0 }));
  const pts = prepareScan(rows, texts.scan.errors).pts.map((point) => ({ ...plainPoint(point), x: 1, y: 1 }));
  const trips = [{ i0: 0, i1: pts.length - 1, t0: 0, t1: 39_000, x0: 1, y0: 1, len: 1 } as RecordedTrip];
  app.grid = testGrid(100, 100, () => 2, { pts, trips });
  fillTripList();
  centreOn(80, 80);
  const { VX, VY } = view;
  // The pending time is the cursor's own: keepInView is called only when app.play differs from the
  // time last followed.
  app.pendingSeekTime = { t: app.play };
  fillTripList();
  expect([view.VX, view.VY]).toEqual([VX, VY]);
});
