// @vitest-environment happy-dom
import { beforeEach, expect, test } from "vitest";
import { storedChanged } from "../base/stored-changes";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { arcBack, buildWayBack, chosenWayBack, keepOwnRoute, ownRouteTo } from "./chosen-way-home";
import { setUpWayHomeControls } from "./way-home-controls";

document.body.innerHTML = `
  <select id="autoBack"><option>classic</option><option>arc</option><option>route</option></select>
  <label id="autoBackRL"><select id="autoBackR"><option>5</option><option>8</option></select></label>
  <button id="apBackSet"></button>`;
AM.origin(48, 17, true);
setUpWayHomeControls();
const at = (x: number, y: number) => AM.ll(x, y);
const hidden = () => ["autoBackRL", "apBackSet"].filter((id) => document.getElementById(id)!.hidden);

beforeEach(() => {
  localStorage.clear();
  Auto.boat = { ...at(0, 0), t: 0 };
  AM.trail = [];
  Course.planned([]);
});

test.each([
  [null, "classic"],
  ["arc", "arc"],
  ["Arc", "classic"],
])("the stored way %s is %s", (stored, way) => {
  if (stored) localStorage.setItem("qlm-back-mode", stored);
  expect(chosenWayBack()).toBe(way);
});

test("an own route belongs to its home, and ends with the order to go there", () => {
  const home = at(0, 0);
  expect(keepOwnRoute(home, [at(50, 0), at(20, 0)])).toBe(true);
  expect([chosenWayBack(), hidden()]).toEqual(["route", ["autoBackRL"]]);
  expect([ownRouteTo(at(0, 29))?.length, ownRouteTo(at(0, 31))]).toEqual([2, null]);
  expect(buildWayBack("route", home)?.map(({ action }) => action)).toEqual([0, 0, 11]);
  expect(buildWayBack("route", at(0, 31))).toBeNull();

  keepOwnRoute(at(500, 0), [at(400, 0)]);
  keepOwnRoute(at(0, 1), [at(30, 0)]);
  expect([home, at(500, 0)].map((point) => ownRouteTo(point))).toEqual([[at(30, 0)], [at(400, 0)]]);
});

test("the panel shows the way that was chosen on another tablet", () => {
  localStorage.setItem("qlm-back-mode", "arc");
  localStorage.setItem("qlm-back-r", "8");
  storedChanged(["qlm-back-mode", "qlm-back-r"]);
  const shown = ["autoBack", "autoBackR"].map(
    (id) => (document.getElementById(id) as HTMLSelectElement).value,
  );
  expect([shown, hidden()]).toEqual([["arc", "8"], ["apBackSet"]]);
});

test("an unreadable route is kept aside, points without a place are left out", () => {
  localStorage.setItem("qlm-back", "{");
  keepOwnRoute(at(0, 0), [at(50, 0)]);
  expect(localStorage.getItem("qlm-spare-back")).toBe("{");
  localStorage.setItem(
    "qlm-back",
    JSON.stringify({ home: at(0, 0), pts: [at(1, 1), { lat: null, lon: 17 }] }),
  );
  expect(ownRouteTo(at(0, 0))).toEqual([at(1, 1)]);
});

test("the arc begins in the direction of the trail, else of the route's end", () => {
  const home = at(0, -100);
  expect(buildWayBack("arc", home)).toBeNull();
  Course.planned([at(0, -50), at(0, 0)].map((point) => ({ ...point, action: 0 })));
  const north = buildWayBack("arc", home)!;
  expect([north.length, north.at(-1)]).toEqual([8, { ...home, action: 11 }]);
  // To the west home lies to the left: a quarter turn.
  AM.trail = Array.from({ length: 6 }, (_, i) => [-i, 0]);
  expect(buildWayBack("arc", home)).toHaveLength(5);
  // The caller gives a heading that leads straight home.
  expect(arcBack(at(0, 0), home, [0, -1])).toHaveLength(1);
});
