// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { METRES_PER_LAT, metresPerLon } from "../base/geo";
import { storedChanged } from "../base/stored-changes";
import { Auto } from "../boat/auto";
import { Course, scanOf } from "../boat/course";
import { boatRemark, boatToast } from "../boat/messages";
import { saveZones, Zones } from "../boat/no-go-zones";
import { haltBoat } from "../boat/stop";
import { setUpZones, watchZones, zoneAt, zoneRefusal } from "./zones";

vi.mock("../boat/messages", { spy: true });
vi.mock("../boat/stop", { spy: true });

vi.useFakeTimers();
const at = (x: number, y: number) => ({ lat: 48 + y / METRES_PER_LAT, lon: 17 + x / metresPerLon(48) });
const corners = (...points: [number, number][]) =>
  points.map(([x, y]) => [at(x, y).lat, at(x, y).lon] as const);
const square = (name: string, x: number, side = 10) => ({
  id: x,
  name,
  pts: corners([x, 0], [x + side, 0], [x + side, side], [x, side]),
});
/** A bow tie: both halves lie inside, although one is drawn the other way round. */
const bow = { id: 2, name: "bow", pts: corners([0, 20], [10, 30], [10, 20], [0, 30]) };

const said: string[] = [];
vi.mocked(boatToast).mockImplementation((text) => void said.push(text));
vi.mocked(boatRemark).mockImplementation((text) => void said.push(text));
const halt = vi.mocked(haltBoat).mockImplementation(() => {});
setUpZones();

beforeEach(() => {
  vi.advanceTimersByTime(10_000);
  said.length = 0;
  halt.mockClear();
  Course.isHome();
  Object.assign(Auto, { boat: null, homePt: null });
  Zones.list = [square("reeds", 0), square("big reeds", -5, 20), bow];
});

test.each([
  ["the first one in the list counts", 5, 5, "reeds"],
  ["in the bow's left half", 1, 25, "bow"],
  ["between its halves", 5, 21, undefined],
  ["outside", 40, 5, undefined],
])("which zone lies there: %s", (_, x, y, name) => {
  expect(zoneAt(at(x, y))?.name).toBe(name);
});

const HOME = 11;
const HOLD = 4;
test.each([
  ["past it", [at(-20, -20), at(40, -20)], {}, HOLD, ""],
  ["through it, with no point inside", [at(-20, 5), at(40, 5)], {}, HOLD, "reeds"],
  ["on the way from the boat", [at(40, 5)], { boat: at(-20, 5) }, HOLD, "reeds"],
  ["on the way home", [at(40, 5)], { homePt: at(-20, 5) }, HOME, "reeds"],
  ["home isn't the end", [at(40, 5)], { homePt: at(-20, 5) }, HOLD, ""],
  ["the boat is inside already", [at(40, 40)], { boat: at(5, 5) }, HOLD, "reeds"],
  ["no route", [], { boat: at(5, 5) }, HOLD, ""],
])("a route is refused for a zone: %s", (_, points, known, action, name) => {
  Object.assign(Auto, known);
  Zones.list = [square("reeds", 0)];
  expect(zoneRefusal(points.map((point) => ({ ...point, action })))).toBe(
    name && `⛔ The route crosses a no-go area “${name}” – the boat must not go there.`,
  );
});

test("the boat is halted once a stay, and the angler warned every 4 s", () => {
  const inside = at(5, 5);
  const outside = at(90, 90);
  const sail = (point: typeof inside, seconds: number) => {
    for (let i = 0; i < seconds; i++) {
      watchZones(point);
      vi.advanceTimersByTime(1000);
    }
  };
  sail(inside, 9);
  expect([halt.mock.calls.length, said]).toEqual([
    0,
    Array(3).fill("⛔ The boat is in a no-go area “reeds”"),
  ]);

  Object.assign(Auto, { connected: true, boat: inside, st: { water: true } });
  Course.setOff(scanOf([]));
  sail(inside, 9);
  expect([halt.mock.calls.length, said.at(-1)]).toEqual([
    1,
    "⛔ The boat is in a no-go area “reeds” – stopping the mission",
  ]);
  // After another order of the angler the notice no longer says that the boat is stopping.
  Auto.stops++;
  sail(inside, 5);
  expect([halt.mock.calls.length, said.at(-1)]).toEqual([1, "⛔ The boat is in a no-go area “reeds”"]);
  sail(outside, 4);
  sail(inside, 1);
  expect(halt).toHaveBeenCalledTimes(2);

  // Another zone within 4 s of the last alert: the boat is stopped at once, and the angler told why.
  sail(outside, 1);
  said.length = 0;
  sail(at(1, 25), 3);
  expect([halt.mock.calls.length, said]).toEqual([
    3,
    ["⛔ The boat is in a no-go area “bow” – stopping the mission"],
  ]);
});

test("what is no zone is left out, and kept aside before the list is written", () => {
  const good = square("reeds", 0);
  const bad = { id: 1, name: "", pts: [...good.pts, [null, 17]] };
  const stored = JSON.stringify([null, { id: 1, pts: good.pts.slice(2) }, bad, { ...good, colour: "red" }]);
  localStorage.setItem("qlm-zones", stored);
  storedChanged(["qlm-zones"]);
  expect(Zones.list).toEqual([{ ...good, colour: "red" }]);

  expect(saveZones()).toBe(true);
  expect(localStorage.getItem("qlm-spare-zones")).toBe(stored);
  expect(JSON.parse(localStorage.getItem("qlm-zones")!)).toEqual(Zones.list);
});
