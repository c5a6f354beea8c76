/*
 * Runs the contour tracing on tiny grids whose crossings can be worked out by hand, and on one
 * large grid for the labels. A helper turns typed arrays into plain ones, so that results compare
 * by value.
 */
import { expect, test } from "vitest";
import { traceContours } from "./contours";

const none = Number.NaN;
/** Segments as [column, row, column, row]. */
const traced = (depths: number[], nx: number, interval: number, min: number, max: number) =>
  traceContours(Float64Array.from(depths), nx, depths.length / nx, interval, min, max).map(
    ({ level, bold, segments }) => [level, bold, [...segments]],
  );

// Rows from south to north.
test.each([
  ["a slope falling to the east", [1, 2, 1, 2], 1.5, [0.5, 0, 0.5, 1]],
  ["a slope falling to the north", [1, 1, 3, 3], 1.5, [1, 0.25, 0, 0.25]],
  ["a saddle has two segments", [1, 2, 2, 1], 1.5, [0.5, 0, 1, 0.5, 0.5, 1, 0, 0.5]],
  ["a level through a point runs on its shallow side", [1.5, 2, 1, 2], 1.5, [0.5, 1, 0, 0]],
  ["a level that is only touched from below", [1.5, 2, 1.5, 2], 1.5, []],
  ["a missing corner", [1, 2, none, 2], 1.5, []],
])("%s", (_, depths, level, segments) => {
  // With the level as interval, min and max, n runs from 1 to 1: one contour, not bold, listed
  // even when its segments are empty.
  expect(traced(depths, 2, level, level, level)).toEqual([[level, false, segments]]);
});

test("levels are multiples of the interval, every fourth is bold", () => {
  // 1.1 / 0.25 = 4.4 and 3.9 / 0.25 = 15.6, so n runs from 5 to 15, and 8 and 12 are bold.
  const levels = traceContours(Float64Array.from([1.1, 3.9, 1.1, 3.9]), 2, 2, 0.25, 1.1, 3.9);
  expect(levels.map(({ level }) => level)).toEqual([1.25, 1.5, 1.75, 2, 2.25, 2.5, 2.75, 3, 3.25, 3.5, 3.75]);
  expect(levels.filter(({ bold }) => bold).map(({ level }) => level)).toEqual([2, 3]);
  expect(levels.every(({ segments }) => segments.length === 4)).toBe(true);
});

test("a bold level is written at the first four of its squares that qualify", () => {
  const nx = 400;
  // An even width makes straight stripes, so level 4 crosses every square. The 399 × 59 squares
  // also make the buffers grow.
  const depths = Float64Array.from({ length: nx * 60 }, (_, at) => (at % 2 ? 3.5 : 4.5));
  const [{ labels }] = traceContours(depths, nx, 60, 1, 4, 4);
  // In the southernmost row every 97th column, from the west.
  expect(labels.filter((_, i) => i % 2 === 0).map(Math.floor)).toEqual([0, 97, 194, 291]);
  expect(labels.filter((_, i) => i % 2)).toEqual([0, 0, 0, 0]);
});

test.each([
  ["no depth", none, none, 0.25],
  ["no interval", 1, 3, 0],
])("nothing is traced with %s", (_, min, max, interval) => {
  // NaN fails the comparison of last and first. Interval 0 gives Infinity for both, which passes
  // it, so the interval needs its own check.
  expect(traced([1, 2, 1, 2], 2, interval, min, max)).toEqual([]);
});
