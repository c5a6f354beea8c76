// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { app } from "../app/state";
import { byId } from "../base/dom";
import { setUpDrawer } from "../map/drawer";
import { prepareScan } from "../scan/prepare";
import { plainPoint, testGrid } from "../scan/testing";
import { splitTrips, TRIP_GAP } from "../scan/trips";
import { renderPage } from "../start/page";
import { texts } from "../texts";
import { rideOfPin } from "./pin-ride";
import { setUpTripGap } from "./trip-gap";

// Stands in for the builder of pictures: a build does nothing and resolves to false.
vi.mock("./builder", () => ({ buildEcho: async () => false }));

test("another longest pause splits the shown track anew, and the replay stays at its time", () => {
  const rows = Array.from({ length: 40 }, (_, i) => ({ t: i * 1000, d: 2, la: 48, lo: 17, temp: 0 }));
  const before = prepareScan(rows, texts.scan.errors).pts.map(plainPoint);
  // The second half starts at 100 s, about 61 s after the first one ends: one trip at a limit of
  // 120 s, two at 30 s. Its points are copies, so each can get a position of its own below.
  const pts = [...before, ...before.map((point) => ({ ...point, t: point.t + 100_000 }))];
  pts.forEach((point, i) => {
    Object.assign(point, { cd: i / 2, x: i / 2, y: 0 });
  });

  localStorage.setItem("qlm-tripgap", "120");
  // The setting must be loaded before the drawer item is made, which preselects its value.
  TRIP_GAP.load();
  renderPage();
  setUpDrawer();
  setUpTripGap();
  const select = byId<HTMLSelectElement>("tgSel");
  expect(select.value).toBe("120");

  const trips = splitTrips(pts, TRIP_GAP.ms());
  expect(trips).toHaveLength(1);
  app.grid = testGrid(20, 20, () => 2, { pts, trips });
  app.sel = 0;
  app.play = 110_000;
  const spot = { la: 48, lo: 17, t: 110_000 };
  expect(rideOfPin(spot)?.ti).toBe(0);

  select.value = "30";
  // A value set by script fires no event, so the change is sent by hand.
  select.dispatchEvent(new Event("change"));
  expect(localStorage.getItem("qlm-tripgap")).toBe("30");
  expect(app.grid.trips).toHaveLength(2);
  // The cursor at 110 s now lies in the second trip, and the pending time has been used up.
  expect([app.sel, app.pendingSeekTime]).toEqual([1, null]);
  expect(rideOfPin(spot)?.ti).toBe(1);
});
