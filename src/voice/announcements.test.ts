// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { Mil } from "../boat/odometer";
import { QLMBeep } from "../boat/tones";
import { Go, Guard } from "../mission/members";
import { Announcer, setUpAnnouncements } from "./announcements";

vi.useFakeTimers();
const said: string[] = [];
window.AndroidTts = { speak: (text) => void said.push(text) };
const report = (boat: number) => {
  Auto.bat = { boat, ctl: 70, boatChg: false, ctlChg: false, t: Date.now() };
};
const trip = (expect: "L"[], t0?: number) => ({
  t: { lat: 0, lon: 0, note: "" },
  comesHome: false,
  expect: new Set(expect),
  t0,
});
const CHECK = 15_000;

Go.finish.perform(() => {
  Go.run = null;
});
QLMBeep.home = () => {};
localStorage.setItem("qlm-ann", '{"on":true,"ev":{"R":{"off":true},"H":{"text":" Bait is in. "},"lost":7}}');
setUpAnnouncements();

beforeEach(() => {
  vi.advanceTimersByTime(CHECK);
  Guard.linkLost();
  Object.assign(Auto, { bat: null });
  Mil.m = 1000;
  Go.run = null;
  said.length = 0;
});

test("events are told in the angler's words, but for those that he has switched off", () => {
  for (const release of ["L", "R", "H"] as const) Auto.fired(release);
  QLMBeep.home();
  Announcer.cfg.on = false;
  Auto.fired("L");
  Announcer.cfg.on = true;
  expect(said).toEqual([
    "I released the left hopper.",
    "Bait is in.",
    "I am home. The boat battery is at neznáma percent.",
  ]);
});

test("a boat greets once its batteries are known on this link", () => {
  report(88);
  vi.advanceTimersByTime(10);
  Guard.linkBack();
  vi.advanceTimersByTime(5000);
  expect(said).toEqual(["The connection to the boat is back."]);
  report(60);
  vi.advanceTimersByTime(5000);
  expect(said).toHaveLength(2);
  expect(said[1]).toContain("the boat at 60 percent");
});

test("a low battery is told once, and again after it was charged", () => {
  Guard.linkBack();
  report(24);
  vi.advanceTimersByTime(CHECK);
  said.length = 0;
  for (const level of [26, 24, 29, 31, 24, 0]) {
    report(level);
    vi.advanceTimersByTime(CHECK);
  }
  expect(said).toEqual(["Attention, the boat battery is low, 24 percent."]);
});

test.each([
  ["everything was dropped", trip(["L"]), () => [Go.run?.expect.clear(), Go.onFired("L")], 1],
  ["nothing was to be dropped and the boat was there", trip([], 1), () => {}, 1],
  ["it was stopped on its way", trip([]), () => {}, 0],
  ["it was stopped with its bait", trip(["L"], 1), () => {}, 0],
])("a delivery of which %s", (_, run, happens, told) => {
  Go.run = run;
  happens();
  Go.finish();
  expect(said).toEqual(Array(told).fill("The delivery is finished."));
});

test("only a scan that reached its end is finished", () => {
  void Auto.scanEnd("stopped", true, false);
  expect(said).toEqual([]);
  void Auto.scanEnd("finished", true, true);
  expect(said).toEqual(["The scan is finished."]);
});
