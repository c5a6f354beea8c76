// @vitest-environment happy-dom
import { beforeEach, expect, test } from "vitest";
import { storedChanged } from "../base/stored-changes";
import { Auto } from "../boat/auto";
import {
  addWay,
  batteryPlan,
  batteryRate,
  batteryWarning,
  isRateLearned,
  learnRate,
  QLMBat,
  setUpBattery,
} from "./battery";

// This registers the listener through which `know` reaches the module, so it has to run before the
// first test.
setUpBattery();
/**
 * Degrees of latitude in roughly one kilometre, so positions can be given in km along a meridian.
 */
const KM = 1 / 110.5;
const tell = (level: number, boatChg = false) =>
  learnRate({ boat: level, ctl: 50, boatChg, ctlChg: false, t: 0 });
/**
 * Writing to storage alone changes nothing: the rate is read again only when the key is reported
 * as changed.
 */
const know = (record: unknown) => {
  localStorage.setItem("qlm-batk", JSON.stringify(record));
  storedChanged(["qlm-batk"]);
};

// An empty record brings back the default rate with no samples. The odometer keeps running across
// tests, so only differences of it count.
beforeEach(() => {
  know({});
  // Charging ends the current sample.
  tell(100, true);
  Object.assign(Auto, { bat: null, boat: null, homePt: null });
});

// Each report is a level and the km driven just before it. In the last row 90 restarts the sample,
// 0 is skipped though its km counts, and 86 gives 4 % over 1 km.
test.each([
  [
    "three percent over 0.6 km",
    [
      [80, 0],
      [79, 0.2],
      [78, 0.2],
      [77, 0.2],
    ],
    5,
  ],
  [
    "three percent while the boat hardly moved",
    [
      [80, 0],
      [77, 0.2],
    ],
    null,
  ],
  [
    "two percent",
    [
      [80, 0],
      [78, 3],
    ],
    null,
  ],
  [
    "less than can be true",
    [
      [80, 0],
      [77, 5],
    ],
    1.5,
  ],
  [
    "more than can be true",
    [
      [80, 0],
      [70, 0.5],
    ],
    15,
  ],
  [
    "a fuller battery begins anew, an unknown one says nothing",
    [
      [80, 0],
      [90, 2],
      [0, 1],
      [86, 0],
    ],
    4,
  ],
])("the consumption is learned: %s", (_, reports, rate) => {
  for (const [level, km] of reports) {
    QLMBat.odo += km;
    tell(level);
  }
  expect(batteryRate()).toBeCloseTo(rate ?? QLMBat.def);
  expect(isRateLearned()).toBe(rate !== null);
});

test("a new sample weighs a fifth at least, and is kept", () => {
  // Seven earlier samples count as four: (5 × 4 + 10) / 5 = 6.
  know({ r: 5, n: 7 });
  tell(80);
  QLMBat.odo += 1;
  tell(70);
  expect(batteryRate()).toBeCloseTo(6);
  expect(JSON.parse(localStorage.getItem("qlm-batk")!)).toEqual({ r: 6, n: 8 });
});

test("the odometer leaves out jumps", () => {
  const before = QLMBat.odo;
  // The step of 4.92 km is dropped but still moves the last position, so three steps of 0.04
  // remain.
  for (const km of [0, 0.04, 0.08, 5, 5.04]) addWay({ lat: 48 + km * KM, lon: 17 });
  expect(QLMBat.odo - before).toBeCloseTo(0.12);
});

test("a plan counts the way to the route and home, and warns when the reserve is touched", () => {
  know({ r: 10, n: 1 });
  const at = (km: number) => ({ lat: 48 + km * KM, lon: 17 });
  expect([batteryPlan([]), batteryPlan([at(1)])]).toEqual([null, expect.objectContaining({ km: 0 })]);
  Auto.boat = { ...at(0), t: 0 };
  Auto.homePt = at(-1);
  // From 0 to 1, to 2 and back to -1 makes 5 km, at 10 % each.
  const unknown = batteryPlan([at(1), at(2)])!;
  expect([unknown.km, unknown.pct, unknown.now, batteryWarning(unknown)]).toEqual([
    expect.closeTo(5),
    expect.closeTo(50),
    Number.NaN,
    "",
  ]);

  // 8.1 % would be left, just above the usual reserve of 8; with 57 it is 7.
  Auto.bat = { boat: 58.1, ctl: 0, boatChg: false, ctlChg: false, t: 0 };
  expect(batteryWarning(batteryPlan([at(1), at(2)]))).toBe("");
  Auto.bat.boat = 57;
  expect(batteryWarning(batteryPlan([at(1), at(2)]))).toContain(
    "takes ~50 %, the boat has 57 % (after return about ~7 %)",
  );
});
