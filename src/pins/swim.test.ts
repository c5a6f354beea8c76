// @vitest-environment happy-dom

import { expect, test } from "vitest";
import { app } from "../app/state";
import { swimVector } from "../map/swim-way";
import { testGrid } from "../scan/testing";
import { findEdge } from "./edge";
import { profileOf } from "./profile";
import { depthBilinear } from "./swim";

// The bearing is rounded after it is brought into the circle: 0.7 m west and 100 m north is
// 359.6°, told as 360° and not as 0°.
test.each([
  [70.71, 70.71, "100 m · 27.3 wraps · 45° NE"],
  [0, 0, "0 m · 0.0 wraps · 0° N"],
  [-0.7, 100, "100 m · 27.3 wraps · 360° N"],
  [-30, 0, "30 m · 8.2 wraps · 270° W"],
])("%d m east and %d m north of the swim spot: %s", (x, y, text) => {
  const grid = testGrid(3, 3, () => 1);
  app.grid = grid;
  app.swimSpot = { la: 48, lo: 17 };
  expect(swimVector({ la: 48 + y / grid.ky, lo: 17 + x / grid.kx })?.txt).toBe(text);
});

test("the depth between cells is blended, and at the edge of the data it is the nearest", () => {
  // At 0.5, 0.5 the four cells 0, 1, 1 and 2 blend to 1. At 1.6, 0.2 the missing corner makes the
  // blend NaN, so the nearest cell, column 2 of row 0, gives 2. Left of the first column there is
  // no depth at all.
  const grid = testGrid(3, 2, (i, j) => (i === 2 && j === 1 ? Number.NaN : i + j));
  const depths = [
    [0.5, 0.5],
    [1.6, 0.2],
    [-0.1, 0],
  ].map(([x, y]) => depthBilinear(grid, x, y));
  expect(depths).toEqual([1, 2, Number.NaN]);
});

/** Flat at 2 m, falling by a quarter metre a metre from 20 m to 24 m, flat at 3 m. */
const edge = (x: number) => 2 + 0.25 * Math.min(4, Math.max(0, x - 20));

/** Its walls fall by half a metre a metre towards 20.5 m. */
const trench = (x: number) => 5 - 0.5 * Math.min(4.5, Math.abs(x - 20.5));

// The trench's deepest point lies between columns 20 and 21, so each wall ends at the cell on its
// own side. The top comes first, hence 25 before 21 on the far wall.
test.each([
  ["a drop-off", edge, 5, [20, 24]],
  ["the near wall of a trench", trench, 5, [16, 20]],
  ["its far wall", trench, 36, [25, 21]],
  ["a level bottom", () => 2, 5, undefined],
])("the nearest edge runs from its top to its foot: %s", (_, depth, x, expected) => {
  const found = findEdge(testGrid(40, 40, depth), x, 20);
  expect(found?.map((end) => Math.round(end.x))).toEqual(expected);
});

test("an edge at the rim of the data has no foot to measure to", () => {
  const slope = new Float64Array(40 * 3).fill(Number.NaN);
  // Row 1, column 12 is the only cell with a slope and also the last column with depths, so the
  // way down from it leaves the data at once.
  slope[40 + 12] = 14;
  const grid = testGrid(40, 3, (i) => (i > 12 ? Number.NaN : 2 + i / 4), {
    s: slope,
    step: 0.7,
    xmin: -37.3,
  });
  app.grid = grid;
  expect(findEdge(grid, -30, 0)).toBeNull();
});

// Depths end at x = 30 while the line runs to 40: the length still counts the gap, and the last
// depth is NaN. `steep.from` is an index into `d`, not a distance. A line of 0.2 m is too short
// for a profile.
test("the profile knows its steepest metre and leaves gaps where there is no data", () => {
  const profile = profileOf(
    [
      { x: 0, y: 0 },
      { x: 40, y: 0 },
    ],
    1,
    (x) => (x > 30 ? Number.NaN : edge(x)),
  )!;
  expect(profile.length).toBe(40);
  expect(profile.steep?.gradient).toBeCloseTo(0.25, 2);
  expect(profile.d[profile.steep!.from]).toBeGreaterThanOrEqual(19.6);
  expect(Number.isNaN(profile.z.at(-1)!)).toBe(true);
  expect(
    profileOf(
      [
        { x: 0, y: 0 },
        { x: 0.2, y: 0 },
      ],
      1,
      () => 2,
    ),
  ).toBeNull();
});
