/*
 * Checks the depths, weed and pings that the simulator computes, first on the made-up bottom and
 * then with a small recording in its place. The tests share Sim, Auto, AM, app and Live, so the
 * boat goes back to its start before each one. With Math.random fixed at 0 the noise vanishes and
 * random ranges yield their low end, which makes levels and sample numbers predictable.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { storePings } from "../scan/pings";
import type { LoadedScan, ScanPoint } from "../scan/records";
import { testGrid } from "../scan/testing";
import { echo, hardAt, simulatedDepth, simulatedWeed } from "./bottom";
import { buildRef, echoRef, indexRef, nearCol2 } from "./reference";
import { Sim } from "./sim";

const SAMPLE = 0.011318;

beforeEach(() => {
  AM.lat0 = Number.NaN;
  AM.origin(48, 17, true);
  Object.assign(Sim, { lat: 48, lon: 17, lat0: 48, lon0: 17, snags: [], fish: [], ref: null });
  vi.spyOn(Math, "random").mockReturnValue(0);
});

test("the made-up bottom: two metres at the start, a drop-off 25 m away, weed where it is shallow", () => {
  expect([simulatedDepth(0, 0), hardAt(0, 0), simulatedWeed(0, 0, 2)]).toEqual([
    expect.closeTo(2, 3),
    0.5,
    0,
  ]);
  expect(simulatedDepth(32, 24) - simulatedDepth(12, 9)).toBeGreaterThan(2);
  expect(simulatedWeed(27, 0, 2.9)).toBe(0);
  expect(simulatedWeed(27, 0, 2.3) / simulatedWeed(27, 0, 1.8)).toBeCloseTo(0.5);
});

/** First sample of the ping that is louder than this. */
const firstOver = (ping: Float32Array, level: number) => ping.findIndex((value) => value > level);

// Each level is 1 below the echo's first sample: 1400 + 2600 × 0.5 = 2700 for the bottom, 1500 for
// the snag, 900 + 1300 = 2200 for the fish. Snag top and fish both lie at 1 m, hence at sample
// round(88.36 + 8.4) = 97.
test.each([
  ["the bottom", {}, 2, 2699],
  ["a snag, from its top down", { snags: [{ x: 0, y: 0, h: 1, r: 1 }] }, 1, 1499],
  ["a fish", { fish: [{ x: 0, y: 0, f: 0.5, vx: 0, vy: 0, s: 3 }] }, 1, 2199],
])("the ping shows %s at its depth", (_, world, depth, level) => {
  Object.assign(Sim, world);
  const ping = echo();
  expect(ping).toHaveLength(560);
  expect(firstOver(ping, level)).toBe(Math.round(depth / SAMPLE + 8.4));
});

test("a narrow beam sees no fish beside the boat", () => {
  Sim.fish = [{ x: 0.8, y: 0, f: 0.5, vx: 0, vy: 0, s: 3 }];
  // At 2 m a 47° beam reaches 2 × tan 23.5° ≈ 0.87 m sideways, past the fish at 0.8 m; 7° gives
  // the minimum of 0.3 m. The bottom starts at sample 185, so anything this loud before 170 is the
  // fish.
  const sees = (beam: number) => {
    Auto.beam = beam;
    return firstOver(echo(), 800) < 170;
  };
  expect([sees(47), sees(7)]).toEqual([true, false]);
  Auto.beam = 47;
});

/** Recorded pings of one level each, so many metres east of the start. */
function recording(pings: [east: number, level: number][]): LoadedScan {
  const t = Float64Array.from(pings, (_, i) => i * 1000);
  // Positions come 300 ms after their pings, yet ping i still pairs with position i: the one
  // before is 700 ms away.
  const pts = pings.map(([east], i) => ({ t: i * 1000 + 300, la: 48, lo: 17 + east / AM.kx }) as ScanPoint);
  const dec = Float32Array.from({ length: 256 }, (_, byte) => byte * 16);
  const a = pings.map(([, level]) => new Uint8Array(100).fill(level));
  return {
    name: "",
    on: true,
    prep: { pts, dropGps: 0, dropSpike: 0, temp: Number.NaN, start: 0 },
    sonar: storePings({ t, a, dec, bin: 0.02, max: 0 }),
  };
}

test("below a real recording lies the bottom map, and not what the simulated boat measures", async () => {
  Sim.ref = await buildRef(recording([[1, 100]]));
  app.grid = testGrid(1, 1, () => 7);
  Live.S2 = testGrid(1, 1, () => 3);
  expect(simulatedDepth(0, 0)).toBe(7);
});

test("between two recorded pings the nearer one counts more; far from all there is none", async () => {
  Sim.ref = await buildRef(
    recording([
      [1, 100],
      [-2, 200],
      [50, 10],
    ]),
  );
  indexRef();
  expect(nearCol2(0, 0)?.w).toBeCloseTo(1 / 3, 3);
  const ping = echoRef()!;
  expect(ping.subarray(0, 9)).toEqual(new Float32Array(9));
  // The farther ping (3200) has weight 1/3 and the nearer one (1600) 2/3; random 0 leaves a factor
  // of 0.9, so about 1920.
  expect(ping[100]).toBeCloseTo(((2 * 1600 + 3200) / 3) * 0.9, -1);
  expect([nearCol2(50, 0)?.second, nearCol2(25, 0)]).toEqual([null, null]);
});
