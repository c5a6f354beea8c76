import { expect, test } from "vitest";
import { blurNaN, finished } from "./finish";
import type { DepthGrid } from "./grid";
import { testGrid } from "./testing";

const none = Number.NaN;
const finishGrid = (grid: DepthGrid, smoothing: number) => Object.assign(grid, finished(grid, smoothing));
const gapsOf = (layer: Float64Array) => Array.from(layer, Number.isNaN);

test("smoothing keeps the gaps, starts from the raw layers each time and installs new ones", () => {
  const grid = testGrid(9, 9, (i, j) => (i === 4 ? none : i + (j % 2)));
  const raw = grid.filledRaw.slice();
  finishGrid(grid, 0);
  expect(grid.z).toEqual(raw);
  expect(grid.z).not.toBe(grid.filledRaw);
  expect(grid.zg).not.toEqual(raw);
  const boat = grid.zg;
  finishGrid(grid, 1.6);
  expect(grid.zg).toBe(grid.z);
  expect(grid.z).toEqual(boat);
  expect(gapsOf(grid.z)).toEqual(gapsOf(raw));
});

test("attributes get their colour range, absent ones stay absent", () => {
  const rawH = Float64Array.from({ length: 100 }, (_, i) => 99 - i);
  const grid = testGrid(10, 10, () => 2, { rawH });
  finishGrid(grid, 0);
  expect([grid.hzlo, grid.hzhi, grid.wz, grid.wzlo]).toEqual([5, 95, null, none]);
});

test("the slope of a plane is the same up to the edge of the data", () => {
  const grid = testGrid(6, 5, (i, j) => (i === 5 ? none : 1 + 3 * i + 4 * j));
  finishGrid(grid, 0);
  const row = (layer: Float64Array) => [...layer.subarray(0, 6)];
  expect(row(grid.gx)).toEqual([3, 3, 3, 3, 3, none]);
  expect(row(grid.gy)).toEqual([4, 4, 4, 4, 4, none]);
  expect(grid.s[0]).toBeCloseTo((Math.atan(5) * 180) / Math.PI, 9);
  expect([grid.zmin, grid.zmax]).toEqual([1, 29]);
});

test("a map without depths can be finished", () => {
  const grid = testGrid(5, 5, () => none);
  finishGrid(grid, 1.25);
  expect([...grid.z, ...grid.s, grid.zmin, grid.zmax].every(Number.isNaN)).toBe(true);
});

test("`blurNaN` fills gaps as far as its window reaches", () => {
  const layer = new Float64Array(81).fill(none);
  layer[40] = 7;
  const filled = blurNaN(layer, 9, 9, 1);
  expect(filled.filter((value) => value === 7)).toHaveLength(49);
  expect(filled[0]).toBeNaN();
});
