// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { writeText } from "../base/store";
import { Auto, type Release } from "../boat/auto";
import { SpotTrips } from "../mission/spot-trips";
import { FeedDiary } from "./feed-diary";

// Plays releases to `FeedDiary` at chosen moments and distances, and checks which feedings come
// out. Each test starts with an empty store, no pins and a clock that stands at a fixed time.
// `drop` moves clock and boat before it reports a release, and `kinds` reads the feedings back,
// the newest first, with one string of letters for each.
beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers({ now: 1_000_000_000_000 });
  app.currentPins = [];
});
afterEach(() => {
  vi.useRealTimers();
});

/** Metres north of the lake's middle. */
const la = (metres: number) => 48 + metres / 110_500;

/**
 * `seconds` counts from the fixed start, not from the last drop, so a later call can also turn the
 * clock back. The clock must be set first, as the diary takes its time from it.
 */
function drop(k: Release, seconds: number, metres = 0): void {
  vi.setSystemTime(1_000_000_000_000 + seconds * 1000);
  Auto.boat = { lat: la(metres), lon: 17, t: Date.now() };
  FeedDiary.add(k);
}

const kinds = () => FeedDiary.last2().map(({ k }) => [...k].join(""));

// The limits are 20 s and 8 m from the first release. 5 s at the same spot stay within both, 25 s
// break the first, and 10 m break the second although only 10 s have passed.
test.each<[string, [Release, number, number?][], string[]]>([
  [
    "both hoppers at one spot are one feeding",
    [
      ["L", 0],
      ["R", 5],
    ],
    ["LR"],
  ],
  [
    "hooks 25 s later are another one",
    [
      ["L", 0],
      ["H", 25],
    ],
    ["H", "L"],
  ],
  [
    "a hopper emptied 10 m away is another one, too",
    [
      ["L", 0],
      ["R", 10, 10],
    ],
    ["R", "L"],
  ],
  [
    "only the last two are kept",
    [
      ["L", 0, 0],
      ["R", 60, 50],
      ["H", 120, 100],
    ],
    ["H", "R"],
  ],
])("%s", (_, drops, expected) => {
  for (const [k, seconds, metres] of drops) drop(k, seconds, metres);
  expect(kinds()).toEqual(expected);
});

test("a trip to a pin counts unless the diary has it", () => {
  drop("L", 0);
  // 20 minutes after the drop at the same place is within the 30 minutes in which a trip counts as
  // the diary's feeding. The 20 added below make it 40, and the trip becomes a feeding of its own.
  const go = { L: true, R: true, end: "home" as const, t: Date.now() + 20 * 60_000 };
  app.currentPins = [{ la: la(0), lo: 17, d: 2, note: "", go }];
  expect(kinds()).toEqual(["L"]);
  go.t += 20 * 60_000;
  expect(kinds()).toEqual(["LR", "L"]);
  expect(FeedDiary.last2()[0]).toMatchObject({ t: go.t, pin: 0 });
});

test("the boat's map tells when a pin was fed last, and covers no newer mark with an older one", () => {
  app.currentPins = [{ la: la(0), lo: 17, d: 2, note: "" }];
  const times = () => FeedDiary.shown().map(({ t }) => (t - 1_000_000_000_000) / 1000);
  drop("L", 0);
  // Both drops are at the pin, so only the newer one is shown. The drop 20 m away belongs to no
  // pin and gets its own mark, last in the list.
  drop("R", 600);
  expect(times()).toEqual([600]);
  drop("L", 900, 20);
  expect(times()).toEqual([600, 900]);
});

test("a broken store costs neither the boat nor the next record", () => {
  // Valid JSON, but no list. The diary must read it as empty and still be able to write the next
  // release.
  writeText("qlm-feedlog", '{"t":1}');
  drop("L", 0);
  expect(kinds()).toEqual(["L"]);
  // An older record without a depth stays, one without a time is dropped.
  writeText("qlm-feedlog", '[{"t":1,"k":"R","la":48,"lo":17},{"k":"H","la":48,"lo":17}]');
  expect(FeedDiary.last2()).toMatchObject([{ t: 1, d: null }]);
});

test("a trip that was only ordered is no feeding; one that dropped a part counts with that part", () => {
  // These two are far from the pin and fill both places, so a trip wrongly counted would push one
  // out.
  drop("L", 0, 100);
  drop("R", 60, 200);
  const go = { L: true, R: true, end: "home" as const };
  const pin: Pin = { la: la(0), lo: 17, d: 2, note: "", go };
  app.currentPins = [pin];
  expect([kinds(), SpotTrips.last(pin)]).toEqual([["R", "L"], 0]);
  // With the diary off, only the pin itself remembers the drops 3 m away. The second comes 5 s
  // after the first and joins it, which turns "L" into "LR".
  FeedDiary.set(false);
  drop("L", 120, 3);
  expect([kinds(), SpotTrips.last(pin)]).toEqual([["L", "R"], Date.now()]);
  drop("R", 125, 3);
  expect(kinds()).toEqual(["LR", "R"]);
});

test("feedings of a clock that was a year ahead make room for new ones", () => {
  drop("L", 365 * 86_400);
  drop("R", 366 * 86_400);
  // Sorted by plain time, this release would be the oldest of three and be dropped at once. Times
  // ahead of the clock must therefore rank below it.
  drop("H", 0);
  expect(kinds()).toEqual(["H", "R"]);
});

test("the boat's map shows a new release at once, and reads the store only then", () => {
  drop("L", 0);
  expect(FeedDiary.shown()).toHaveLength(1);
  // The call before has filled the cache, so the spy sees whether the next one goes to the store.
  // The later drop empties the cache again.
  const reading = vi.spyOn(Storage.prototype, "getItem");
  expect(FeedDiary.shown()).toHaveLength(1);
  expect(reading).not.toHaveBeenCalled();
  reading.mockRestore();
  drop("R", 60, 50);
  expect(FeedDiary.shown()).toHaveLength(2);
});
