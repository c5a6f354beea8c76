/*
 * Builds synthetic echo pictures from a function of depth and column, reduces them with levelsOf
 * and checks the code that whitePoint picks. One test has a bottom to decide, the other falls back
 * to the water's counts.
 */
import { expect, test } from "vitest";
import type { EchoParams } from "./values";
import { levelsOf, whitePoint } from "./white-point";

const WIDTH = 80;
const HEIGHT = 100;

/** Five metres of water, five centimetres a row, the bottom at 3 m. */
const params: EchoParams = {
  ...{ T: new Float64Array(), A: [], bin: 0.01, kRing: 40, kMax: 500, lock: false, L0: -1, y0: 0, dpp: 0.05 },
  ...{ ta: 0, span: 1, pw: WIDTH, ph: HEIGHT, gap: 0, sigT: 0, sigV: 0, sharp: 0 },
  colB: new Float32Array(WIDTH).fill(3),
};

const levels = (value: (depth: number, x: number) => number, x0 = 0, x1 = WIDTH) => {
  const values = Float32Array.from({ length: (x1 - x0) * HEIGHT }, (_, i) =>
    value(Math.floor(i / (x1 - x0)) * 0.05, x0 + (i % (x1 - x0))),
  );
  return levelsOf(values, { ...params, x0, x1 });
};
const bottomAt = (depth: number) => depth >= 3 && depth < 3.2;

test("the strongest colour is that of most of the bottom, whatever else is stronger", () => {
  const picture = (depth: number, x: number) => (bottomAt(depth) ? 100 + x : depth < 0.4 ? 255 : 10);
  // Every second column gives 40 bottom values, 100 to 178; index floor(40 * 0.6) = 24 holds 148.
  expect(whitePoint([levels(picture)])).toBe(148);
  // The cut at an odd column keeps the same even columns sampled: 17 and 23 values, together 40
  // again.
  expect(whitePoint([levels(picture, 0, 33), levels(picture, 33)])).toBe(148);
  expect(whitePoint([levels((depth) => (bottomAt(depth) ? 3 : 0))])).toBe(20);
});

test("without a bottom in sight the strongest echoes of the water decide, without any echo nothing does", () => {
  const water = (depth: number) => (depth > 2.9 ? -1 : depth > 1 && depth < 1.15 ? 90 : 10);
  // One of the two rows at 90 is sampled, about 4% of the counted values and so above the 0.8%
  // share.
  expect(whitePoint([levels(water)])).toBe(90);
  expect(whitePoint([levels(() => -1)])).toBe(255);
});
