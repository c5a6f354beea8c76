// @vitest-environment happy-dom

import { beforeAll, beforeEach, expect, test } from "vitest";
import { app } from "../app/state";
import { steadyNow } from "../base/clock";
import { render } from "../base/dom";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { Live } from "../boat/live";
import type { BoatStatus } from "../boat/status";
import { tripBy } from "../mission/trip-route";
import { createPlace } from "../places/create-place";
import type { LoadedScan } from "../scan/records";
import { boatMode } from "./boat-mode-markup";
import { arrival, shortWay, showChips, showHeader } from "./header";

// Up to 1000 the metres are rounded but not shortened, so 999.6 still reads "1000"; from 1000 on
// they are divided, and 1234 becomes 1.234 and then "1.2k".
test.each([
  [134.6, "135"],
  [999.6, "1000"],
  [1000, "1.0k"],
  [1234, "1.2k"],
])("%d m reads %s", (metres, text) => expect(shortWay(metres)).toBe(text));

// Below 90 s the time goes to the nearest 5 s, at least 5: 41.7 / 5 rounds to 8, hence 40. 250 s
// is 4.17 min. A speed of 0 gives Infinity, which shows as dots.
test.each([
  [50 / 1.2, "~40 s"],
  [1, "~5 s"],
  [300 / 1.2, "~4 min"],
  [50 / 0, "· · ·"],
])("an arrival in %d s reads %s", (seconds, text) => expect(arrival(seconds)).toBe(text));

/**
 * The first fact with text in document order. `showLabel` moves the label within this line, so the
 * order tells what a small screen keeps; empty elements are skipped.
 */
const first = () => [...document.querySelectorAll(".qline > *")].find(({ textContent }) => textContent);

const status: BoatStatus = {
  ...{ water: true, calib: false, paused: false, emerg: 0, leds: true, sonar: true, stealth: false },
  ...{ home: true, L: false, R: false, H: false, gps: 2, hdg: 0, hdop: 0.9, conn: 5, wt: 15.4 },
};

beforeAll(() => render(boatMode(), document.body));
// `Auto.hold`, `Auto.vel`, `app.scans` and `Live.cont` aren't reset here, so a test that depends
// on them sets them itself.
beforeEach(() => {
  Object.assign(Auto, { connected: true, _lastHb: steadyNow(), st: status, boat: null, lastSeen: null });
  Object.assign(Live, { hist: [], eoff: 0, last: null });
  Course.stopped();
});

test("unusual figures say first what they are", () => {
  // An `eoff` of 1 picks the column before the newest, the one with depth 2, and that makes the
  // label unusual.
  Object.assign(Live, { hist: [{ d: 2 }, { d: 3 }], eoff: 1 });
  showHeader();
  expect(first()?.textContent).toBe("on the sonar · from the tablet / depth");
  Live.eoff = 0;
  showHeader();
  expect(first()?.textContent).toMatch(/^\d+:\d+/);
  Auto.boat = { lat: 48, lon: 17, t: 0 };
  Course.setOff(tripBy({ lat: 48.001, lon: 17, note: "" }, []));
  showHeader();
  expect(first()?.textContent).toBe("boat heading to a point · remaining · arrival");
});

test.each([
  ["whose link is gone", { connected: false }, "Boat not connected"],
  ["that is silent", { _lastHb: Number.NEGATIVE_INFINITY }, "Waiting for boat status…"],
  [
    "that pauses, with the way to go on",
    { st: { ...status, paused: true } },
    "Autopilot paused · Continue: ",
  ],
  ["that holds its position", { hold: true }, "The boat holds its position"],
  ["in an emergency", { st: { ...status, emerg: 3 } }, "Emergency state: low boat battery"],
  ["on its way to a point", {}, "boat heading to a point · remaining · arrival"],
])("of a boat %s the header says so first", (_, state, text) => {
  Auto.boat = { lat: 48, lon: 17, t: 0 };
  Course.setOff(tripBy({ lat: 48.001, lon: 17, note: "" }, []));
  // `state` comes last so that its own `hold` wins over the reset. The trip is under way in each
  // row, so a state has to come before the trip's label.
  Object.assign(Auto, { hold: false }, state);
  showHeader();
  showChips();
  expect(first()?.textContent).toBe(text);
});

test("the header counts the scans that are on the map now, also one that was stopped and goes on", () => {
  createPlace();
  const counted = () => {
    showHeader();
    return document.querySelector("#qSess")?.textContent;
  };
  const [scan, live] = [{ live: false }, { live: true }] as LoadedScan[];
  app.scans = [scan, scan];
  expect(counted()).toBe("2 scans · 0 spots");
  app.scans = [scan, live];
  expect(counted()).toBe("1 scan · 0 spots");
  Live.cont = 20;
  expect(counted()).toBe("2 scans · 0 spots");
  // Both outlive the test, as `beforeEach` leaves them alone.
  app.scans = [];
  Live.cont = 0;
});

test("once its trip is over, the header goes on saying where the boat is", () => {
  Course.setOff(tripBy({ lat: 48.001, lon: 17, note: "" }, []));
  Course.done();
  showChips();
  expect(first()?.textContent).toBe("The boat is at its point");
});

test.each([
  ["drives", {}, "~2 min"],
  ["pauses", { st: { ...status, paused: true } }, "· · ·"],
  ["holds its position", { hold: true }, "· · ·"],
])("when a boat is there that %s", (_, state, text) => {
  // 0.001° of latitude is about 110 m, which at 1 m/s takes some 110 s and rounds to 2 min. A boat
  // that is kept in place has no arrival, whatever its speed.
  Object.assign(Auto, { boat: { lat: 48, lon: 17, t: 0 }, hold: false, vel: 1 }, state);
  Course.setOff(tripBy({ lat: 48.001, lon: 17, note: "" }, []));
  showHeader();
  expect(document.querySelector("#qGo b:last-child")?.textContent).toBe(text);
});

test("a depth from before the link broke isn't the present one; how far the boat was stays", () => {
  Object.assign(Auto, { homePt: { lat: 48, lon: 17 }, lastSeen: { lat: 48.001, lon: 17, t: 0 } });
  // With this `tPos` the figures are infinitely old, so the connection alone lets the depth count
  // as heard. The distance doesn't ask for that.
  Object.assign(Live, { last: { la: 48.001, lo: 17, d: 3.4, tPos: Number.NEGATIVE_INFINITY } });
  const figures = () => {
    showHeader();
    return ["qDist", "qDepth"].map((id) => document.getElementById(id)?.textContent);
  };
  expect(figures()).toEqual(["110", "3.4"]);
  Auto.connected = false;
  expect(figures()).toEqual(["110", "--"]);
});
