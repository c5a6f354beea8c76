/**
 * The boat's track without the positions that it can't have reached: errors of the satellites, which would stretch the map
 * over kilometres. Where it was carried to another bay, a new stretch of the track begins.
 */

import { METRES_PER_LAT, metresPerLon } from "../base/geo";
import type { DepthRow } from "./records";

export interface BoatTrack {
  fixes: readonly DepthRow[];
  /** Nobody sailed to these from the fix before. */
  begins: ReadonlySet<DepthRow>;
}

/** Good positions lie this far apart at most while the boat stands still, in metres. */
const NOISE = 30;
/** No bait boat is faster, in metres a second. */
const SAILING = 5;
/** After so many ms it may have been carried, as fast as by car. */
const CARRIED_AFTER = 60_000;
const DRIVING = 40;
/** A shorter stretch among others is an error: so many fixes, and so many ms. */
const FEWEST_FIXES = 5;
const SHORTEST = 10_000;
/** The track may go on after an error: where one of the last so many stretches ended. */
const LOOKING_BACK = 4;

interface Stretch {
  fixes: DepthRow[];
  /** The one that went on after this one. */
  within: Stretch | null;
}

/** The fixes come in the order of their times. */
export function boatTrack(fixes: readonly DepthRow[]): BoatTrack {
  const begins = beginsOf(fixes);
  if (!begins.size) return { fixes, begins };
  const stretches = stretchesOf(fixes);
  const longest = stretches.reduce((a, b) => (b.fixes.length > a.fixes.length ? b : a));
  // Nothing tells the good ones from the others.
  if (longest.fixes.length < FEWEST_FIXES) return { fixes, begins: new Set() };
  const kept = stretches.filter((stretch) => stretch === longest || isReal(stretch));
  const left = kept.flatMap((stretch) => stretch.fixes).sort((a, b) => a.t - b.t);
  return { fixes: left, begins: beginsOf(left) };
}

function beginsOf(fixes: readonly DepthRow[]): Set<DepthRow> {
  const begins = new Set<DepthRow>();
  for (let i = 1; i < fixes.length; i++) if (!canReach(fixes[i - 1], fixes[i])) begins.add(fixes[i]);
  return begins;
}

function canReach(from: DepthRow, to: DepthRow): boolean {
  const y = (to.la - from.la) * METRES_PER_LAT;
  const x = (to.lo - from.lo) * metresPerLon(from.la);
  // The tablet's clock may have been set back.
  const time = Math.abs(to.t - from.t);
  const reach = NOISE + ((time < CARRIED_AFTER ? SAILING : DRIVING) * time) / 1000;
  return x * x + y * y <= reach * reach;
}

/** Each fix goes on with the latest stretch from which it can be reached. */
function stretchesOf(fixes: readonly DepthRow[]): Stretch[] {
  const all: Stretch[] = [];
  let open: Stretch[] = [];
  for (const fix of fixes) {
    const at = open.findLastIndex((stretch) => canReach(stretch.fixes[stretch.fixes.length - 1], fix));
    if (at < 0) {
      const stretch: Stretch = { fixes: [fix], within: null };
      all.push(stretch);
      open = [...open.slice(1 - LOOKING_BACK), stretch];
      continue;
    }
    for (const stretch of open.splice(at + 1)) stretch.within = open[at];
    open[at].fixes.push(fix);
  }
  return all;
}

/** The boat can't have been elsewhere in the middle of a longer stretch. */
function isReal({ fixes, within }: Stretch): boolean {
  if (fixes.length < FEWEST_FIXES || fixes[fixes.length - 1].t - fixes[0].t < SHORTEST) return false;
  return !within || within.fixes.length < fixes.length;
}
