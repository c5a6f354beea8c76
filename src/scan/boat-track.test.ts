/*
 * Sails a simulated boat due north, spoils some of its positions the way a receiver does, and
 * checks which points `prepareScan` keeps and where they lie. Each spoiled row keeps its time and
 * depth, so a missing point comes from its position alone. The expected counts depend on the
 * limits in the track filter: 5 m/s of sailing plus 6 m for a small leap or 30 m for a large one.
 */
import { expect, test } from "vitest";
import { texts } from "../texts";
import { prepareScan } from "./prepare";
import { metaOf } from "./recording-file";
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
/** A minute of fixes, of which these are wrong. */
const astray = (...at: number[]) => sailed(60).map((row, i) => (at.includes(i) ? { ...row, la: FAR } : row));
/**
 * Seconds 20 to 39, so 21 s lie between the good fixes around them.
 */
const middle = Array.from({ length: 20 }, (_, i) => 20 + i);

const pointsOf = (rows: DepthRow[]) => prepareScan(rows, texts.scan.errors).pts;
const northOf = (rows: DepthRow[]) => Math.max(...pointsOf(rows).map(({ la }) => la));

test.each([
  ["one", [30], 60],
  ["two in a row", [30, 31], 60],
  ["the first and the last", [0, 59], 58],
  ["two apart", [10, 40], 60],
  // The gap is too long to tell where the boat was.
  ["twenty in a row", middle, 39],
])("wrong positions are left out, and the depths stay where their position is known: %s", (_, at, points) => {
  const rows = astray(...at);
  expect(pointsOf(rows)).toHaveLength(points);
  // The true track ends near 48.0005. A far position, or a point placed on the way to one, would
  // lie beyond this limit.
  expect(northOf(rows)).toBeLessThan(48.001);
});

// A repeated position has no second one, so its stretch counts as 0 moving fixes. That is why 15
// sailed fixes outweigh 45 repeated ones in the fourth case.
test.each([
  ["in the middle", 120, 45, 600],
  ["for minutes", 120, 180, 600],
  ["when it starts", 0, 45, 600],
  ["when it starts, longer than the boat then sails", 0, 45, 60],
  ["at the end", 555, 45, 600],
])(
  "a receiver that repeats a far position %s spoils neither the map nor the upload's position",
  (_, from, seconds, all) => {
    const rows = sailed(all).map((row, i) => (i >= from && i < from + seconds ? { ...row, la: FAR } : row));
    expect(all - pointsOf(rows).length - seconds).toBeLessThanOrEqual(1);
    expect(northOf(rows)).toBeLessThan(48.006);
    // The upload's latitude must lie within about 55 m of the middle of the whole run.
    expect(Math.abs(Number(metaOf(rows).lat) - 48 - all / 2 / 110_540)).toBeLessThan(0.0005);
  },
);

// After 12 s the boat is 12 m on, more than the 11 m allowed for one second, but counted from when
// the position was first held, 66 m are allowed. With 15 s no stretch has a second position until
// the way back, where the one held at the turn, seconds 300 to 314, is taken for an error.
test.each([
  ["for 12 s, again and again", 25, 12, 600],
  // The first one may be an error.
  ["and tells a new one every 15 s", 15, 15, 584],
])("the depths stay when the receiver holds its position %s", (_, every, held, points) => {
  const there = sailed(300);
  const back = there.map((row, i) => ({ ...row, t: row.t + 300_000, la: there[299 - i].la }));
  const rows = [...there, ...back];
  const told = rows.map((row, i) => ({ ...row, la: rows[i % every < held ? i - (i % every) : i].la }));
  expect(pointsOf(told)).toHaveLength(points);
});

/** A minute of fixes. From second 20 on they lie this many metres too far east. */
const aside = (metres: number[]) =>
  sailed(60).map((row, i) => ({ ...row, lo: 17 + (metres[i - 20] ?? 0) / 74_500 }));
// Sideways steps above about 11 m in a second are small leaps. The slow error moves 2 m at a time
// and so passes unnoticed.
test.each([
  ["leaps for some seconds: its depths then are left out", Array(12).fill(20), 47, 0],
  ["leaps on before it comes back", [15, 15, 15, 28, 28, 12, 12], 52, 0],
  ["doesn't come back: either position may be the right one", Array(40).fill(20), 60, 20],
  ["errs slowly", [2, 4, 6, 8, 10, 8, 6, 4, 2], 60, 10],
])("no depth is moved for a receiver that %s", (_, metres, count, farthest) => {
  const rows = aside(metres);
  const points = pointsOf(rows);
  expect(points).toHaveLength(count);
  // Fixes are a second apart, so `t / 1000` is the row's index. The longitude must be exactly the
  // one told, even where it is wrong.
  for (const { t, lo } of points) expect(lo).toBe(rows[t / 1000].lo);
  const offs = points.map(({ lo }) => Math.abs(lo - 17) * 74_500);
  expect(Math.max(...offs)).toBeCloseTo(farthest, 0);
});

// The bay is about 5.5 km away. After the pause a car could have covered that, at 40 m/s for 541
// s; within one second it is a leap without a return, and both stretches stay.
test.each([
  ["after a pause", 600],
  ["while it goes on recording", 60],
])("a boat that is carried to another bay begins a stretch there: %s", (_, again) => {
  const points = pointsOf([...sailed(60), ...sailed(30, again, 48.05)]);
  expect(points.filter(({ la }) => la > 48.04)).toHaveLength(29);
  expect(points.filter(({ la }) => la > 48.001 && la < 48.05)).toEqual([]);
  expect(points.filter(({ seg }) => seg)).toHaveLength(1);
});
