/**
 * The boat's track without the errors of its receiver: places to which the boat can't have driven are left out. Where it was
 * carried to another bay, a new stretch of the track begins.
 */

import { METRES_PER_LAT, metresPerLon } from "../base/geo";
import type { DepthRow } from "./records";

export interface BoatTrack {
  fixes: readonly DepthRow[];
  /** Nobody sailed to these from the fix before. */
  begins: ReadonlySet<DepthRow>;
}

/** From one fix to the next a good receiver errs by less, in metres. */
const NOISE = 6;
/** No bait boat is faster, in metres a second. */
const SAILING = 5;
/** After so many ms it may have been carried, as fast as by car. */
const CARRIED_AFTER = 60_000;
const DRIVING = 40;
/** A receiver that has leapt aside is back within so many ms. */
const BACK_WITHIN = 30_000;
/** A shorter stretch among others is an error: so many fixes, and so many ms. */
const FEWEST_FIXES = 5;
const SHORTEST = 10_000;

/** The fixes come in the order of their times. */
export function boatTrack(told: readonly DepthRow[]): BoatTrack {
  const stretches = stretchesOf(told);
  const longest = stretches.reduce((a, b) => (b.length > a.length ? b : a), []);
  // Nothing tells the good ones from the others.
  if (longest.length < FEWEST_FIXES) return { fixes: told, begins: new Set() };
  const real = stretches.filter((stretch) => stretch === longest || isReal(stretch));
  return { fixes: real.flat(), begins: new Set(real.slice(1).map(([first]) => first)) };
}

/** Where the boat drives on from an earlier stretch, what was told since then is an error. */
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
