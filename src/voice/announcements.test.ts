// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { Course } from "../boat/course";
import { linkBack, linkLost, released, scanStopped } from "../boat/news";
import { Mil } from "../boat/odometer";
import { endFollowing } from "../boat/stop";
import { QLMBeep } from "../boat/tones";
import { scanCompleted } from "../mission/scan-run";
import { tripBy } from "../mission/trip-route";
import { Announcer, setUpAnnouncements } from "./announcements";

// Must come before `setUpAnnouncements`, whose timers would otherwise run on the real clock.
vi.useFakeTimers();
const said: string[] = [];
window.AndroidTts = { speak: (text) => void said.push(text) };
const report = (boat: number) => {
  Auto.bat = { boat, ctl: 70, boatChg: false, ctlChg: false, t: Date.now() };
};
const trip = (expect: "L"[]) => ({
  ...tripBy({ lat: 0, lon: 0, note: "" }, []),
  expect: new Set(expect),
});
/**
 * Has to equal `BATTERY_CHECK`, so that one step of this length makes one battery check.
 */
const CHECK = 15_000;

// Stored before the set-up, which reads it. The 7 is no record, so "lost" keeps its usual words;
// the blanks around the text for H are trimmed.
localStorage.setItem("qlm-ann", '{"on":true,"ev":{"R":{"off":true},"H":{"text":" Bait is in. "},"lost":7}}');
setUpAnnouncements();

beforeEach(() => {
  // The listeners are set up once for all tests. The first pass also gets the "start"
  // announcement, due after 7 seconds, out of the way.
  vi.advanceTimersByTime(CHECK);
  linkLost();
  Object.assign(Auto, { bat: null });
  Mil.m = 1000;
  // Comes last, because `linkLost` is itself announced.
  said.length = 0;
});

test("events are told in the angler's words, but for those that he has switched off", () => {
  for (const release of ["L", "R", "H"] as const) released(release);
  QLMBeep.home();
  Announcer.cfg.on = false;
  released("L");
  Announcer.cfg.on = true;
  expect(said).toEqual([
    "I released the left hopper.",
    "Bait is in.",
    "I am home. The boat battery is at an unknown percent.",
  ]);
});

test("a boat greets once its batteries are known on this link", () => {
  // This report is from before the link, so it doesn't count: seven greeting steps pass in the 5
  // seconds without a greeting. The new report of 60 lets the eighth step greet.
  report(88);
  vi.advanceTimersByTime(10);
  linkBack();
  vi.advanceTimersByTime(5000);
  expect(said).toEqual(["The connection to the boat is back."]);
  report(60);
  vi.advanceTimersByTime(5000);
  expect(said).toHaveLength(2);
  expect(said[1]).toContain("the boat at 60 percent");
});

test("a low battery is told once, and again after it was charged", () => {
  linkBack();
  report(24);
  vi.advanceTimersByTime(CHECK);
  said.length = 0;
  // The 24 before the loop was told and cleared. 26, 24 and 29 stay below 30 and are silent, 31
  // ends that, the next 24 is told, and 0 is the same low battery still.
  for (const level of [26, 24, 29, 31, 24, 0]) {
    report(level);
    vi.advanceTimersByTime(CHECK);
  }
  expect(said).toEqual(["Attention, the boat battery is low, 24 percent."]);
});

// The last column is how often the end is told. The third trip has nothing to drop either, but
// without an arrival it isn't finished.
test.each([
  ["everything was dropped", trip(["L"]), () => Course.released("L", 1), 1],
  ["nothing was to be dropped and the boat was there", trip([]), () => Course.waits(1), 1],
  ["it was stopped on its way", trip([]), () => {}, 0],
  ["it was stopped with its bait", trip(["L"]), () => {}, 0],
])("a delivery of which %s", (_, run, happens, told) => {
  Course.setOff(run);
  happens();
  endFollowing(Course.stopped());
  expect(said).toEqual(Array(told).fill("The delivery is finished."));
});

test("only a scan that reached its end is finished", () => {
  scanStopped();
  expect(said).toEqual([]);
  scanCompleted();
  expect(said).toEqual(["The scan is finished."]);
});
