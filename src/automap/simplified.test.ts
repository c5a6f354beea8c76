/*
 * Runs each row's line through `simplified` with a tolerance of 0.5 and compares the points that
 * are left. Deviations of 0.4 and 0.3 stay within it and vanish, while a turning point 10 units
 * off the line between the ends is kept.
 */
import { expect, test } from "vitest";
import { simplified } from "./simplified";

test.each([
  [
    "a straight way with a little noise",
    [
      [0, 0],
      [5, 0.4],
      [9, -0.3],
      [20, 0],
    ],
    [
      [0, 0],
      [20, 0],
    ],
  ],
  [
    "a corner",
    [
      [0, 0],
      [5, 0],
      [10, 0],
      [10, 9],
    ],
    [
      [0, 0],
      [10, 0],
      [10, 9],
    ],
  ],
  [
    "there and back",
    [
      [0, 0],
      [10, 0],
      [0, 0.1],
    ],
    [
      [0, 0],
      [10, 0],
      [0, 0.1],
    ],
  ],
  [
    "two points",
    [
      [0, 0],
      [1, 1],
    ],
    [
      [0, 0],
      [1, 1],
    ],
  ],
] as [string, [number, number][], [number, number][]][])("%s", (_, line, expected) => {
  expect(simplified(line, 0.5)).toEqual(expected);
});
