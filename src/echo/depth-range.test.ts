/*
 * Checks which top and foot depth the picture gets, on a recording whose pings all reach 6 m. A
 * helper supplies a full set of inputs, so that each case names only what it changes, and a fresh
 * trip unless one is passed in. That matters because the automatic depth is remembered per trip.
 */
import { expect, test } from "vitest";
import { storePings } from "../scan/pings";
import type { RecordedTrip } from "../scan/records";
import { decoded, FINE } from "../scan/sonar-file";
import { depthsShown, type Shown } from "./depth-range";

/** Pings of six metres, one a second for a minute. */
const log = storePings({
  t: Float64Array.from({ length: 60 }, (_, i) => i * 1000),
  a: Array.from({ length: 60 }, () => new Uint8Array(600)),
  dec: decoded,
  ...FINE,
  bin: 0.01,
});
const newTrip = (): RecordedTrip => ({
  sc: null,
  i0: 0,
  i1: 1,
  t0: 0,
  t1: 1,
  d0: 0,
  maxd: 1,
  x0: 0,
  y0: 0,
  len: 1,
});

const shown = (changes: Partial<Shown>) =>
  depthsShown({
    trip: newTrip(),
    log,
    range: "auto",
    secondEcho: false,
    deep: 3,
    ta: 0,
    tb: 60_000,
    zoomSpan: 0,
    zoomTop: 0,
    ...changes,
  }).map((depth) => Math.round(depth * 100) / 100);

// Automatic: 3 × 1.1 + 0.15 = 3.45. At 5.7 m this would be 6.42, so the pings' 6 m cap it. Second
// echo: 2 × 2.2 + 0.25 = 4.65.
test.each<[string, Partial<Shown>, [number, number]]>([
  ["to a little below the bottom", {}, [0, 3.45]],
  ["no farther than the pings reach", { deep: 5.7 }, [0, 6]],
  ["at least a metre", { deep: 0.3 }, [0, 1]],
  ["all that was recorded", { range: "full" }, [0, 6]],
  ["down to the second echo", { deep: 2, secondEcho: true }, [0, 4.65]],
  ["zoomed by hand, within the recording", { zoomSpan: 5, zoomTop: 2 }, [1, 6]],
  ["locked to the bottom there is no zoom", { range: "lock", zoomSpan: 5 }, [0, 3.45]],
  ["a stretch without pings", { ta: 100_000, tb: 160_000 }, [0, 3.45]],
  ["the same with the second echo", { ta: 100_000, tb: 160_000, secondEcho: true, deep: 2 }, [0, 4.65]],
  ["a trip without sonar, however deep", { log: null, deep: 20 }, [0, 22.15]],
])("depths: %s", (_, changes, expected) => {
  expect(shown(changes)).toEqual(expected);
});

test("the depths follow a deeper bottom at once, a shallower one only when it is worth it", () => {
  const trip = newTrip();
  const foot = (deep: number) => shown({ trip, log: null, deep })[1];
  // 9 m asks for 10.05, above 0.88 × 11.15 = 9.81, so 11.15 stays; 8.7 m asks for 9.72 and shrinks
  // it.
  expect([10, 9, 8.7, 10, 12].map(foot)).toEqual([11.15, 11.15, 9.72, 11.15, 13.35]);
  // A new trip has no remembered depth; the trip above would have kept 13.35.
  expect(shown({ log: null, deep: 11 })[1]).toBe(12.25);
});
