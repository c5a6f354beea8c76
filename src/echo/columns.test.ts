/*
 * Checks `trackColumns` on five points that can be averaged by hand, then `sharpenBottom` and
 * `secondEcho` on a computed recording, where the latter reads the bottom that the former moved.
 */
import { expect, test } from "vitest";
import type { DepthGrid } from "../scan/grid";
import type { RecordedTrip, ScanPoint } from "../scan/records";
import { secondEcho, sharpenBottom, trackColumns } from "./columns";
import { synthEcho } from "./synthetic";

const times = Float64Array.from({ length: 50 }, (_, i) => i * 200);

test("a column has the mean depth and hardness of the track around it, and the last depth in a gap", () => {
  /** A second apart, then a pause. */
  const point = (t: number, d: number, hl: number) => ({ t, d, hl }) as ScanPoint;
  const pts = [
    point(0, 9, 0),
    point(1000, 2, 0),
    point(1400, 3, Number.NaN),
    point(1500, 4, 1),
    point(9000, 7, 1),
  ];
  const trip = { i0: 1, i1: 4, maxd: 8 } as RecordedTrip;
  // The columns are centred at 1500, 2500, 3500 and 4500 ms; the first takes the points from 1000
  // to 2000, so (2 + 3 + 4) / 3 = 3.
  const axis = { ta: 1000, span: 4000, pw: 4 };
  const { colB, colH, deep } = trackColumns({ pts } as DepthGrid, trip, axis);
  expect([...colB]).toEqual([3, 4, 4, 4]);
  expect([...colH]).toEqual([0.5, Number.NaN, Number.NaN, Number.NaN]);
  expect(deep).toBe(4);
});

test("the bottom of a picture moves to where its echo begins, and shows how strong the second one is", () => {
  const log = synthEcho({ t: times, d: times.map((t) => (t ? 3 : 4)) })!;
  // Column 99 is centred at 11,940 ms, 2140 after the last ping and so out of reach for both
  // functions.
  const axis = { ta: 0, span: 12_000, pw: 100 };
  const colB = new Float32Array(100).fill(3.2);
  sharpenBottom(colB, log, 80, axis);
  // Must follow the sharpening: it looks at twice the bottom, about 5.96, but with 3.2 would look
  // at 6.4.
  const second = secondEcho(colB, log, 80, axis);
  expect(colB[40]).toBeCloseTo(2.98, 1);
  expect(second[40]).toBeCloseTo(0.6, 1);
  // The recording ends after ten seconds.
  expect([colB[99], second[99]]).toEqual([expect.closeTo(3.2), Number.NaN]);
});
