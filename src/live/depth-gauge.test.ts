import { expect, test } from "vitest";
import { DepthTrend } from "./depth-gauge";

test.each([
  ["deeper, once there is enough to compare", [3, 3, 3.1, 3.2], ["", "", "▼", "▼"]],
  ["shallower", [3, 3, 2.9, 2.8], ["", "", "▲", "▲"]],
  ["waves are none", [3, 3.05, 2.97, 3.04], ["", "", "", ""]],
  ["a missing depth is none", [3, 3, Number.NaN, 3.2], ["", "", "", "▼"]],
])("trend: %s", (_, depths, expected) => {
  const trend = new DepthTrend();
  expect(depths.map((depth, second) => trend.add(1000 * second, depth))).toEqual(expected);
});
