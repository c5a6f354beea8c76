import { expect, test } from "vitest";
import type { Lattice } from "./grid";
import { gridFill, kgridA } from "./gridding";

const lattice = (step: number): Lattice => ({ step, nx: 31, ny: 3, xmin: 0, ymin: 0 });
const middle = (layer: Float64Array | null) => [...(layer ?? [])].slice(31, 62);
const known = (values: number[]) => values.flatMap((value, i) => (Number.isNaN(value) ? [] : [i]));

/** Values on the middle row, at these columns. */
function onRow(step: number, columns: number[]): [Float64Array, Float64Array] {
  return [Float64Array.from(columns, (i) => i * step), new Float64Array(columns.length).fill(step)];
}

test("a node takes the upper median of its soundings; gaps near data are filled, wide ones stay", () => {
  const soundings = Float64Array.from([2.3, 2, 2.2, 2.1, Number.NaN, 4]);
  const depths = middle(gridFill(...onRow(0.5, [10, 10, 10, 10, 10, 14]), soundings, lattice(0.5)));
  expect(depths[10]).toBe(2.2);
  expect(depths[14]).toBe(4);
  expect(depths[12]).toBeCloseTo(3.1, 9);
  // 3.5 m to both sides are seven nodes.
  expect([known(depths)[0], known(depths).at(-1)]).toEqual([3, 21]);
});

test("in cells of 2 m two steps along a diagonal are too far to fill", () => {
  const square = { step: 2, nx: 5, ny: 5, xmin: 0, ymin: 0 };
  const depths = gridFill(Float64Array.of(4), Float64Array.of(4), Float64Array.of(3), square);
  expect(depths?.map((depth) => (Number.isNaN(depth) ? 0 : 1)).join("")).toBe("0010001110111110111000100");
});

test("an attribute is the mean of its values and reaches just under 3 m", () => {
  const values = middle(kgridA(...onRow(0.5, [15, 15]), Float64Array.of(1, 3), lattice(0.5), 2.5));
  expect(values[15]).toBeCloseTo(2, 9);
  const lone = middle(kgridA(...onRow(0.5, [15]), Float64Array.of(1), lattice(0.5), 2.5));
  expect(known(lone)).toEqual([10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20]);
});

test("without any value there is no depth layer, and an attribute layer without data", () => {
  const none = Float64Array.of(Number.NaN);
  expect(gridFill(...onRow(0.5, [1]), none, lattice(0.5))).toBeNull();
  expect(kgridA(...onRow(0.5, [1]), none, lattice(0.5), 2.5).every(Number.isNaN)).toBe(true);
});
