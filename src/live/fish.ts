/** What is known of a fish that the live sonar has found: how large it is, and whether the angler wants to see it. */

import type { FishMark, FishSize } from "../boat/live";
import type { FishRun } from "./fish-finder";
import { echoSettings } from "./settings";

const sizes: readonly FishSize[] = ["S", "M", "L"];
const MEDIUM = 0.62;
const LARGE = 0.85;

/** Lower limits for the estimate of a fish's size, in m/s, seconds and pings. */
const SLOWEST = 0.2;
const SHORTEST_INTERVAL = 0.04;
const FEWEST_PINGS = 2;

/** Fish of this size are shown and heard. */
export const fishOk = (size: FishSize) => sizes.indexOf(size) >= sizes.indexOf(echoSettings.fsz);

/** The fish in the middle column of its run. `speed` in km/h, `beam` in degrees. */
export function fishMark({ cols, r, n, pk }: FishRun, speed: number, beam: number): FishMark {
  const middle = cols[cols.length >> 1];
  const dep = (r / middle.fv.length) * middle.maxD;
  const metresPerSecond = Math.max(SLOWEST, speed / 3.6 || 0);
  const seconds = (cols[cols.length - 1].t - cols[0].t) / 1000;
  const interval = Math.max(SHORTEST_INTERVAL, seconds / Math.max(1, n - 1));
  // Width of the beam at the depth of the fish, in metres.
  const width = 2 * dep * Math.tan((beam * Math.PI) / 360);
  const expected = Math.max(FEWEST_PINGS, width / metresPerSecond / interval);
  const score = 0.6 * (pk / 255) + 0.4 * Math.min(1.5, n / expected);
  return { r, sz: score >= LARGE ? "L" : score >= MEDIUM ? "M" : "S", dep };
}
