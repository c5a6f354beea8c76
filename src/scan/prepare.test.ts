/*
 * Runs short made-up tracks through `prepareScan` and checks which samples stay, where segments
 * begin and which temperature comes out. The helpers give rows one second apart, each with a valid
 * position, so a test changes just what its rule depends on. Many values lie right beside the
 * limits in `prepare.ts`, so the two have to change together.
 */
import { expect, test } from "vitest";
import { texts } from "../texts";
import { prepareScan } from "./prepare";
import type { DepthRow } from "./records";

const messages = texts.scan.errors;
const none = Number.NaN;

/** A fix every second with these depths. */
const track = (depths: number[], from = 1000): DepthRow[] =>
  depths.map((d, i) => ({ t: from + i * 1000, d, la: 48 + i / 1e5, lo: 17, temp: none }));
const flat = (count: number, depth = 2) => new Array<number>(count).fill(depth);
const depthsOf = (rows: DepthRow[]) => prepareScan(rows, messages).pts.map(({ d }) => d);

test("a sample gets a position between two fixes, unless these are too far apart in time", () => {
  // The gap from 2000 to 6900 is 4900 ms, within the limit of 5000, so the sample at 4450 lies
  // halfway: 2450 / 4900 = 0.5. The next gap, 5100 ms, is too long.
  const fixes = [0, 1000, 2000, 6900, 12000].map((t) => ({ t, d: 2, la: 48 + t / 1e5, lo: 17, temp: 0 }));
  const samples = [500, 4450, 9000, 12001].map((t) => ({ t, d: 2, la: none, lo: none, temp: 0 }));
  // The copy without depth and the sample at 12001, after the last fix, are skipped without being
  // counted.
  const rows = [...fixes, ...samples, { ...samples[0], d: 0 }].sort((a, b) => a.t - b.t);
  const { pts, dropGps, dropSpike } = prepareScan(rows, messages);
  expect(pts.map(({ t, la }) => [t, Number(la.toFixed(6))])).toEqual(
    [0, 500, 1000, 2000, 4450, 6900].map((t) => [t, 48 + t / 1e5]),
  );
  // The sample at 9 s and the last fix, which lies in the same gap.
  expect([dropGps, dropSpike]).toEqual([2, 0]);
});

test("a scan needs five fixes", () => {
  const rows = track(flat(5));
  expect(prepareScan(rows, messages).pts).toHaveLength(5);
  // A coordinate of zero is no fix, so four are left.
  rows[2].lo = 0;
  expect(() => prepareScan(rows, messages)).toThrow(messages.fewFixes);
  expect(() => prepareScan([], messages)).toThrow(messages.fewFixes);
  const offTheGlobe = track(flat(9)).map((row) => ({ ...row, la: 1.7e12 }));
  expect(() => prepareScan(offTheGlobe, messages)).toThrow(messages.fewFixes);
});

// With eight samples on each side of the drop-off, the window of 15 around either edge has eight
// of that edge's own depth, which makes it the median.
test.each([
  ["a single odd depth is dropped", [...flat(8), 4, ...flat(8)], flat(16)],
  ["a drop-off stays", [...flat(8), ...flat(8, 4)], [...flat(8), ...flat(8, 4)]],
  ["0.3 m are allowed in 2 m", [...flat(8), 2.29, 2.31, ...flat(8)], [...flat(8), 2.29, ...flat(8)]],
  [
    "0.6 m are allowed in 5 m",
    [...flat(8, 5), 5.59, 5.61, ...flat(8, 5)],
    [...flat(8, 5), 5.59, ...flat(8, 5)],
  ],
  ["nothing is shallower than 0.3 m", [0.3, 0.29, 0.3, 0.3, 0.3], [0.3, 0.3, 0.3, 0.3]],
])("%s", (_, depths, kept) => {
  expect(depthsOf(track(depths))).toEqual(kept);
});

test("after a pause of more than 3 s a new segment begins with its first kept point", () => {
  // From 8000 to 11000 is exactly 3000 ms and stays one segment; from 19000 to 22001 is 3001 ms.
  // The 9 at 11000 is dropped as a spike: 8 + 8 + 3 = 19.
  const rows = [...track(flat(8)), ...track([9, ...flat(8, 5)], 11000), ...track(flat(3, 9), 22001)];
  const { pts, start } = prepareScan(rows, messages);
  expect(pts.map(({ t, d, seg }) => (seg ? `${t}: ${d}` : "")).filter(Boolean)).toEqual(["22001: 9"]);
  expect(pts).toHaveLength(19);
  expect(start).toBe(1000);

  const first = [...track(flat(8)), ...track([9, ...flat(8, 5)], 11001)];
  expect(prepareScan(first, messages).pts.findIndex(({ seg }) => seg)).toBe(8);
  expect(prepareScan(first, messages).pts[8].t).toBe(12001);
});

test("the water's temperature is the upper median of the real ones", () => {
  // Only values above zero count: of 17, 18, 19 and 20, index 4 >> 1 = 2 is 19.
  const temperatures = [none, 0, -3, 17, 18, 19, 20];
  const rows = track(flat(7)).map((row, i) => ({ ...row, temp: temperatures[i] }));
  expect(prepareScan(rows, messages).temp).toBe(19);
  expect(prepareScan(track(flat(7)), messages).temp).toBeNaN();
});
