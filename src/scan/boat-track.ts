/**
 * The boat's track without the errors of its receiver: positions that the boat can't have reached are left out. Where the
 * boat was carried to another bay, a new stretch of the track begins.
 */

import { METRES_PER_LAT, metresPerLon } from "../base/geo";
import type { DepthRow } from "./records";

export interface BoatTrack {
  fixes: readonly DepthRow[];
  /** First fixes of new stretches: the boat didn't sail there from the fix before. */
  begins: ReadonlySet<DepthRow>;
}

/** The error of a good receiver from one fix to the next is smaller, in metres. */
const NOISE = 6;
/** No bait boat is faster, in metres a second. */
const SAILING = 5;
/** After this many ms the boat may have been carried, at most as fast as a car drives, in metres a second. */
const CARRIED_AFTER = 60_000;
const DRIVING = 40;
/** A receiver that jumps aside is back within this many ms. */
const BACK_WITHIN = 30_000;
/** A stretch with fewer fixes, or of fewer ms, is an error, unless it is the longest one. */
const FEWEST_FIXES = 5;
const SHORTEST = 10_000;

/** Expects the fixes in the order of their times. */
export function boatTrack(told: readonly DepthRow[]): BoatTrack {
  const stretches = stretchesOf(told);
  const longest = stretches.reduce((a, b) => (b.length > a.length ? b : a), []);
  // Without a longer stretch, good fixes can't be told from errors.
  if (longest.length < FEWEST_FIXES) return { fixes: told, begins: new Set() };
  const real = stretches.filter((stretch) => stretch === longest || isReal(stretch));
  return { fixes: real.flat(), begins: new Set(real.slice(1).map(([first]) => first)) };
}

/** Cuts the fixes where the position jumps. When a fix continues an earlier stretch, the stretches since then are errors. */
function stretchesOf(told: readonly DepthRow[]): DepthRow[][] {
  const stretches: DepthRow[][] = [];
  for (const fix of told) {
    let i = stretches.length - 1;
    while (i >= 0 && !canReach(endOf(stretches[i]), fix)) {
      i--;
      if (i >= 0 && fix.t - endOf(stretches[i]).t > BACK_WITHIN) i = -1;
    }
    if (i < 0) stretches.push([fix]);
    else {
      stretches.length = i + 1;
      stretches[i].push(fix);
    }
  }
  return stretches;
}

const endOf = (stretch: readonly DepthRow[]) => stretch[stretch.length - 1];

function canReach(from: DepthRow, to: DepthRow): boolean {
  const y = (to.la - from.la) * METRES_PER_LAT;
  const x = (to.lo - from.lo) * metresPerLon(from.la);
  // The tablet's clock may have been set back.
  const time = Math.abs(to.t - from.t);
  const reach = NOISE + ((time < CARRIED_AFTER ? SAILING : DRIVING) * time) / 1000;
  return x * x + y * y <= reach * reach;
}

const isReal = (stretch: readonly DepthRow[]) =>
  stretch.length >= FEWEST_FIXES && endOf(stretch).t - stretch[0].t >= SHORTEST;
