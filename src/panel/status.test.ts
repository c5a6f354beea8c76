// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { boatChanged } from "../boat/news";
import type { BoatStatus } from "../boat/status";
import { isHomeReady } from "../mission/home";
import { useTexts } from "../texts";
import { en } from "../texts/en";
import { setUpStatus } from "./status";

// Checks the three battery tiles and the chips of the boat's state as they appear in the page.
// `setUpStatus` runs once, before the tests and with a battery of the tests' own in `navigator`.
// The tests then change `Auto` and call `boatChanged`, which makes `showStatus` draw again. Each
// test gets a fresh page and a connected boat, and `afterEach` puts back the fields of `Auto` that
// were changed.
vi.mock("../mission/home", { spy: true });

const status: BoatStatus = {
  ...{ water: true, calib: false, paused: false, emerg: 0, leds: true, sonar: true, stealth: false },
  ...{ home: true, L: false, R: false, H: false, gps: 2, hdg: 0, hdop: 0.9, conn: 5, wt: 15.4 },
};
/**
 * Copied before `setUpStatus`, so that `afterEach` also takes the tablet's battery out again.
 */
const before = { ...Auto };

useTexts(en);
vi.mocked(isHomeReady).mockImplementation(() => Auto.hasHome);
/**
 * A real `EventTarget`, because `tabBat` adds listeners to it.
 */
const tablet = Object.assign(new EventTarget(), { level: 0.8, charging: false });
vi.stubGlobal("navigator", { getBattery: async () => tablet });
setUpStatus();
// `tabBat` stores the battery in a `then`, which needs this turn to run.
await Promise.resolve();
/**
 * Read now: after the first test `afterEach` has already reset `Auto.tab`.
 */
const knownAtStart = Auto.tab;

beforeEach(() => {
  document.body.innerHTML = `
    ${["batBoat", "batCtl", "batTab"].map((id) => `<div id="${id}"><b></b><small></small></div>`).join("")}
    <div id="apState"></div>`;
  Object.assign(Auto, { connected: true, st: status });
});

afterEach(() => {
  for (const key of ["connected", "st", "bat", "tab", "rtt", "loss", "linkQ"] as const) {
    Object.assign(Auto, { [key]: before[key] });
  }
});

const tile = (id: string) => {
  const element = document.getElementById(id)!;
  return [element.className, ...[...element.children].map(({ textContent }) => textContent)];
};
/**
 * Gives "look: text". A chip without a look begins with the bare colon.
 */
const chips = () =>
  [...document.querySelectorAll("#apState span")].map(
    ({ className, textContent }) => `${className.replace("chip", "").trim()}: ${textContent}`,
  );

test("the tablet's battery is known before anybody opens the panel", () => {
  expect(knownAtStart).toBe(tablet);
});

test("batteries tell level, charging and range; what is no level shows a dash", () => {
  const bat = { boat: 80, ctl: 0, boatChg: false, ctlChg: false, t: 0 };
  // The tablet's level runs from 0 to 1: 0.196 shows as 20 %. The 0 of `ctl` counts as no level.
  Object.assign(Auto, { bat, tab: { level: 0.196, charging: false } });
  boatChanged();
  expect([tile("batBoat"), tile("batCtl"), tile("batTab")]).toEqual([
    ["", "80 %", "range ~17.9 km"],
    ["", "—", ""],
    ["low", "20 %", ""],
  ]);
  // 39.6 is rounded for display, and 101 lies above the range and shows a dash. Charging takes the
  // place of the boat's range.
  Object.assign(Auto, { bat: { ...bat, boat: 39.6, boatChg: true, ctl: 101 }, tab: null });
  boatChanged();
  expect([tile("batBoat"), tile("batCtl"), tile("batTab")]).toEqual([
    ["mid", "40 % ⚡", "charging"],
    ["", "—", ""],
    ["", "—", ""],
  ]);
});

test("the facts say what the boat says", () => {
  boatChanged();
  expect(chips()).toEqual(["ok: In water", "ok: 🏠 Home OK", "ok: GPS ✓ HDOP 0.9", "ok: Water 15.4 °C"]);
  const short = { gps: null, hdop: Number.NaN, wt: Number.NaN };
  // The missing figures for GPS and water leave out their chips, and `emerg: 3` picks the third
  // cause.
  Auto.st = { ...status, ...short, water: false, paused: true, calib: true, emerg: 3, home: false };
  boatChanged();
  expect(chips()).toEqual([
    "bad: Out of the water – the motors will not start (boat safety)",
    "warn: Autopilot paused",
    "warn: The compass needs calibrating",
    "bad: Emergency state: low boat battery",
    "bad: 🏠 No home – bring the boat to you (within 10 m)",
  ]);
  Auto.st = null;
  boatChanged();
  expect(chips()).toEqual([": Waiting for boat status…"]);
});

test.each([
  ["ok", 0, "ok: Link good · response 600 ms"],
  ["warn", 9, "warn: Link weaker · response 600 ms · dropouts 9 %"],
  ["bad", 26, "bad: Link bad · response 600 ms · dropouts 26 %"],
])("a link that is %s says so", (linkQ, loss, expected) => {
  // A loss of 0 leaves out the dropouts.
  Object.assign(Auto, { linkQ, loss, rtt: 600 });
  boatChanged();
  expect(chips()).toContain(expected);
});
