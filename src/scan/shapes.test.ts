/*
 * Checks the shape search on small artificial bottoms of 40 by 40 cells, each 1 m wide. A test
 * raises or lowers some cells, runs `findShapes` and compares the lists of plateaus, humps and
 * gullies with values worked out by hand. The last test covers the result kept on the grid.
 */
import { expect, test } from "vitest";
import { findShapes } from "./shapes";
import { testGrid } from "./testing";

/** A flat bottom 3 m deep, with `rise` where `inside` says so. */
const bottom = (rise: number, inside: (i: number, j: number) => boolean) =>
  testGrid(40, 40, (i, j) => (inside(i, j) ? 3 - rise : 3));
/**
 * Zero slope for all 40 · 40 cells. Spread over a grid it replaces the slopes there, which are too
 * steep for a plateau.
 */
const flat = { s: new Float64Array(1600) };
const square = (i: number, j: number, west: number, south: number, side: number) =>
  i >= west && i < west + side && j >= south && j < south + side;

test("a flat elevation is a plateau, a steep or small one a hump", () => {
  const large = bottom(0.5, (i, j) => square(i, j, 15, 15, 5));
  // Five cells in a row have the variance (25 − 1) / 12 = 2, so the length is √(12 · 2) = √24. All
  // 25 cells stand out equally, and the first one, at 15, 15, gives the position.
  expect(findShapes({ ...large, ...flat }).plat).toMatchObject([
    { kind: "plateau", area: 25, x: 15, y: 15, d: 2.5, slope: 0, L: Math.sqrt(24), W: Math.sqrt(24) },
  ]);
  expect(findShapes(large).plat).toMatchObject([{ kind: "hrbolec", area: 25 }]);
  const small = bottom(0.5, (i, j) => square(i, j, 15, 15, 4));
  expect(findShapes({ ...small, ...flat }).plat).toMatchObject([{ kind: "hrbolec", area: 16 }]);
});

test("the height counts against the mean of the surroundings", () => {
  const [shape] = findShapes(bottom(0.5, (i, j) => square(i, j, 15, 15, 5))).plat;
  // The surroundings are 13 by 13 cells, 169 in all, and the 25 raised ones lift their mean too.
  expect(shape.h).toBeCloseTo(0.5 * (1 - 25 / 169), 6);
});

test("only a long and narrow depression is a gully", () => {
  const long = findShapes(bottom(-0.6, (i, j) => square(i, j, 10, 10, 20) && j >= 18 && j < 21));
  expect(long.chan).toMatchObject([{ kind: "gully", area: 60, d: 3.6 }]);
  expect(long.Mc.reduce((sum, cell) => sum + cell)).toBe(60);
  // A round hollow is as wide as it is long, and a gully must be at least twice as long.
  const round = findShapes(bottom(-0.6, (i, j) => Math.hypot(i - 20, j - 20) < 4));
  expect(round.chan).toEqual([]);
  expect(round.Mc.some((cell) => cell > 0)).toBe(false);
});

test("areas that touch at a corner are two shapes, and crumbs are none", () => {
  const corners = bottom(0.5, (i, j) => square(i, j, 15, 15, 3) || square(i, j, 18, 18, 3));
  expect(findShapes(corners).plat.map(({ cells }) => cells[0])).toEqual([15 * 40 + 15, 18 * 40 + 18]);
  // Five cells are 5 m², below the least area of 6; a sixth cell is just enough.
  expect(findShapes(bottom(0.5, (i, j) => i >= 15 && i < 20 && j === 15)).plat).toEqual([]);
  expect(findShapes(bottom(0.5, (i, j) => i >= 15 && i < 21 && j === 15)).plat).toHaveLength(1);
});

test("without enough known surroundings there is no shape", () => {
  // Five known rows give a box at most 5 · 13 = 65 known cells, fewer than half of 169.
  const narrow = testGrid(40, 40, (i, j) => (Math.abs(j - 20) > 2 ? Number.NaN : i % 10 < 3 ? 2 : 3));
  expect(findShapes(narrow)).toMatchObject({ plat: [], chan: [] });
});

test("the shapes are kept until the depths are replaced", () => {
  const grid = bottom(0.5, (i, j) => square(i, j, 15, 15, 5));
  const first = findShapes(grid);
  expect(findShapes(grid)).toBe(first);
  // The copy holds equal depths: the layer's identity decides, not its content.
  grid.z = grid.z.slice();
  expect(findShapes(grid)).not.toBe(first);
});
