/*
 * Runs `echoV` on small logs whose results can be worked out by hand, and `paintPx` on a few ready
 * values. `params` gives the plain case of ten by ten pixels, and a test overrides just what it is
 * about. `column` then picks one column from the values, which lie row by row. The test of slices
 * also uses `pingsFor`, so it covers the choice of pings together with the values made from them.
 */
import { expect, test } from "vitest";
import { paintPx } from "./paint";
import { type EchoParams, echoV, pingsFor } from "./values";

/** Pings of 100 samples, a centimetre each, 100 ms apart; `sample` gives their codes. */
function pings(times: number[], sample: (i: number, k: number) => number): Pick<EchoParams, "T" | "A"> {
  const ping = (_: number, i: number) => Uint8Array.from({ length: 100 }, (_, k) => sample(i, k));
  return { T: Float64Array.from(times), A: times.map(ping) };
}

const every100ms = Array.from({ length: 60 }, (_, i) => i * 100);

/** Ten columns of 100 ms, ten rows of a centimetre, nothing smoothed. */
const params = (changes: Partial<EchoParams>): EchoParams => ({
  ...pings(every100ms, (i, k) => (i * 7 + k * 3) % 256),
  bin: 0.01,
  kRing: 0,
  kMax: 100,
  lock: false,
  colB: new Float32Array(10).fill(0.5),
  L0: -0.1,
  y0: 0,
  dpp: 0.01,
  ta: 1000,
  span: 1000,
  pw: 10,
  ph: 10,
  gap: 100,
  sigT: 0,
  sigV: 0,
  sharp: 0,
  ...changes,
});

const column = (values: Float32Array, x: number, width = 10) =>
  Array.from({ length: values.length / width }, (_, j) => values[j * width + x]);

test("unsmoothed, a column shows the strongest code of its pings at each sample", () => {
  // Pings 11 and 12 fall into column 1 with the codes 51 and 52 at sample 3, and the stronger one
  // is shown.
  const log = pings(every100ms, (i, k) => (k === 3 ? 40 + i : 0));
  // The column's time runs from 1100 to 1200 ms, and a ms to each side.
  expect(column(echoV(params(log)), 1)).toEqual([0, 0, 0, 52, 0, 0, 0, 0, 0, 0]);
});

test("a row of several samples shows their strongest, smoothed their mean", () => {
  const log = pings(every100ms, (_, k) => (k === 4 ? 90 : 0));
  expect(column(echoV(params({ ...log, dpp: 0.03, ph: 3 })), 5)).toEqual([0, 90, 0]);
  // The pings are all alike, so blending them changes nothing; the middle row has samples 3 to 5,
  // whose mean is (0 + 90 + 0) / 3 = 30.
  const smooth = column(echoV(params({ ...log, dpp: 0.03, ph: 3, sigT: 50 })), 5);
  expect(smooth.map(Math.round)).toEqual([0, 30, 0]);
});

test.each([
  ["300 ms from the nearest ping it is drawn", 700, 7],
  ["farther away it is empty", 699, -1],
])("a lonely column: %s", (_, before, expected) => {
  // The column's middle lies at 1000 ms.
  const log = pings([0, before], () => 7);
  // No ping lies within the column's own 51 ms, so the nearest is tried: 1000 − 700 = 300 is still
  // accepted, 1000 − 699 = 301 is not.
  expect(column(echoV(params({ ...log, ta: 950 })), 0)[0]).toBe(expected);
});

test("the ground below the longest ping and the air above the water are empty", () => {
  // The rows lie at 0.05 − 0.1 = −0.05 m, then 0.10, 0.25 and so on. Row 6 at 0.85 m is the last
  // above the pings' end at 1 m.
  const values = echoV(params({ lock: true, colB: new Float32Array(10).fill(0.05), dpp: 0.15 }));
  expect(column(values, 0).map((value) => value >= 0)).toEqual([
    false,
    true,
    true,
    true,
    true,
    true,
    true,
    false,
    false,
    false,
  ]);
});

test.each([false, true])("slices equal the whole picture, also where it is sharpened (lock %s)", (lock) => {
  // The bottom slopes, so with `lock` each column places its rows differently.
  const colB = Float32Array.from({ length: 40 }, (_, x) => 0.4 + x / 100);
  const whole = params({
    pw: 40,
    ph: 30,
    span: 5000,
    ta: 0,
    sigT: 80,
    sigV: 0.7,
    sharp: 1.5,
    kRing: 12,
    kMax: lock ? 80 : 32,
    lock,
    colB,
  });
  const parts = [0, 13, 27, 40];
  const slices = parts.slice(1).map((x1, i) => {
    // A slice is made of just the pings that it shows.
    const range = pingsFor(whole.T, whole, parts[i], x1);
    // Makes sure that pings were really left out; with the whole log the comparison would say
    // nothing about `pingsFor`.
    expect(range[1] - range[0]).toBeLessThan(whole.T.length);
    // Only the pings are cut. `ta`, `span`, `pw` and `colB` stay those of the whole picture,
    // because `x0` and `x1` count its columns.
    return echoV({ ...whole, T: whole.T.slice(...range), A: whole.A.slice(...range), x0: parts[i], x1 });
  });
  const all = echoV(whole);
  for (let x = 0; x < 40; x++) {
    // The slice before the first edge beyond x: column 13 finds the edge 27 and so belongs to
    // slice 1.
    const i = parts.findIndex((edge) => edge > x) - 1;
    expect(column(slices[i], x - parts[i], parts[i + 1] - parts[i])).toEqual(column(all, x, 40));
  }
});

test("sharpening moves a value from the mean of what surrounds it", () => {
  const log = pings(every100ms, (_, k) => (k === 4 ? 90 : 0));
  // The nine values around row 4 have the mean 3 × 90 / 9 = 30, so 90 becomes 90 + 0.5 × 60 = 120.
  // The rows beside it would fall to −15 and are held at 0.
  const values = column(echoV(params({ ...log, sharp: 0.5 })), 5);
  expect(values.slice(2, 7)).toEqual([0, 0, 120, 0, 0]);
});

test("the ring below the transducer is dimmed, and brightens over its last 5 cm", () => {
  // The ring ends at 7 × 0.01 = 0.07 m, so the factor rises from 0.02 m on: at 0.03 m it is 0.45 +
  // 0.55 × 0.2 = 0.56.
  const values = column(echoV(params({ ...pings(every100ms, () => 100), kRing: 7 })), 5);
  expect(values.map(Math.round)).toEqual([45, 45, 45, 56, 67, 78, 89, 100, 100, 100]);
});

test("pixels: a value finds its quarter in the colours, no data is striped", () => {
  // 1024 colours, four for each code; only red is set, to the colour's number divided by four, so
  // it tells which code was looked up.
  const L = Uint8Array.from({ length: 3072 }, (_, i) => (i % 3 ? 0 : (i / 3) >> 2));
  const V = Float32Array.from([0, 100.4, 255, -1, -1, -1]);
  const pixels = paintPx({ V, pw: 3, ph: 2, L });
  expect([...pixels.slice(0, 12)]).toEqual([0, 0, 0, 255, 100, 0, 0, 255, 255, 0, 0, 255]);
  // Red of the three pixels without data in the lower row: the first is a lighter stripe.
  expect([pixels[12], pixels[16], pixels[20]]).toEqual([58, 30, 30]);
});
