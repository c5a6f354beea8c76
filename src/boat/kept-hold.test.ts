// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";

vi.useFakeTimers();

const NORTH = 1 / 111_320;
const noted = { lat: 48, lon: 17, t: Date.now() };

/** The page is a new one; how far north the boat is at each second, and whether it counts as held then. */
test.each([
  ["still stands there", noted, () => 4, true],
  ["is elsewhere", noted, () => 40, false],
  ["drives past the place", noted, (second: number) => second - 8, false],
  ["was held there yesterday", { ...noted, t: noted.t - 86_400_000 }, () => 4, false],
])("a boat that was told to hold its position and %s", async (_, record, north, isHeld) => {
  // `kept-hold` keeps what it knows in module variables. Fresh imports after the reset stand for a
  // new page, and all of them share one new `Auto`.
  vi.resetModules();
  localStorage.setItem("qlm-held", JSON.stringify(record));
  const { Auto } = await import("./auto");
  const { setUpKeptHold } = await import("./kept-hold");
  const { statusCame } = await import("./news");
  const { takePosition } = await import("./position");
  setUpKeptHold();
  Object.assign(Auto, { connected: true, st: { water: true, paused: false } });
  for (let second = 0; second < 25; second++) {
    vi.advanceTimersByTime(1000);
    // The position comes before the status, whose listener compares it with the record. The
    // passing boat begins 8 m south and is 14 m north at second 22, beyond the 13 m allowed, so
    // the record goes.
    takePosition(48 + north(second) * NORTH, 17, "tcp");
    statusCame();
  }
  expect([Auto.hold, localStorage.getItem("qlm-held") !== null]).toEqual([isHeld, isHeld]);
  Auto.hold = false;
  statusCame();
  expect(localStorage.getItem("qlm-held")).toBeNull();
});
