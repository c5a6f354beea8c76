// @vitest-environment happy-dom

import { beforeAll, expect, test, vi } from "vitest";
import { app, setCurrentPins } from "../app/state";
import { writeText } from "../base/store";
import { Auto } from "../boat/auto";
import type { LoadedScan, RecordedTrip, ScanPoint } from "../scan/records";
import { testGrid } from "../scan/testing";
import { renderPage } from "../start/page";
import { inOneGo } from "./drawing-steps";
import { KeptDrawing } from "./kept-drawing";
import { overlays } from "./layers";
import { offerModes } from "./modes";
import { isOn } from "./option-values";
import { setUpOptions } from "./options";
import { scanHull } from "./outlines";
import { setUpOverlays } from "./overlays";
import { addPointAction, pointAt, showPointPopup, type TappedPoint } from "./popups";
import { lengthText, lineText } from "./read-out";
import { cursorOn, traceTrip } from "./trip-layer";
import { view } from "./view";

// The spy option keeps the real functions and only records their calls, so the map still paints as
// usual while the last test can ask whether a repaint took place.
vi.mock("./drawing-steps", { spy: true });

// The order matters: setUpOptions reads the stored flags once and attaches its listeners to
// controls that renderPage must have put on the page.
beforeAll(() => {
  writeText("qlm-xMud", "1");
  writeText("qlm-optSnag", "yes");
  renderPage();
  setUpOptions();
  view.mapCanvas = document.querySelector<HTMLCanvasElement>("#map")!;
});

/**
 * Lists the modes whose buttons aren't hidden, in page order, so the expectations also fix the
 * order of the buttons.
 */
const offered = () =>
  [...document.querySelectorAll<HTMLElement>(".modes [data-mode]:not([hidden])")].map(
    ({ dataset }) => dataset.mode,
  );

test("stored features come back, anything but 1 is off, and nothing stored leaves the default", () => {
  // xType is on without a stored value because its feature is added with on: true; xPlat has
  // neither a stored value nor such a default.
  expect((["xMud", "optSnag", "xType", "xPlat"] as const).map(isOn)).toEqual([true, false, true, false]);
});

test("modes are offered by what the grid has, and a lost one falls back to depth", () => {
  const layer = new Float64Array(9);
  app.grid = testGrid(3, 3, () => 1, { rawH: layer, rawM: layer });
  offerModes();
  expect(offered()).toEqual(["depth", "relief", "slope", "hard", "weed", "feed", "type", "mud"]);
  app.mapMode = "weed";
  // This grid lacks the layers that weed needs, so offerModes hides the button of the current mode
  // and has to choose another one.
  app.grid = testGrid(3, 3, () => 1, { rawE: layer });
  offerModes();
  expect(offered()).toEqual(["depth", "relief", "slope", "type"]);
  expect(app.mapMode).toBe("depth");
});

test("a square track has four corners, and a new grid gives it a new outline", () => {
  // Walks once around a square with sides of 3. The 16 points include each corner twice and two
  // points inside each side; the hull must drop both kinds. Their mean stays 1.5 on both axes.
  const corners = [0, 1, 2, 3].flatMap((i) => [
    [i, 0],
    [3, i],
    [3 - i, 3],
    [0, 3 - i],
  ]);
  const pts = corners.map(([lo, la]) => ({ lo, la }) as ScanPoint);
  const scan = { prep: { pts } } as LoadedScan;
  const frame = { lat0: 0, lon0: 0, kx: 1, ky: 1 };
  const grid = testGrid(3, 3, () => 1, frame);
  expect(scanHull(scan, grid)).toMatchObject({
    h: [
      [0, 0],
      [3, 0],
      [3, 3],
      [0, 3],
    ],
    c: [1.5, 1.5],
  });
  // Checks identity, not equality: for the same grid the cached outline itself must come back.
  expect(scanHull(scan, grid)).toBe(scanHull(scan, grid));
  // The hull in degrees is reused, but its place is worked out anew: the middle 1.5, 1.5 becomes
  // (1.5 - 1) * 1 = 0.5 east and 1.5 * 2 = 3 north.
  const elsewhere = testGrid(3, 3, () => 1, { ...frame, lon0: 1, ky: 2 });
  expect(scanHull(scan, elsewhere)).toMatchObject({ c: [0.5, 3] });
});

// The number of decimals follows the length before rounding: 9.996 is below 10 and keeps two,
// although it then reads as 10,00.
test.each([
  [9.996, "10,00 m"],
  [10, "10,0 m"],
  [7.25, "7,25 m"],
])("%d m reads %s", (metres, text) => {
  expect(lengthText(metres)).toBe(text);
});

test("a line over measured water tells its depths and slope", () => {
  const line = [
    { x: 0, y: 0 },
    { x: 12.3, y: 0 },
  ];
  // The depth rises by 3.45 - 2.1 = 1.35 m over 12.3 m, and the arctangent of that ratio is about
  // 6.3 degrees, shown as 6.
  expect(lineText(line, ({ x }) => (x ? 3.45 : 2.1))).toBe(
    "12,3 m\ndepth 2.10 → 3.45 m\ndifference +1.35 m · slope 6°",
  );
  // Without a depth at the ends only the length is left.
  expect(lineText(line, () => Number.NaN)).toBe("12,3 m");
  expect(lineText([line[0]], () => 1)).toBe("tap the next point");
});

test("an action ignores a tap right after the popup has opened, and uses the current grid", () => {
  vi.useFakeTimers();
  const saved: TappedPoint[] = [];
  addPointAction({ order: 1, icon: "flag", label: () => "Save", run: (point) => saved.push(point) });
  Object.assign(view, { scale: 10, OX: 0, OY: 0, canvasW: 30, canvasH: 30, boxW: 30, boxH: 30 });
  app.grid = testGrid(3, 3, () => 2);
  showPointPopup({ clientX: 15, clientY: 15 });
  const button = document.querySelector<HTMLElement>("#mpop .menu button")!;
  // A tap is a pointerdown followed by a click; detail 1 marks the click as a pointer's, since a
  // click from the keyboard has 0.
  const tap = () => {
    button.dispatchEvent(new PointerEvent("pointerdown", { bubbles: true }));
    button.dispatchEvent(new MouseEvent("click", { bubbles: true, detail: 1 }));
  };
  vi.advanceTimersByTime(300);
  tap();
  expect(saved).toEqual([]);

  // The expected spot, one grid metre north and east of 48, 17, is worked out in the old grid,
  // before the next line replaces it.
  const { la, lo } = pointAt(app.grid, 48 + 1 / app.grid.ky, 17 + 1 / app.grid.kx);
  // The new grid has another origin and depth 3 instead of 2. The saved point must keep its
  // degrees but take its cell from here.
  app.grid = testGrid(5, 5, () => 3, { xmin: -1, ymin: -1 });
  // The second tap comes 500 ms after the popup opened, the first came after 300 ms.
  vi.advanceTimersByTime(200);
  tap();
  expect(saved[0]).toMatchObject({ la: expect.closeTo(la, 9), lo: expect.closeTo(lo, 9), cell: { d: 3 } });
  expect(document.querySelector<HTMLElement>("#mpop")?.hidden).toBe(true);
  vi.useRealTimers();
});

test("a long trip is thinned out, but no line crosses a gap, and the end is met", () => {
  // Point 5000 carries the break, so the line must be lifted there even though thinning could step
  // over it.
  const pts = Array.from({ length: 9001 }, (_, x) => ({ x, y: 0, br: x === 5000 }) as ScanPoint);
  const trip = { i0: 0, i1: 9000 } as RecordedTrip;
  app.grid = testGrid(3, 3, () => 1, { pts, trips: [trip] });
  // With this view a point's screen x equals its index, so the recorded numbers can be read as
  // indexes.
  Object.assign(view, { scale: 1, OX: -0.5, OY: 0 });
  const moves: number[] = [];
  const lines: number[] = [];
  const ctx = {
    beginPath() {},
    moveTo: (x: number) => moves.push(x),
    lineTo: (x: number) => lines.push(x),
  } as unknown as CanvasRenderingContext2D;
  traceTrip(ctx, app.grid, trip, 0, 8000);
  expect(moves).toEqual([0, 5000]);
  expect(lines.slice(0, 3)).toEqual([3, 6, 9]);
  // 8000 is no multiple of the stride of 3, so the end has to be added on purpose.
  expect(lines.at(-1)).toBe(8000);
  expect(lines.length).toBe(2667);
});

test("a cursor of the last grid isn't looked for on the trips of a smaller one", () => {
  app.replayPoint = 2792;
  // The last index of a trip still belongs to it.
  expect(cursorOn({ i0: 0, i1: 2792 } as RecordedTrip)).toBe(2792);
  expect(cursorOn({ i0: 0, i1: 1055 } as RecordedTrip)).toBeNull();
});

test("pins that join the list after the map was drawn are drawn too", () => {
  const drawing = new KeptDrawing();
  drawing.claim("");
  expect(drawing.shows("")).toBe(true);
  // Passes a new list instead of pushing to the old one; the key given to shows is unchanged, so
  // only the pins can make the drawing outdated.
  setCurrentPins([...app.currentPins, { la: 48, lo: 17, d: 2, note: "" }]);
  expect(drawing.shows("")).toBe(false);
});

test("a lost boat disappears after 15 s, though nothing else moves", () => {
  // Fake timers must be in place before setUpOverlays, or its interval would run on the real
  // clock.
  vi.useFakeTimers();
  setUpOverlays();
  const painted = vi.mocked(inOneGo).mockClear();
  const drawn = vi.fn();
  // Stands in for the canvas: it accepts every property and method, and counts only fill.
  const ctx = new Proxy({} as CanvasRenderingContext2D, {
    get: (_, name) => (name === "fill" ? drawn : () => {}),
    set: () => true,
  });
  const drawBoat = () => overlays.find(({ order }) => order === 60)!.draw(ctx, app.grid!);
  Auto.boat = { lat: 48, lon: 17, t: Date.now() };
  // Drawing also notes that the boat is shown; without that the interval would never ask for a
  // repaint.
  drawBoat();
  expect(drawn).toHaveBeenCalledOnce();
  // At 14 s the position is still younger than BOAT_AGE; the check at 15 s finds it too old.
  vi.advanceTimersByTime(14_000);
  expect(painted).not.toHaveBeenCalled();
  vi.advanceTimersByTime(2000);
  expect(painted).toHaveBeenCalled();
  drawBoat();
  // Still one call in total, so the second drawing painted no boat.
  expect(drawn).toHaveBeenCalledOnce();
  Auto.boat = null;
  vi.useRealTimers();
});
