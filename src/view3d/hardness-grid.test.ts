/*
 * Checks `HardnessGrid` through its public methods and fields: growth that keeps old samples in
 * place, the mean over a box, and the refusal of impossible positions. The expected figures follow
 * from cells of 0.5 m, a margin of 40 m and a box reaching 5 cells to each side.
 */
import { expect, test } from "vitest";
import { HardnessGrid } from "./hardness-grid";

/**
 * Origin in metres, size in cells and number of samples.
 */
const shape = ({ x0, y0, nx, ny, n }: HardnessGrid) => [x0, y0, nx, ny, n];

test("the grid grows with the boat, and its samples keep their positions", () => {
  const grid = HardnessGrid.around(0, 0);
  grid.add(0, 0, 8);
  expect(shape(grid)).toEqual([-40, -40, 162, 162, 1]);
  // The east edge moves to 41.5 + 40 = 81.5 m, so 121.5 / 0.5 + 1 = 244 columns. Growing also adds
  // a spare row: 81 / 0.5 + 1 = 163.
  grid.add(41.5, 0, 2);
  expect(shape(grid)).toEqual([-40, -40, 244, 163, 2]);
  grid.add(-41, -0.2, 5);
  expect(shape(grid)).toEqual([-81, -40.5, 327, 165, 3]);
  // The first sample now lies (0 + 81) / 0.5 = 162 columns and (0 + 40.5) / 0.5 = 81 rows from the
  // new corner.
  expect(grid.S[81 * 327 + 162]).toBe(8);
});

test("a point has the mean of the samples around it, and none farther away", () => {
  const grid = HardnessGrid.around(0, 0);
  grid.add(0.1, 0.1, 8);
  grid.add(0.6, 0.1, 4);
  // No box sums exist before the first `filter`.
  expect(grid.at(0, 0)).toBeNaN();
  grid.filter();
  // The samples lie in columns 80 and 81. The first box holds both, (8 + 4) / 2 = 6; the second,
  // around column 75, ends at 80 and holds only the 8; the third, around column 74, ends at 79 and
  // holds none.
  expect([grid.at(0.1, 0.1), grid.at(-2.4, 2.6), grid.at(-2.6, 0.1)]).toEqual([6, 8, Number.NaN]);
});

test("a position on the other side of the world doesn't fill the memory", () => {
  const grid = HardnessGrid.around(0, 0);
  grid.add(0, 0, 8);
  grid.add(5e6, 5e6, 8);
  // NaN fails every comparison, so `growTo` refuses it through its negated size check.
  grid.add(Number.NaN, 0, 8);
  expect(shape(grid)).toEqual([-40, -40, 162, 162, 1]);
});
