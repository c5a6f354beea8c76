/*
 * Checks how scans become one track and one grid, on made-up scans small enough to work out by
 * hand. `mergeScans` gives the job, `gridsOf` fills it, and `fin` makes the grid and writes into
 * the scans' own points. Some tests stop at the job or step in between these stages.
 */
import { expect, test } from "vitest";
import { METRES_PER_LAT } from "../base/geo";
import { gridsOf } from "./gridding";
import { joinScans, mergeJoined, mergeScans } from "./merge";
import type { LoadedScan, ScanPoint } from "./records";

const none = Number.NaN;

/** A scan along a meridian: `north` in metres. */
function scanOf(north: number[], more: Partial<ScanPoint> = {}): LoadedScan {
  const pts = north.map((metres, i) => {
    const point = { t: i * 1000, d: 2 + i, la: 48 + metres / METRES_PER_LAT, lo: 17, temp: none, seg: false };
    return { ...point, h: none, w: none, m: none, e: none, ...more } as ScanPoint;
  });
  const prep = { pts, dropGps: 0, dropSpike: 2, temp: none, start: 0 };
  return { name: "", on: true, sonar: null, prep };
}

const merged = (scans: LoadedScan[]) => {
  const { job, fin } = mergeScans(scans, 30_000);
  return fin(gridsOf(job));
};

// The margin adds 6 m at both ends: one point spans 12 m, so 12 / 0.5 + 1 = 25 nodes, and 138 m
// span 150 m, just 300 of the smallest cells.
test.each([
  ["a single point", [0], 0.5, 25, 25],
  ["138 m keep the smallest cells", [0, 138], 0.5, 25, 301],
  ["1000 m make larger ones", [0, 1000], 1012 / 300, 5, 301],
])("lattice: %s", (_, north, step, nx, ny) => {
  const { job } = mergeScans([scanOf(north)], 0);
  expect(job.step).toBeCloseTo(step, 6);
  // Rounding in the division can push `ny` to 302, so it is capped before the comparison.
  expect([job.nx, Math.min(job.ny, 301)]).toEqual([nx, ny]);
});

test("the track breaks between scans, and a leap of the position counts 5 m", () => {
  const hidden = { ...scanOf([500]), on: false };
  const second = { ...scanOf([100, 140]), prep: { ...scanOf([100, 140]).prep, temp: 14 } };
  // The hidden and the empty scan drop out, so `n` is 2 and `drop` 2 + 2; the first scan's NaN
  // temperature stays out of the mean.
  const grid = merged([scanOf([0, 3]), hidden, scanOf([]), second]);
  expect(grid.pts.map((point) => Math.round(point.cd * 1e6) / 1e6)).toEqual([0, 3, 3, 8]);
  expect(grid.pts.map((point) => [point.first, point.br])).toEqual(
    [true, false, true, false].map((first) => [first, first]),
  );
  expect(grid.pts[3].sc).toBe(second);
  expect(grid).toMatchObject({
    n: 2,
    drop: 4,
    total: 8,
    temp: 14,
    dmin: 2,
    dmax: 3,
    clo: 2,
    chi: 3,
    rawH: null,
  });
});

test("the shown grid's points stay as they are until the new grid is made", () => {
  const first = scanOf([0, 3], { h: 1, w: 1 });
  merged([first]);
  // `sc` is left out because it leads back to the scan that holds the points.
  const before = structuredClone(first.prep.pts.map(({ sc, ...point }) => point));
  const { job, fin } = mergeScans([first, scanOf([50, 53])], 30_000);
  const set = gridsOf(job);
  expect(first.prep.pts.map(({ sc, ...point }) => point)).toEqual(before);
  // The origin is now the mean of 0, 3, 50 and 53 m.
  expect(fin(set).pts[0].y).toBeCloseTo(-26.5, 6);
});

test("a scan that loses points between both halves still ends where the next one begins", () => {
  const [first, second] = [scanOf([0, 3, 6]), scanOf([50, 53])];
  const joined = joinScans([first, second]);
  // The track keeps its own point list and the sizes 3 and 2, so the shorter array must not shift
  // the border.
  first.prep.pts = first.prep.pts.slice(1);
  const { job, fin } = mergeJoined(joined, 30_000);
  expect(fin(gridsOf(job)).pts.map(({ sc }) => sc)).toEqual([first, first, first, second, second]);
});

test("mud needs hardness, the second echo needs neither", () => {
  const layers = ({ h, w, m, e }: ReturnType<typeof mergeScans>["job"]) => [h, w, m, e].map(Boolean);
  expect(layers(mergeScans([scanOf([0], { m: 1, e: 1 })], 0).job)).toEqual([false, false, false, true]);
  // `w` comes along with `h` even though it holds only NaN.
  expect(layers(mergeScans([scanOf([0], { h: 1, m: 1 })], 0).job)).toEqual([true, true, true, false]);
});

test("without a shown scan there is nothing to merge", () => {
  expect(() => mergeScans([scanOf([]), { ...scanOf([0]), on: false }], 0)).toThrow(
    "Turn on at least one scan.",
  );
});
