/*
 * Checks how a track is cut into trips, how the closest pass of the boat is found, and how the
 * stored pause is read. Synthetic points go through `prepareScan` first, then the helpers
 * overwrite their distances, positions and start marks in place. Expected values thus follow from
 * a point's index: within one track, point i comes i seconds after the start and lies i/2 metres
 * along it.
 */
import { afterEach, expect, test, vi } from "vitest";
import { prepareScan } from "./prepare";
import type { ScanPoint } from "./records";
import { rideNear, splitTrips, TRIP_GAP } from "./trips";

const none = Number.NaN;

/** Points a second and half a metre apart. */
function track(count: number, from = 0): ScanPoint[] {
  const rows = Array.from({ length: count }, (_, i) => ({
    t: from + i * 1000,
    d: 2,
    la: 48,
    lo: 17,
    temp: none,
  }));
  // All rows share one position, so the geometry that the tests need is set by hand afterwards.
  const { pts } = prepareScan(rows, { bathymetry: "", sonar: "", columns: "", fewFixes: "" });
  pts.forEach((point, i) => {
    Object.assign(point, { cd: i / 2, x: i / 2, y: 0, first: i === 0 });
  });
  return pts;
}

/**
 * Clears the start marks of the later parts but keeps their times, so only a pause or a step back
 * in time can cut here.
 */
const joined = (...parts: ScanPoint[][]) => {
  const pts = parts.flat();
  pts.forEach((point, i) => {
    point.cd = i / 2;
    point.first = i === 0;
  });
  return pts;
};
const spans = (pts: ScanPoint[], gap: number) => splitTrips(pts, gap).map(({ i0, i1 }) => [i0, i1]);

// The first part ends at 39,000 ms, so a start at 69,000 is a pause of exactly 30,000 and doesn't
// cut. 31 points make only 30 steps, which is too few; 32 make 31 steps and 15.5 m.
test.each([
  ["a pause of just the gap", joined(track(40), track(40, 69_000)), 30_000, [[0, 79]]],
  [
    "a longer pause",
    joined(track(40), track(40, 69_001)),
    30_000,
    [
      [0, 39],
      [40, 79],
    ],
  ],
  ["any pause, when none counts", joined(track(40), track(40, 9e9)), Number.POSITIVE_INFINITY, [[0, 79]]],
  [
    "time that goes back",
    joined(track(40, 5000), track(40)),
    Number.POSITIVE_INFINITY,
    [
      [0, 39],
      [40, 79],
    ],
  ],
  [
    "a new scan",
    [...track(40), ...track(40, 40_000)],
    Number.POSITIVE_INFINITY,
    [
      [0, 39],
      [40, 79],
    ],
  ],
  ["too few points", track(31), 30_000, []],
  ["just enough", track(32), 30_000, [[0, 31]]],
  ["no points", [], 30_000, []],
])("%s", (_, pts, gap, expected) => {
  expect(spans(pts, gap)).toEqual(expected);
});

test("a trip tells its length, its greatest depth and where it began", () => {
  const pts = track(50);
  pts[20].d = 3.5;
  const [trip] = splitTrips(pts, 30_000);
  expect(trip).toEqual({
    sc: null,
    i0: 0,
    i1: 49,
    t0: 0,
    t1: 49_000,
    d0: 0,
    maxd: 3.5,
    x0: 0,
    y0: 0,
    len: 24.5,
  });
  // Shrinks the trip from 24.5 m to the limit of 15, which it would have to exceed.
  for (const point of pts) point.cd *= 15 / 24.5;
  expect(splitTrips(pts, 30_000)).toEqual([]);
});

/** Twenty lanes of 100 m, 5 m apart, there and back. */
function lanes() {
  const pts = track(2000);
  pts.forEach((point, i) => {
    const lane = Math.floor(i / 100);
    Object.assign(point, { x: lane % 2 ? 99 - (i % 100) : i % 100, y: 5 * lane });
  });
  return { pts, trips: splitTrips(pts, 30_000) };
}

// Lane 10 lies at y = 50 and runs towards greater x, so x = 20 is point 1020. With a stride of 2,
// point 1021 is skipped, and 1020 wins the tie with 1022. A distance of exactly `reach` doesn't
// count.
test.each([
  ["right beside a lane", [20, 51], 15, 1, 1020],
  ["between two lanes the first one counts", [20, 52.5], 15, 1, 1020],
  ["of every second point", [21, 51], 15, 2, 1020],
  ["just too far away", [50, -15], 15, 1, undefined],
  ["beside the first point", [-3, -4], 15, 1, 0],
] as const)("when the boat came by: %s", (_, [x, y], reach, stride, second) => {
  expect(rideNear(lanes(), x, y, reach, stride)?.t).toBe(second === undefined ? undefined : second * 1000);
});

afterEach(() => vi.unstubAllGlobals());

test.each([
  [null, 30, 30_000],
  ["600", 600, 600_000],
  ["0", 0, Number.POSITIVE_INFINITY],
  ["45", 30, 30_000],
  ["", 30, 30_000],
  ["long", 30, 30_000],
])("a stored pause of %j is read as %d s", (stored, seconds, ms) => {
  vi.stubGlobal("localStorage", { getItem: () => stored });
  TRIP_GAP.load();
  expect([TRIP_GAP.v, TRIP_GAP.ms()]).toEqual([seconds, ms]);
});
