/*
 * Compares the selection and the bucket sort with the built-in sort, on values that suit bins
 * badly.
 */
import { expect, test } from "vitest";
import { ascending, elementAt, percentile } from "./order";

test.each([
  ["depths with many equal ones", (i: number) => Math.round(30 * Math.sin(i * i)) / 10],
  ["one far-off value among small ones", (i: number) => (i === 7 ? 1e300 : Math.sin(i * i) * 1e-9)],
  ["infinite ones", (i: number) => (i % 3 ? Math.sin(i * i) : Number.POSITIVE_INFINITY)],
  ["all equal", () => 2.5],
])("finds what sorting finds: %s", (_, value) => {
  // 24 values are still sorted directly, 25 are the first to be counted in bins.
  for (const length of [1, 2, 24, 25, 3000]) {
    const values = Float64Array.from({ length }, (_, i) => value(i));
    const sorted = values.toSorted();
    for (const at of [0, length >> 2, length >> 1, length - 1]) {
      expect(elementAt(values, 0, length, at)).toBe(sorted[at]);
    }
    expect(ascending(values)).toEqual(sorted);
    // `elementAt` has reordered the values by now; sorting them shows that none was lost or
    // doubled.
    expect(values.sort()).toEqual(sorted);
  }
});

test("no values have no percentile", () => {
  expect(percentile(new Float64Array(), 0.5)).toBeNaN();
});
