/*
 * Checks the search for fish at three levels: the shape of a track, the size given to a run, and
 * the finder fed with whole columns. For the last, pings from `TestWater` go through `ColumnMaker`
 * into a new `FishFinder`, whose callback notes moment and depth. These are compared with the fish
 * that were put into the water.
 */
import { expect, test, vi } from "vitest";
import type { EchoColumn } from "../boat/live";
import { ColumnMaker, rangeOf } from "./column";
import { fishMark } from "./fish";
import { FishFinder, type FishRun, fishShape } from "./fish-finder";
import { type Passing, TestWater, type Water } from "./testing";

// The ends may differ by 4 bins or by 0.6 bins a column, whichever is more: 8 columns allow 4.8,
// so 5 is refused, and 9 allow 5.4. The dip fails because its ends, at 5, lie more than 1.5 bins
// above the middle's shallowest bin, 8.
test.each([
  ["an arch", [9, 6, 4, 4, 6, 9], true],
  ["a level track", [5, 5, 5, 5], true],
  ["two columns", [5, 5], false],
  ["a dip", [5, 8, 9, 9, 8, 5], false],
  ["a jump", [5, 5, 11, 5, 5], false],
  ["ends 5 apart, 8 columns", [5, 5, 5, 5, 5, 5, 7, 10], false],
  ["ends 5 apart, 9 columns", [5, 5, 5, 5, 5, 5, 5, 7, 10], true],
])("%s: %o", (_, rs, isArch) => {
  expect(fishShape({ rs })).toBe(isArch);
});

// At 3 m a beam of 47° is 2.61 m wide, so 1 m/s and 0.1 s between pings make 26 expected: 13 score
// 0.6 + 0.4 × 0.5 = 0.8, an M. Without a speed 0.2 m/s counts, and 130 are expected.
test.each([
  ["13 of 26 pings in the beam", { n: 13, pk: 255 }, 3.6, "M"],
  ["a strong one that stays", { n: 26, pk: 255 }, 3.6, "L"],
  ["a weak one that is gone soon", { n: 4, pk: 120 }, 3.6, "S"],
  ["without a speed it should stay long", { n: 26, pk: 160 }, Number.NaN, "S"],
])("the size of a fish: %s", (_, { n, pk }, speed, size) => {
  const cols = Array.from({ length: n }, (_, i) => column(new Uint8Array(512), 6, i * 100));
  expect(fishMark({ cols, rs: [], r: 256, n, pk }, speed, 47)).toEqual({ r: 256, sz: size, dep: 3 });
});

const column = (fv: Uint8Array, maxD: number, t: number, d?: number): EchoColumn => ({
  fv,
  maxD,
  t,
  d,
  hard: Number.NaN,
  beam: 0,
});

/** Moment and depth of every fish that is found. */
function findIn(water: Water, minutes: number, fish?: readonly Passing[]) {
  const found: [seconds: number, depth: number][] = [];
  const finder = new FishFinder(({ cols, r }: FishRun) => {
    const { t, maxD } = cols[cols.length >> 1];
    found.push([t / 1000, (r / 512) * maxD]);
  });
  const maker = new ColumnMaker();
  const source = new TestWater(water, fish);
  while (!(source.seconds >= minutes * 60)) {
    const ping = source.next();
    const fv = maker.make(ping, source.depth, water.beam ?? 47);
    finder.add(column(fv, rangeOf(ping.length), source.seconds * 1000, source.depth));
  }
  return found;
}

const passing = [
  { at: 10, depth: 1.1, strength: 2000 },
  { at: 25, depth: 1.8, strength: 3000 },
  { at: 40, depth: 2.1, strength: 1600 },
  { at: 41, depth: 1.3, strength: 2000 },
];

test.each<[string, Water]>([
  ["slowly", { speed: 0.4 }],
  ["fast", { speed: 1.5, pingsPerSecond: 25 }],
  ["with many pings", { pingsPerSecond: 60 }],
  ["with a narrower beam", { beam: 20, pingsPerSecond: 20, speed: 0.5 }],
  ["in noise, over weed", { noise: 120, weed: 0.3, depth: 3.5 }],
])("each fish is found once where the boat goes %s", (_, water) => {
  const found = findIn(water, 1, passing);
  for (const { at, depth } of passing) {
    // The fish at 40 s and 41 s share a time window; only their depths, 0.8 m apart, keep them
    // distinct.
    const own = found.filter(([t, d]) => Math.abs(t - at) < 3 && Math.abs(d - depth) < 0.15);
    expect(own, `the one at ${at} s`).toHaveLength(1);
  }
  // Fails also on a find that belongs to none of the fish.
  expect(found).toHaveLength(passing.length);
});

test.each<[string, Water]>([
  ["high weed", { weed: 0.8, noise: 120 }],
  ["a layer in deep water", { depth: 9, samples: 2000, layer: 4, weed: 0.6 }],
])("an hour without fish shows none: %s", (_, water) => {
  expect(findIn(water, 60)).toEqual([]);
});

test("what stays below the boat is no fish, and none when it goes", () => {
  const found = vi.fn();
  const finder = new FishFinder(found);
  const water = new Uint8Array(512).fill(250, 430);
  const target = water.slice().fill(200, 200, 203);
  // The target is last seen at 20,200 ms, just long enough for a layer. Its track ends only when
  // more than 5 s have passed since, so the columns must go on beyond 25,200 ms.
  for (let t = 0; t < 30_000; t += 100) finder.add(column(t < 20_300 ? target : water, 6, t, 5));
  expect(found).not.toHaveBeenCalled();
});
