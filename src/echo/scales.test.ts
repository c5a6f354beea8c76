/*
 * Checks which depths and times get a tick, and how depths are labelled in metres and feet.
 */
import { afterEach, expect, test } from "vitest";
import { U } from "../base/units";
import { depthTicks, timeStep } from "./scales";

// U is shared by the cases, so feet would otherwise leak into later ones.
afterEach(() => {
  U.ft = false;
});

// From 2.2 to 4.5 the step is 0.5, and ticks end before 4.5 − 0.3 × 0.5 = 4.35, so 4.0 is last.
test.each<[string, number, number, boolean, string]>([
  ["deep", 0, 13, false, "2 m, 4 m, 6 m, 8 m, 10 m, 12 m"],
  ["shallow", 0, 1.5, false, "0.25 m, 0.5 m, 0.75 m, 1.0 m, 1.25 m"],
  ["zoomed", 2.2, 4.5, false, "2.5 m, 3.0 m, 3.5 m, 4.0 m"],
  ["in feet at the same places", 0, 13, true, "6.6 ft, 13.1 ft, 19.7 ft, 26.2 ft, 32.8 ft, 39.4 ft"],
])("depths beside the picture: %s", (_, y0, y1, feet, labels) => {
  U.ft = feet;
  expect(
    depthTicks(y0, y1)
      .map(({ label }) => label)
      .join(", "),
  ).toBe(labels);
});

// Limits are inclusive: 70,000 ms still gets 10 s steps.
test("the longer the picture, the farther apart its times", () => {
  const spans = [60_000, 70_000, 70_001, 660_000, 660_001, 3_600_000, 3_600_001];
  expect(spans.map((span) => timeStep(span) / 1000)).toEqual([10, 10, 60, 60, 300, 300, 600]);
});
