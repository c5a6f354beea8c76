import { expect, test } from "vitest";
import { texts } from "../texts";
import { prepareScan } from "./prepare";
import type { DepthRow } from "./records";

/** A fix every second while the boat goes north at 1 m/s. */
const sailed = (seconds: number, from = 0, la = 48): DepthRow[] =>
  Array.from({ length: seconds }, (_, i) => ({
    t: (from + i) * 1000,
    d: 2,
    la: la + i / 110_540,
    lo: 17,
    temp: Number.NaN,
  }));

/** Where the boat was at home, 37 km away. */
const FAR = 48.335;
/** These fixes of a minute are wrong. */
const astray = (...at: number[]) => sailed(60).map((row, i) => (at.includes(i) ? { ...row, la: FAR } : row));
const middle = Array.from({ length: 20 }, (_, i) => 20 + i);

const pointsOf = (rows: DepthRow[]) => prepareScan(rows, texts.scan.errors).pts;
const northOf = (rows: DepthRow[]) => Math.max(...pointsOf(rows).map(({ la }) => la));

test.each([
  ["one", [30], 60],
  ["two in a row", [30, 31], 60],
  ["the first and the last", [0, 59], 58],
  ["two apart", [10, 40], 60],
  // Nobody knows where the boat was in so long a time.
  ["twenty in a row", middle, 39],
])("wrong positions are left out, and the depths stay where their place is known: %s", (_, at, points) => {
  const rows = astray(...at);
  expect(pointsOf(rows)).toHaveLength(points);
  expect(northOf(rows)).toBeLessThan(48.001);
});

test.each([
  ["after a pause", 600],
  ["while it goes on recording", 60],
])("a boat that is carried to another bay begins a stretch there: %s", (_, again) => {
  const points = pointsOf([...sailed(60), ...sailed(30, again, 48.05)]);
  expect(points.filter(({ la }) => la > 48.04)).toHaveLength(29);
  expect(points.filter(({ la }) => la > 48.001 && la < 48.05)).toEqual([]);
  expect(points.filter(({ seg }) => seg)).toHaveLength(1);
});
