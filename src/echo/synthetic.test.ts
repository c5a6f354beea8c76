/*
 * Checks the computed sonar of a small track: which points get a ping, how long the pings are, and
 * how strong the water, the bottom and the second echo come out.
 */
import { expect, test } from "vitest";
import { decoded } from "../scan/sonar-file";
import { synthEcho } from "./synthetic";

/** A point every 200 ms; some have no depth. */
const track = (depths: number[]) => ({
  t: Float64Array.from(depths, (_, i) => i * 200),
  d: Float64Array.from(depths),
});

test("each sounding gets a ping with the bottom at its depth, and a faint second echo", () => {
  const log = synthEcho(track([3, 0, 5, Number.NaN, 3, 3]))!;
  expect([...log.t]).toEqual([0, 400, 800, 1000]);
  // The deepest point sets the length of all four pings: 1.6 × 5 + 1 = 9 m, also where the bottom
  // lies at 3 m.
  expect(log.a.map(({ length }) => length)).toEqual([865, 865, 865, 865]);
  const at = (depth: number) => decoded[log.a[0][Math.round(depth / log.bin)]];
  expect(at(3)).toBe(4096);
  for (const depth of [0.5, 2.5, 2.96]) expect(at(depth)).toBeLessThan(70);
  expect(at(6)).toBeGreaterThan(390);
  // Both have their bottom at 3 m, but the noise runs on from ping to ping.
  expect(log.a[2]).not.toEqual(log.a[3]);
  expect(synthEcho(track([3, 3, 3, 3]))).toBeNull();
  expect(synthEcho(track([0, 0, 0, 0, 0]))!.t).toHaveLength(0);
});
