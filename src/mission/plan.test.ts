// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course, currentMission, isPlanBegun, reachedInPlan, scanOf } from "../boat/course";
import { Ed } from "../boat/drawing";
import { Live } from "../boat/live";
import { panelMessage } from "../boat/messages";
import { saveAreaOfPlace } from "../places/sess";
import type { DepthGrid } from "../scan/grid";
import { setUpBattery } from "./battery";
import { clearBoatPlan, planArea, planDepth, planPolygon, setUpPlan, showEstimate } from "./plan";
import { tripBy } from "./trip-route";

vi.mock("../boat/messages", { spy: true });
vi.mock("../places/sess", { spy: true });

vi.useFakeTimers();
document.body.innerHTML = `<select id="autoSpace"><option value="0"></option><option value="2"></option></select>
  <div id="autoEst" hidden></div><p id="autoHint"></p>`;
const space = document.querySelector<HTMLSelectElement>("#autoSpace")!;
const box = document.querySelector<HTMLElement>("#autoEst")!;
const cards = () => [...box.querySelectorAll(".estg > div")].map((card) => card.textContent);
const notes = () => box.querySelector(".estn")?.textContent;
const tell = vi.fn();
vi.mocked(panelMessage).mockImplementation(tell);
AM.origin(48, 17, true);
setUpBattery();
setUpPlan();

beforeEach(() => {
  space.value = "0";
  tell.mockClear();
  Course.isHome();
  Object.assign(Auto, { bat: null, boat: null, homePt: null });
  Auto.rect = { th: 0, a: [80, 60], b: [0, 0] };
  planArea();
});

test("the cards tell what the area costs", () => {
  expect([box.hidden, ...cards()]).toEqual([
    false,
    "13lanes",
    "1047 mroute length",
    "~15 minscan time",
    "4.8 mlane spacing",
    "~5 %battery",
  ]);
  expect(notes()).toBe(
    "beam footprint ~2.6 m at depth 3.0 m · the map is interpolated between lanes – choose denser lanes for full coverage · battery: rough estimate, gets more accurate after the first run",
  );
  expect(Auto._estTxt).toBe("13 passes · 1047 m · ~15 min · battery ~5 %");
});

test("under way the battery is for the rest; little of it left is red", () => {
  Auto.bat = { boat: 12, ctl: 0, boatChg: false, ctlChg: false, t: 0 };
  Course.setOff(scanOf(Course.plan));
  Course.reached(23);
  showEstimate();
  expect(cards().at(-1)).toBe("~1 %battery – remaining");
  expect(box.querySelector(".low")).not.toBeNull();
  expect(notes()).toContain("battery now 12 % → after finishing and return ~12 %");
});

test("a changed area must be sent again, and is stored once the finger rests", () => {
  const save = vi.mocked(saveAreaOfPlace);
  Course.setOff(scanOf(Course.plan, 3));
  Course.reached(2);
  Course.stopped();
  for (let i = 0; i < 5; i++) planArea();
  expect(tell.mock.calls).toEqual([["The area has changed – send the route to the boat again."]]);
  expect([isPlanBegun(), reachedInPlan(), currentMission()]).toEqual([false, -1, "scan"]);
  expect(save).not.toHaveBeenCalled();
  vi.runAllTimers();
  expect(save).toHaveBeenCalledTimes(1);
});

test("another spacing leaves a scan alone that could go on once the boat is back in reach", () => {
  const { plan } = Course;
  Course.setOff(scanOf(plan));
  Course.stopped();
  Auto.connected = false;
  space.value = "2";
  space.dispatchEvent(new Event("change"));
  expect([Course.plan === plan, tell.mock.lastCall?.[0]]).toEqual([
    true,
    expect.stringContaining("next area"),
  ]);
});

test("half an area has no route, and leaves the mission alone", () => {
  Course.setOff(tripBy({ lat: 48, lon: 17, note: "" }, []));
  Auto.rect!.b = null;
  planArea();
  expect([Course.plan, currentMission(), Auto._estTxt]).toEqual([[], "goto", ""]);
  expect([box.hidden, cards()]).toEqual([true, []]);
});

test("nothing drops the route that the boat is following", () => {
  const { rect } = Auto;
  const { plan } = Course;
  Course.setOff(scanOf(plan));
  Ed.pts = [];
  for (const change of [clearBoatPlan, planArea, planPolygon]) change();
  expect([Course.plan, Auto.rect]).toEqual([plan, rect]);
  Course.stopped();
  clearBoatPlan();
  expect([Course.plan, Auto.rect]).toEqual([[], null]);
});

test("a polygon takes the rectangle's place, with the spacing that it was given", () => {
  space.value = "2";
  Ed.pts = [AM.ll(0, 0), AM.ll(1000, 0), AM.ll(1000, 1000), AM.ll(0, 1000)];
  planPolygon();
  expect([Auto.rect, Course.plan.length <= 323, cards()[3]]).toEqual([null, true, "7.0 mlane spacing"]);
  expect(notes()).toContain("spacing increased (max 324 points)");
});

test("a scan is planned for the shallow quarter of the map, else for the depth below the boat", () => {
  const grid = (...depths: number[]) => ({ z: Float64Array.from(depths) }) as DepthGrid;
  expect(planDepth()).toBe(3);
  Live.last = { la: 48, lo: 17, d: 4 };
  app.grid = grid(...Array(20).fill(2), Number.NaN, 0);
  expect(planDepth()).toBe(4);
  app.grid = grid(...Array.from({ length: 40 }, (_, i) => 40 - i));
  expect(planDepth()).toBe(11);
});
