// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { byId, query } from "../base/dom";
import { testGrid } from "../scan/testing";
import { renderPage } from "../start/page";
import { setUpGestures, zoomMapAt } from "./gestures";
import { measuring } from "./measuring";
import { showPointPopup } from "./popups";
import { layoutMap, view, ZOOM_MAX } from "./view";

// With an empty `drawMap` a settled gesture or a return to north changes only numbers of the view,
// and these are what the tests read.
vi.mock("./drawing", () => ({ drawMap() {} }));
vi.mock("./popups", { spy: true });

type Point = [number, number];

const tapped = vi.fn();
const scrolled = vi.fn();

beforeAll(() => {
  renderPage();
  view.bgCanvas = byId<HTMLCanvasElement>("bg");
  view.mapCanvas = byId<HTMLCanvasElement>("map");
  // happy-dom computes no layout, so the map's wrapper needs a size given by hand.
  vi.spyOn(query(".canvaswrap")!, "getBoundingClientRect").mockReturnValue(new DOMRect(0, 0, 696, 500));
  setUpGestures();
  // A long press passes a plain point and a click passes its event; reduced to two numbers, both
  // compare alike.
  vi.mocked(showPointPopup).mockImplementation((tap) => tapped(tap.clientX, tap.clientY));
});

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("innerHeight", 625);
  vi.stubGlobal("scrollBy", scrolled);
  view.mapRotation = 0;
  app.grid = testGrid(100, 50, () => 2);
  layoutMap();
  tapped.mockClear();
  scrolled.mockClear();
});

afterEach(() => {
  // Left on, it would suppress the long press in the tests that follow.
  measuring.on = false;
  vi.useRealTimers();
});

function pointer(type: string, pointerId: number, [clientX, clientY]: Point): void {
  view.mapCanvas.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY }));
}

function press(id: number, ...[start, ...way]: Point[]): void {
  pointer("pointerdown", id, start);
  for (const point of way) pointer("pointermove", id, point);
}

/** Presses both fingers, at 300,250 and 400,250, and then moves them in turn, point by point. */
function twoFingers(first: string, second: string): void {
  press(1, [300, 250]);
  press(2, [400, 250]);
  const other = way(second);
  // The fingers report alternately. The second way needs at least as many points as the first,
  // since a missing one can't be destructured.
  way(first).forEach((point, i) => {
    pointer("pointermove", 1, point);
    pointer("pointermove", 2, other[i]);
  });
}

const way = (points: string) => points.split(" ").map((point) => point.split(",").map(Number) as Point);

/**
 * The position is irrelevant, as lifting reads only the id. Fingers left down would stay in the
 * module's list and count in the next test.
 */
function lift(...ids: number[]): void {
  for (const id of ids) pointer("pointerup", id, [0, 0]);
}

/**
 * Far from where the presses start, so that the expected point tells a click from a long press.
 */
const click = () => view.mapCanvas.dispatchEvent(new MouseEvent("click", { clientX: 5, clientY: 5 }));

// Travel adds up both axes: 103,103 is 3 + 3 = 6 and still a tap, 104,103 is 7 and a pan. A press
// of 600 ms outlasts the 550 of a long press.
test.each<[string, Point, number, Point[]]>([
  ["a still press", [100, 100], 200, [[5, 5]]],
  ["a press that trembles", [103, 103], 200, [[5, 5]]],
  ["a pan", [104, 103], 200, []],
  ["a long press, and not again by its click", [100, 100], 600, [[100, 100]]],
  ["a pan that takes long", [104, 103], 600, []],
])("%s", (_, to, time, taps) => {
  press(1, [100, 100], to);
  // The time must pass before the finger lifts, because lifting cancels the long press.
  vi.advanceTimersByTime(time);
  lift(1);
  click();
  expect(tapped.mock.calls).toEqual(taps);
});

test("the right button doesn't take hold of the map", () => {
  const { VX } = view;
  view.mapCanvas.dispatchEvent(new PointerEvent("pointerdown", { pointerId: 1, button: 2 }));
  pointer("pointermove", 1, [100, 0]);
  expect(view.VX).toBe(VX);
});

test("there is no long press while measuring", () => {
  measuring.on = true;
  press(1, [100, 100]);
  vi.advanceTimersByTime(600);
  lift(1);
  expect(tapped).not.toHaveBeenCalled();
});

// The fingers start 100 apart. Spreading to 120 must give 1.2, not 120 / 110 from the step before.
// A finger 8 lower turns the line by 0.08, below the threshold of 0.1; at 14 the whole 0.139 is
// applied at once. `scroll` is the last step alone, such as 269 - 276 = -7, and undefined if the
// page never scrolled.
test.each<[string, string, string, { zoom?: number; turn?: number; scroll?: number }]>([
  ["hardly moved fingers do nothing", "300,250 295,255", "400,250 405,255", {}],
  ["spreading zooms by the whole ratio", "300,250 295,250", "410,250 415,250", { zoom: 1.2 }],
  ["a turn begins with all that came before", "300,250 300,250", "400,258 400,264", { turn: 0.139 }],
  [
    "down together scrolls the page",
    "300,255 300,262 300,269 300,276",
    "400,255 400,262 400,269 400,276",
    { scroll: -7 },
  ],
  ["and does so when they are fast", "300,265 300,280 300,295", "400,265 400,280 400,295", { scroll: -15 }],
  [
    "and stays with it",
    "300,255 300,262 300,269 300,276 200,276",
    "400,255 400,262 400,269 400,276 500,276",
    { scroll: 0 },
  ],
])("two fingers: %s", (_, first, second, { zoom = 1, turn = 0, scroll }) => {
  twoFingers(first, second);
  expect(view.VZ).toBeCloseTo(zoom, 1);
  expect(view.mapRotation).toBeCloseTo(turn, 1);
  expect(scrolled.mock.lastCall?.[1]).toBe(scroll);
  lift(1, 2);
});

test("the ground stays under the fingers while they turn, spread and move", () => {
  // Turns a screen point back about the middle of the box and returns the column and row of the
  // grid beneath it.
  const under = (x: number, y: number) => {
    const dx = x - view.boxW / 2;
    const dy = y - view.boxH / 2;
    const { mapRotation: turn, canvasW, canvasH, scale, OX, OY } = view;
    const px = dx * Math.cos(turn) + dy * Math.sin(turn) + canvasW / 2;
    const py = dy * Math.cos(turn) - dx * Math.sin(turn) + canvasH / 2;
    return [(px - OX) / scale, (py - OY) / scale];
  };
  const before = [under(300, 250), under(400, 250)];
  twoFingers("300,250 320,180 310,160", "400,250 440,260 450,300");
  const after = [under(310, 160), under(450, 300)];
  // The line ends at 45 degrees, about 0.785, so this rules out that the ground stayed only
  // because nothing turned.
  expect(view.mapRotation).toBeGreaterThan(0.5);
  after.flat().forEach((value, i) => {
    expect(value).toBeCloseTo(before.flat()[i], 6);
  });
  lift(1, 2);
});

test("a map that is hardly turned returns to north when the last finger lifts", () => {
  twoFingers("300,250 300,250 300,250", "400,250 400,264 400,250");
  expect(view.mapRotation).toBe(0.000001);
  // One finger is still down, so the map must not snap yet.
  lift(1);
  expect(view.mapRotation).toBe(0.000001);
  lift(2);
  expect(view.mapRotation).toBe(0);
});

test("at the last zoom nothing is drawn again", () => {
  view.VZ = ZOOM_MAX;
  // An earlier gesture may have left this set, as its settling timer was a fake one that never
  // ran.
  view.gestureActive = false;
  zoomMapAt(2, 10, 10);
  expect(view.gestureActive).toBe(false);
});
