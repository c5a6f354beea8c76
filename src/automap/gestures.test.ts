// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { Ed } from "../boat/drawing";
import { beginEditor } from "../mission/editor";
import { showEditorBar } from "../mission/editor-bar";
import { dragPoint, grabPoint, tapDrawing } from "../mission/editor-fingers";
import { setHome } from "../mission/home";
import { planArea } from "../mission/plan";
import { refuseInZone, zoneAt } from "../mission/zones";
import { MapMenu } from "./context-menu";
import { draggedHome, setUpBoatMapGestures } from "./gestures";

vi.mock("../mission/editor", { spy: true });
vi.mock("../mission/editor-bar", { spy: true });
vi.mock("../mission/editor-fingers", { spy: true });
vi.mock("../mission/home", { spy: true });
vi.mock("../mission/plan", { spy: true });
vi.mock("../mission/zones", { spy: true });

type Point = readonly [number, number];

const canvas = document.createElement("canvas");
/** What the map's neighbours were asked for. */
const asked: unknown[][] = [];
const note =
  (name: string) =>
  (...what: unknown[]) =>
    void asked.push([name, ...what]);

beforeAll(() => {
  setUpBoatMapGestures(canvas);
  vi.mocked(planArea).mockImplementation(note("lanes"));
  vi.mocked(setHome).mockImplementation(async ({ lat, lon }) => void asked.push(["home", lat, lon]));
  vi.mocked(refuseInZone).mockImplementation(note("refused"));
  vi.mocked(beginEditor).mockImplementation(note("begin"));
  vi.mocked(tapDrawing).mockImplementation(note("tap"));
  vi.mocked(dragPoint).mockImplementation(note("drag"));
  vi.mocked(showEditorBar).mockImplementation(() => {});
  vi.mocked(grabPoint).mockImplementation(([x, y]) =>
    Math.hypot(x - 400, y - 300) < 28 ? [400 - x, 300 - y] : null,
  );
});

const pointAt = (x: number, y: number) => AM.ll(x, y);
const pinAt = (x: number, y: number) => ({ la: pointAt(x, y).lat, lo: pointAt(x, y).lon, d: 0 });

/** A metre is a pixel, and the middle of the canvas lies at 400, 300. */
beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(MapMenu, "menu").mockImplementation(note("menu"));
  AM.origin(48, 17, true);
  Object.assign(AM, { W: 800, H: 600, cx: 0, cy: 0, mpp: 1, rot: 0, follow: true });
  Object.assign(Auto, { homePt: null, rect: null });
  Course.isHome();
  Course.planned([]);
  Ed.mode = null;
  app.currentPins = [];
  asked.length = 0;
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function fire(type: string, [clientX, clientY]: Point, pointerId = 1): void {
  canvas.dispatchEvent(new PointerEvent(type, { pointerId, clientX, clientY }));
}

function drag(...[from, ...way]: Point[]): void {
  fire("pointerdown", from);
  for (const point of way) fire("pointermove", point);
  fire("pointerup", way.at(-1) ?? from);
}

/** Everything lies in the middle of the map. */
function crowd(): void {
  Auto.homePt = pointAt(0, 0);
  app.currentPins = [pinAt(0, 0)];
  Auto.rect = { th: 0, a: [-50, -50], b: [50, 50] };
}

function leaveOnlyArea(): void {
  Auto.homePt = null;
  app.currentPins = [];
}

test.each([
  [
    "a point that is being edited",
    () => Object.assign(Ed, { mode: "route" }),
    [["drag", [430, 300], [0, 0]]],
  ],
  ["the home", () => {}, [["home", expect.closeTo(48), expect.closeTo(17.0004, 4)]]],
  ["a spot, though dragging it moves the map", () => Object.assign(Auto, { homePt: null }), []],
  ["the scan area", leaveOnlyArea, [["lanes"]]],
  [
    "nothing else while the boat could go on with its scan",
    () => {
      leaveOnlyArea();
      Course.setOff(scanOf(Course.plan));
      Course.stopped();
    },
    [],
  ],
  [
    "nothing else once the scan is finished, also when the boat has come home",
    () => {
      leaveOnlyArea();
      Course.setOff(scanOf(Course.plan));
      Course.done();
      Course.isHome();
    },
    [],
  ],
])("of all that lies under it a finger takes %s", (_, remove, expected) => {
  crowd();
  remove();
  drag([400, 300], [430, 300]);
  expect(asked).toEqual(expected);
  expect(AM.follow).toBe(expected.length > 0);
});

test.each([
  ["a point that is being edited", () => Object.assign(Ed, { mode: "route" })],
  ["the home", () => {}],
  ["the scan area", () => Object.assign(Auto, { homePt: null })],
])("a second finger lets go of %s, and zooms", (_, prepare) => {
  crowd();
  app.currentPins = [];
  prepare();
  fire("pointerdown", [400, 300], 1);
  fire("pointermove", [410, 300], 1);
  asked.length = 0;
  fire("pointerdown", [510, 300], 2);
  fire("pointermove", [610, 300], 2);
  for (const id of [1, 2]) fire("pointerup", [0, 0], id);
  expect([asked, AM.mpp, draggedHome()]).toEqual([[], expect.closeTo(0.5), null]);
});

test("the home stays where it is when a finger drags it into a no-go zone", () => {
  Auto.homePt = pointAt(0, 0);
  vi.mocked(zoneAt).mockReturnValueOnce({ id: 1, name: "reeds", pts: [] });
  drag([400, 300], [430, 300]);
  expect([asked, draggedHome()]).toEqual([[["refused"]], null]);
});

test.each([
  ["a spot opens its menu", () => Object.assign(app, { currentPins: [pinAt(0, 0)] }), [["menu", [400, 290]]]],
  ["the home opens its editor", () => Object.assign(Auto, { homePt: pointAt(0, 0) }), [["begin", "home"]]],
  ["open water does nothing", () => {}, []],
  [
    "while points are placed each tap is one, also within the scan area",
    () => {
      Ed.mode = "goto";
      Auto.rect = { th: 0, a: [-90, -90], b: [90, 90] };
      vi.mocked(grabPoint).mockReturnValueOnce(null);
    },
    [["tap", [400, 290]]],
  ],
])("a tap: %s", (_, prepare, expected) => {
  prepare();
  drag([400, 290], [404, 290]);
  expect(asked).toEqual(expected);
});

test("a finger that rests opens the menu, whatever lies under it; nothing follows from its lifting", () => {
  crowd();
  fire("pointerdown", [400, 300]);
  fire("pointermove", [405, 300]);
  vi.advanceTimersByTime(600);
  fire("pointermove", [470, 300]);
  fire("pointerup", [470, 300]);
  expect([asked, AM.cx, draggedHome()]).toEqual([[["menu", [400, 300]]], 0, null]);
});

test.each([
  ["one that moves", () => fire("pointermove", [409, 300])],
  ["a second one", () => fire("pointerdown", [200, 200], 2)],
  ["one that is lifted", () => fire("pointerup", [400, 300])],
])("no menu for %s", (_, act) => {
  fire("pointerdown", [400, 300]);
  act();
  vi.advanceTimersByTime(1000);
  for (const id of [1, 2]) fire("pointerup", [400, 300], id);
  expect(asked).toEqual([]);
});

test("two fingers zoom and turn the map with them; a third one changes nothing", () => {
  fire("pointerdown", [300, 300], 1);
  fire("pointerdown", [500, 300], 2);
  fire("pointerdown", [100, 100], 3);
  fire("pointermove", [700, 500], 3);
  expect([AM.mpp, AM.rot]).toEqual([1, 0]);
  const turn = (10 * Math.PI) / 180;
  const [x, y] = [200 * Math.cos(turn), 200 * Math.sin(turn)];
  fire("pointermove", [400 - x, 300 - y], 1);
  fire("pointermove", [400 + x, 300 + y], 2);
  expect([AM.mpp, AM.rot]).toEqual([expect.closeTo(0.5), expect.closeTo(-turn)]);
  for (const id of [1, 2, 3]) fire("pointerup", [0, 0], id);
});
