// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { storedChanged } from "../base/stored-changes";
import { Auto } from "./auto";
import { float32LE } from "./frames";
import { Mil, setUpOdometer } from "./odometer";

// The clock, the card and the listeners are set up once for all the tests; only storage, `Mil` and
// the date start afresh.
vi.useFakeTimers();
document.body.innerHTML =
  '<b id="qMil"></b><p id="qMilT"></p><div id="qMilX"></div><button id="qMilB"></button>';
setUpOdometer();

const at = (time: string) => vi.setSystemTime(new Date(`2026-07-${time}`));
/**
 * Builds a payload as the boat sends it: four bytes of distance, then, if given, the bytes of the
 * times. Twelve more bytes make the 16 that `rx` needs to read them.
 */
const read = (metres: number, times: number[] = []) =>
  Mil.rx(Uint8Array.from([...float32LE(metres), ...times]));
const stored = (key: string) => JSON.parse(localStorage.getItem(key) ?? "null");
const card = () => document.body.textContent?.replace(/\s+/g, " ");

beforeEach(() => {
  localStorage.clear();
  Object.assign(Mil, { m: null, t: 0, s0: null, st: 0, on: null, act: null, log: [] });
  at("10T12:00");
});

// The first reading opens the ride, so the distance is the last reading minus the first: 49 m is
// dropped, 50 m is kept, and 20 - 1000 is negative and dropped too.
test.each([
  ["49 m are none", [1000, 1049], []],
  ["50 m are one", [1000, 1050], [50]],
  ["an odometer that went back tells of none", [1000, 5000, 20], []],
])("a ride is what lies between connecting and the loss: %s", (_, readings, rides) => {
  Mil.begin();
  for (const metres of readings) read(metres);
  Mil.end();
  expect(Mil.log.map(({ d }) => d)).toEqual(rides);
  // The open ride must be gone from storage even when it was too short for the diary.
  expect([stored("qlm-trips")?.length ?? 0, stored("qlm-mtrip")]).toEqual([rides.length, null]);
});

test("a ride over midnight counts for the day on which it ends", () => {
  at("10T23:30");
  read(0);
  at("11T00:20");
  read(400);
  // The open ride began yesterday, so none of its 400 m count yet. Once ended, it has an end time
  // of today and counts in full.
  expect(Mil.today()).toBe(0);
  Mil.end();
  expect(Mil.today()).toBe(400);
  at("12T00:01");
  expect(Mil.today()).toBe(0);
});

test("a ride that was open when the app ended, ends at its last reading", () => {
  read(100);
  at("10T13:00");
  // Little-endian: 0x0e10 is 3600 s switched on and 0x0708 is 1800 s at work. The four nines
  // between them are skipped.
  read(900, [0x10, 0x0e, 0, 0, 9, 9, 9, 9, 0x08, 0x07, 0, 0]);
  // Stands for a restart: the memory is emptied while storage keeps the reading of 900 and the
  // ride opened at 100, which gives 800 m ending at 13:00.
  Object.assign(Mil, { m: null, s0: null, log: [] });
  at("11T08:00");
  Mil.load();
  expect(Mil).toMatchObject({ m: 900, s0: null, on: 3600, act: 1800, log: [{ d: 800 }] });
  expect(new Date(Mil.log[0].t1).getHours()).toBe(13);
});

test("what can't be a distance changes nothing", () => {
  read(1000);
  for (const metres of [Number.NaN, -1, 2e8]) read(metres);
  expect(Mil.m).toBe(1000);
});

test("unreadable rides are kept aside before the first new one", () => {
  localStorage.setItem("qlm-trips", "{broken");
  Mil.load();
  read(0);
  read(60);
  Mil.end();
  expect([localStorage.getItem("qlm-spare-trips"), stored("qlm-trips").length]).toEqual(["{broken", 1]);
});

test("the card tells how old the figures are, with a comma and without grouping", () => {
  Mil.render();
  expect(card()).toBe("—The value is read from the boat once connected.");
  Auto.connected = true;
  read(1_234_567);
  expect(card()).toContain("1234,6 kmCurrent, from the boat. This trip 0,0 km Today 0,0 km");
  Auto.connected = false;
  Mil.render();
  expect(card()).toContain("Last read");
});

test("rides that came from the account stay in the next save", () => {
  localStorage.setItem("qlm-trips", JSON.stringify([{ t0: 1, t1: 2, d: 70 }]));
  // The listener must reload the diary before the ride ends, or the save would write the 60 m ride
  // alone and lose the one of 70 m.
  storedChanged(["qlm-trips"]);
  read(0);
  read(60);
  Mil.end();
  expect(stored("qlm-trips").map(({ d }: { d: number }) => d)).toEqual([60, 70]);
});
