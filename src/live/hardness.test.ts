/*
 * Checks which range of hardness is used with few, unknown, scattered, equal and very many values,
 * and when it is measured again.
 */
import { expect, test } from "vitest";
import { HardnessRange } from "./hardness";

const filled = (value: (i: number) => number, count = 100) => {
  const range = new HardnessRange();
  for (let i = 0; i < count; i++) range.add(value(i));
  return range;
};

// 24 values are one too few for a measurement, and NaN isn't counted at all. In the last case the
// 100 values of 50 have been overwritten.
test.each<[string, HardnessRange, readonly [number, number] | null, [number, number]]>([
  ["few pings: that of the map", filled(() => 1, 24), [2, 3], [2, 3]],
  ["without a map: any", filled(() => Number.NaN), null, [-0.5, 1.5]],
  ["without the outliers", filled((i) => i / 100), null, [0.05, 0.95]],
  ["never too narrow", filled(() => 1), null, [0.9, 1.1]],
  ["of the last 800", filled((i) => (i < 100 ? 50 : (i % 100) / 100), 900), null, [0.05, 0.95]],
])("range of hardness: %s", (_, range, ofMap, expected) => {
  const [low, high] = range.at(0, () => ofMap);
  expect([low, high]).toEqual(expected.map((value) => expect.closeTo(value)));
  for (let i = 0; i < 800; i++) range.add(7);
  // A measured range still holds after exactly 1500 ms. Where a fallback was used, nothing was
  // kept, so the sevens count at once and give 7 ± 0.1.
  expect(range.at(1500, () => ofMap)[1] === high).toBe(!(low === 2 || low === -0.5));
  expect(range.at(1600, () => ofMap)[1]).toBeCloseTo(7.1);
});
