/*
 * Pins down how passes are shifted to a common level and how depth is taken out of an attribute.
 * Small cases with results that can be worked out by hand cover the limit and the reference level.
 * A longer winding track is compared with a slow second implementation, whose literal numbers
 * repeat the constants of `levelling.ts`, so both must change together.
 */
import { expect, test } from "vitest";
import { levelA, normaliseByDepth } from "./levelling";

/** Two passes over the same 20 m, one sounding every 0.1 m. */
function twoPasses(first: number, second: number, limit?: number): [number, number] {
  const n = 400;
  const xs = Float64Array.from({ length: n }, (_, i) => (i % 200) / 10);
  const ts = Float64Array.from({ length: n }, (_, i) => i * 100);
  // At 0.1 s per sounding a pass lasts 20 s, too short for the time rules to cut it; only this
  // mark at 200 separates the two.
  const br = Uint8Array.from({ length: n }, (_, i) => (i % 200 ? 0 : 1));
  const values = Float64Array.from({ length: n }, (_, i) => (i < 200 ? first : second));
  // Index 3 is a multiple of 3, so it would be a candidate neighbour if it had a value.
  values[3] = Number.NaN;
  const levelled = levelA(xs, new Float64Array(n), ts, br, values, limit);
  expect(levelled[3]).toBeNaN();
  return [levelled[0], levelled[n - 1]];
}

// For 3.4 and 3 the offsets become 0.2 and −0.2. The upper one, 0.2, is the reference, so the
// second pass rises by 0.4.
test.each([
  ["two passes 0.4 m apart come to the level of the upper one", twoPasses(3.4, 3, 0.6), [3.4, 3.4]],
  ["a difference over the limit is a drop-off, not an error", twoPasses(3.7, 3, 0.6), [3.7, 3]],
  ["attributes have no limit", twoPasses(9, 3), [9, 9]],
])("%s", (_, levelled, expected) => {
  expect(levelled[0]).toBeCloseTo(expected[0], 9);
  expect(levelled[1]).toBeCloseTo(expected[1], 9);
});

/** The same rules with plain lists and every pair of points looked at. */
function plainLevelling(xs: number[], ys: number[], ts: number[], values: number[], limit: number): number[] {
  const median = (list: number[]) => list.toSorted((a, b) => a - b)[list.length >> 1];
  const cell = (metres: number) => Math.floor(metres / 1.5);
  let pass = -1;
  let begun = 0;
  const passOf = ts.map((t, i) => {
    if (i === 0 || t - ts[i - 1] > 3000 || t - begun > 30000) {
      pass++;
      begun = t;
    }
    return pass;
  });
  const pairs = values.flatMap((value, q) => {
    if (q % 6) return [];
    const found = values.flatMap((other, c) => {
      const column = cell(xs[c]) - cell(xs[q]);
      const row = cell(ys[c]) - cell(ys[q]);
      const far = (xs[c] - xs[q]) ** 2 + (ys[c] - ys[q]) ** 2 > 2.25;
      // The negated comparison also drops pairs in which either value is NaN.
      if (c % 3 || passOf[c] === passOf[q] || far || !(Math.abs(other - value) <= limit)) return [];
      return [{ c, order: column * 3 + row }];
    });
    // Cell by cell, then by index: the order in which `levelA` meets neighbours. It decides which
    // 16 remain.
    const nearest = found.sort((a, b) => a.order - b.order || a.c - b.c).slice(0, 16);
    return nearest.map(({ c }) => [q, c]);
  });
  let offsets = Array.from({ length: pass + 1 }, () => 0);
  for (let iteration = 0; iteration < 6; iteration++) {
    const residuals: number[][] = offsets.map(() => []);
    for (const [a, b] of pairs) {
      const residual = values[a] - offsets[passOf[a]] - (values[b] - offsets[passOf[b]]);
      residuals[passOf[a]].push(residual);
      residuals[passOf[b]].push(-residual);
    }
    offsets = offsets.map((offset, i) => offset + (residuals[i].length < 15 ? 0 : median(residuals[i]) / 2));
  }
  return values.map((value, i) => value - (offsets[passOf[i]] - median(offsets)));
}

test("a winding track comes out exactly as by the plain rules", () => {
  const index = Array.from({ length: 2400 }, (_, i) => i);
  const xs = index.map((i) => 12 * Math.sin(i / 97));
  const ys = index.map((i) => 12 * Math.sin(i / 71));
  // A pass is cut after 201 soundings, and the extra 4 s also force a cut at 901.
  const ts = index.map((i) => i * 150 + (i > 900 ? 4000 : 0));
  const values = index.map((i) => (i % 50 ? 3 + Math.sin(i / 200) / 4 + Math.sin(i * i) / 9 : Number.NaN));
  const levelled = levelA(
    Float64Array.from(xs),
    Float64Array.from(ys),
    Float64Array.from(ts),
    new Uint8Array(xs.length),
    Float64Array.from(values),
    0.3,
  );
  // Compared without tolerance, so the arithmetic must run in the same order in both.
  expect([...levelled]).toEqual(plainLevelling(xs, ys, ts, values, 0.3));
});

test("an attribute loses what depth alone does to it", () => {
  // 80 values at 2.0 m around 10, 80 at 2.4 m around 30, and one each at 2.2 m (as near to both), 2.25 m and without value.
  const spread = (middle: number) => Array.from({ length: 80 }, (_, i) => middle + (i % 5) - 2);
  const values = Float64Array.from([...spread(10), ...spread(30), 11, 31, Number.NaN]);
  const depths = Float64Array.from([...spread(0).fill(2), ...spread(0).fill(2.4), 2.2, 2.25, 2]);
  const normal = normaliseByDepth(depths, values);
  // 81 values lie near 10, so index 81 holds the lowest of the upper group, 28.
  const overall = values.slice(0, -1).sort()[81];
  expect([normal[0], normal[80], normal[160], normal[161], normal[162]]).toEqual([
    overall - 2,
    overall - 2,
    overall + 1,
    overall + 1,
    Number.NaN,
  ]);
  // With 79 values no class reaches the minimum of 80, so there is no median to borrow.
  expect(normaliseByDepth(depths.slice(0, 79), values.slice(0, 79)).every(Number.isNaN)).toBe(true);
});
