/*
 * Builds small artificial recordings and checks what the searches for fish and snags make of them.
 * A case describes a lake by functions of ping and depth; these become companded pings and a
 * matching track, from which the water's levels are measured before the searches run. Many cases
 * come in pairs that lie just on either side of a limit.
 */
import { expect, test } from "vitest";
import type { Pings } from "../scan/records";
import { companded, decoded, FINE } from "../scan/sonar-file";
import { findFish, measureWater } from "./fish";
import { findSnags } from "./snags";
import type { Track } from "./track";

const BIN = 0.01;
const BOTTOM = 3;
const QUIET = companded[10];

interface Lake {
  /** Times of the pings in ms. */
  times?: number[];
  /** Amplitude of a ping at a depth, over quiet water and a hard bottom; 0 changes nothing. */
  echo?: (i: number, depth: number) => number;
  /** Depth of the track at a time, and how fast the boat goes, in metres a second. */
  depth?: (t: number) => number;
  /**
   * Metres a second along x; y stays 0.
   */
  speed?: number;
}

const every = (ms: number, n: number) => Array.from({ length: n }, (_, i) => i * ms);

/**
 * One depth function shapes both the bottom's echo and the track, so the two agree unless a test
 * shifts the track afterwards.
 */
function recorded({ times = every(100, 200), echo = () => 0, depth = () => BOTTOM, speed = 1 }: Lake) {
  const a = times.map((t, i) =>
    Uint8Array.from({ length: 500 }, (_, k) => {
      const below = k * BIN - depth(t);
      // The bottom starts at 3000 and falls to about a third with every 0.1 m below it.
      const bottom = below >= 0 ? 3000 * Math.exp(-below / 0.1) : 0;
      return Math.max(QUIET, companded[Math.round(Math.max(bottom, echo(i, k * BIN)))]);
    }),
  );
  const pings: Pings = { t: Float64Array.from(times), a, dec: decoded, ...FINE, bin: BIN };
  // A sounding every 200 ms, reaching past the last ping: pings up to 19,900 ms give 101
  // soundings, the last at 20,000.
  const t = Float64Array.from(every(200, Math.ceil((times.at(-1)! + 200) / 200)));
  const track: Track = { t, d: t.map(depth), x: t.map((time) => (speed * time) / 1000), y: t.map(() => 0) };
  return { pings, track, water: measureWater(pings, track) };
}

/** An echo at a depth, in the pings from the 50th on. */
const fish = (n: number, at = 1.5, strength = 400) => ({
  // Loses 40 for each centimetre from the centre, so an echo of 400 is still 320 at 2 cm.
  echo: (i: number, depth: number) =>
    i >= 50 && i < 50 + n && Math.abs(depth - at) < 0.025 ? strength - Math.abs(depth - at) * 4000 : 0,
});

// Pings 100 ms apart: 46 of them span 4.5 s, 47 span 4.6 s. The missed ping leaves a gap of 160
// ms, which is bridged; the pause makes it 161 ms, which splits six pings into two fish of three.
test.each<[string, Lake, number, number]>([
  ["three pings are enough", fish(3), 3, 1],
  ["two are not", fish(2), 3, 0],
  ["a low sensitivity asks for four", fish(3), 2, 0],
  ["four and a half seconds are a fish", fish(46), 3, 1],
  ["what stays longer is none", fish(47), 3, 0],
  ["a weak echo is none", fish(5, 1.5, 23), 3, 0],
  ["a higher sensitivity finds it", fish(5, 1.5, 23), 10, 1],
  ["a missed ping doesn't end it", { ...fish(5), times: every(80, 200).filter((_, i) => i !== 52) }, 3, 1],
  ["a pause does", { ...fish(6), times: every(100, 200).map((t, i) => (i < 53 ? t : t + 61)) }, 3, 2],
])("fish: %s", (_, lake, sensitivity, expected) => {
  const { pings, track, water } = recorded(lake);
  expect(findFish(pings, track, water, sensitivity)).toHaveLength(expected);
});

test("a fish tells where its echo was strongest, how large it is, and whether it kept to the bottom", () => {
  const { pings, track, water } = recorded({
    // Ping 54 is the strongest of the upper fish, hence the time 5400. The lower one ends just
    // below 2.82 m, with quiet water between it and the bottom.
    echo: (i, depth) =>
      Math.max(fish(9, 1.5, i === 54 ? 900 : 150).echo(i, depth), fish(9, 2.8, 60).echo(i, depth)),
  });
  const found = findFish(pings, track, water, 3).toSorted((a, b) => a.d - b.d);
  expect(found).toMatchObject([
    { t: 5400, p: 27, sz: 2, nb: false, n: 9 },
    { sz: 1, nb: true, n: 9 },
  ]);
  expect(found.map(({ d }) => d)).toEqual([expect.closeTo(1.5), expect.closeTo(2.8)]);
});

test("an echo that stands on the bottom isn't taken for a fish", () => {
  const { pings, track, water } = recorded({
    // Unlike the fish at 2.8 m above, this echo runs down into the bottom without a gap.
    echo: (i, depth) => (i >= 50 && i < 60 && depth > 2.75 ? 400 : 0),
  });
  expect(findFish(pings, track, water, 3)).toEqual([]);
});

/** Wood on the bottom, half a metre high, in the pings from the 80th on. */
const stump = (n: number) => ({
  echo: (i: number, depth: number) => (i >= 80 && i < 80 + n && depth >= 2.5 && depth < 3 ? 1100 : 0),
});
/** Only the track rises, for a moment: the sonar took the top of a snag for the bottom. */
const hump = (t: number) => (t >= 8000 && t < 8600 ? 2.7 : BOTTOM);

// Ping 80 comes at 8000 ms, the time expected of every snag here. 62 pings span 6.1 s, just over
// the limit.
test.each<[string, Lake, { h: number; top: number }[]]>([
  ["two pings", stump(2), [{ h: 0.5, top: 2.5 }]],
  ["a single ping is none", stump(1), []],
  ["a wall of more than six seconds is none", stump(62), []],
  ["a boat that lies still finds none", { ...stump(5), speed: 0.2 }, []],
  ["a hump of the track", { depth: hump }, [{ h: 0.3, top: 2.7 }]],
])("snags: %s", (_, lake, expected) => {
  const { pings, track, water } = recorded(lake);
  // The lengths must match too, so an empty list means that nothing was found.
  expect(findSnags(pings, track, water)).toMatchObject(
    expected.map(({ h, top }) => ({ h: expect.closeTo(h, 1), top: expect.closeTo(top, 1), t: 8000 })),
  );
});

test("the water's levels: quiet and noisy, and a recording away from the track", () => {
  const { water, pings, track } = recorded({});
  expect(water).toMatchObject({ wp99: 50, wNoise: 12, kRing: 40 });
  // Strong down to 0.6 m, then values from 0 to 199 that shift by one with each ping.
  const loud = recorded({ echo: (i, depth) => (depth < 0.6 ? 2000 : (i + Math.round(depth * 100)) % 200) });
  expect(loud.water.wp99).toBeGreaterThan(180);
  expect(loud.water.kRing).toBe(63);
  // The track now begins long after the last ping, so there is nothing to measure and the fixed
  // levels come back.
  const elsewhere = { ...track, t: track.t.map((t) => t + 1e6) };
  expect(measureWater(pings, elsewhere)).toEqual({ wp99: 300, wNoise: 300, nA: 300, nB: 0, kRing: 40 });
  // Takes the levels measured with the right track, so that only the times can be why nothing is
  // found.
  expect(findFish(pings, elsewhere, water, 3)).toEqual([]);
  expect(findSnags(pings, elsewhere, water)).toEqual([]);
});
