// @vitest-environment happy-dom

import { beforeAll, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { mapLabels, overlays } from "../map/layers";
import { view } from "../map/view";
import type { LoadedScan, Snag } from "../scan/records";
import { testGrid } from "../scan/testing";
import { setUpSwimOverlays } from "./swim-overlays";

/**
 * The slider and its output come from the control given to `addFeature`, which is mocked to do
 * nothing, so the page must hold them before `setUpSwimOverlays` looks them up.
 */
const PAGE = `<input id="castR" value="70"><output id="castV"></output><div id="zoomctl"></div>
  <input id="xBand" type="checkbox" checked>`;

vi.mock("../map/features", () => ({ addFeature() {} }));
vi.mock("./layer", () => ({ keptPins: null }));
vi.mock("../echo/findings", () => ({
  searches: { ended: 0 },
  // Behind the nearer pin.
  detectSnags: (): Snag[] => [{ p: { x: 80, y: 50 }, h: 1, bot: 2 } as Snag],
}));
vi.mock("../map/kept-drawing", () => ({
  SteppedDrawing: class {
    constructor(private readonly draw: (ctx: CanvasRenderingContext2D) => Iterable<void>) {}
    renew() {}
    /**
     * The whole drawing runs in one go, so the band texts are set before `drawKept` reads them for
     * the labels.
     */
    copyTo(ctx: CanvasRenderingContext2D) {
      for (const _ of this.draw(ctx));
    }
  },
}));

beforeAll(() => {
  document.body.innerHTML = PAGE;
  setUpSwimOverlays();
});

// The snag lies 70 m east of the swim spot. The pin at 70, 48 ends after about 60 m, short of it;
// the line to 156, 38 passes it at 5.7 m, outside the band's 5 m. Only the pin at x = 90 catches
// it: at y = 54 it is 3.5 m off the line.
test.each([
  ["above it", 70, 48, 54],
  ["below it", 70, 48, 45],
  ["on the same line", 70, 48, 50],
  ["beside it", 156, 38, 50],
])("snags in the playing zone are told, also with another pin's zone %s", (_, otherX, otherY, y) => {
  const grid = testGrid(100, 100, () => 2);
  app.grid = grid;
  app.scans = [{ on: true, sonar: {} } as LoadedScan];
  Object.assign(view, { scale: 5, canvasW: 500, canvasH: 500 });
  const at = (x: number, y: number) => ({ la: grid.lat0 + y / grid.ky, lo: grid.lon0 + x / grid.kx, d: 2 });
  app.swimSpot = at(10, 50);
  app.currentPins = [at(otherX, otherY), at(90, y)];

  const written: string[] = [];
  const ctx = new Proxy({} as CanvasRenderingContext2D, {
    get: (_, name) => {
      if (name === "measureText") return () => ({ width: 210 });
      return name === "fillText" ? (text: string) => written.push(text) : () => {};
    },
    // A set trap that doesn't return true throws in a module.
    set: () => true,
  });
  // The taken label places outlive a test case and would block the next one's labels.
  mapLabels.clear();
  overlays[0].draw(ctx, grid);
  expect(written).toContainEqual(expect.stringContaining("1 snag"));
});
