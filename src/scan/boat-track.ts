/**
 * The boat's track without the errors of its receiver: between a leap away from the track and the leap back to it, the
 * positions are wrong and left out. A leap is farther than the boat can have gone in the time.
 */

import { METRES_PER_LAT, metresPerLon } from "../base/geo";
import type { DepthRow } from "./records";

export interface BoatTrack {
  fixes: readonly DepthRow[];
  /** First fixes of new stretches: the boat didn't sail there from the fix before. */
  begins: ReadonlySet<DepthRow>;
}

/** No bait boat is faster, in metres a second. */
const SAILING = 5;
/** After this many ms the boat may have been carried, at most as fast as a car drives, in metres a second. */
const CARRIED_AFTER = 60_000;
const DRIVING = 40;

/** A leap is this many metres farther than the boat can have gone. The leap back comes within this many ms. */
interface Leap {
  metres: number;
  backWithin: number;
}
/** Good receivers also leap a little now and then: two such leaps with a longer time between them are no error. */
const SMALL: Leap = { metres: 6, backWithin: 30_000 };
const LARGE: Leap = { metres: 30, backWithin: Number.POSITIVE_INFINITY };

/** A leap may lead back to one of this many stretches. */
const REMEMBERED = 5;
/** Without this many fixes in a row, good ones can't be told from errors. */
const FEWEST_FIXES = 5;
/** A receiver may also begin or end with an error: a stretch with a smaller share of the longest one's fixes. */
const SHORTEST = 0.1;

/** Fixes without a leap between them, or with a leap away and one back. */
interface Stretch {
  count: number;
  last: DepthRow;
  /** The first fix at the last position. Null while there is only one position: it may be an error that lasts. */
  held: DepthRow | null;
  /** The stretch that went on after this one. */
  within: Stretch | null;
}

/** Expects the fixes in the order of their times. */
export function boatTrack(told: readonly DepthRow[]): BoatTrack {
  const small = leapsIn(told, SMALL).length ? stretchesOf(told, SMALL) : [];
  const sailed = small.some(isError) ? told.filter((_, i) => !isError(small[i])) : told;
  if (!leapsIn(sailed, LARGE).length) return { fixes: sailed, begins: new Set() };
  const large = stretchesOf(sailed, LARGE);
  const longest = large.reduce((most, stretch) => Math.max(most, movesOn(stretch)), 0);
  if (longest < FEWEST_FIXES) return { fixes: told, begins: new Set() };
  const fixes = sailed.filter((_, i) => !isError(large[i]) && movesOn(large[i]) >= SHORTEST * longest);
  return { fixes, begins: new Set(leapsIn(fixes, LARGE)) };
}

/** The fixes to which the position leaps. */
const leapsIn = (fixes: readonly DepthRow[], leap: Leap) =>
  fixes.filter((fix, i) => i > 0 && !canReach(fixes[i - 1], fix, leap));

/** The boat can't have been elsewhere in the middle of a longer stretch. */
const isError = ({ count, within }: Stretch) => within !== null && within.count > count;

/** The fixes of a stretch that has more than one position. A receiver that starts may repeat the last one of another day. */
const movesOn = ({ count, held }: Stretch) => (held ? count : 0);

/** The stretch of each fix. A leap begins a new one, but a leap back continues the one that the receiver had left. */
function stretchesOf(told: readonly DepthRow[], leap: Leap): Stretch[] {
  /** Those that may go on, the latest one last. */
  let open: Stretch[] = [];
  return told.map((fix, i) => {
    const latest = open.at(-1);
    if (latest && leadsTo(latest, fix, leap)) return continued(latest, fix);
    const back = open.findLastIndex((stretch) => isBack(stretch.last, told[i - 1], fix, leap));
    if (back < 0) {
      const stretch = { count: 1, last: fix, held: null, within: null };
      open = [...open.slice(1 - REMEMBERED), stretch];
      return stretch;
    }
    const [left, ...since] = open.splice(back);
    for (const stretch of since) stretch.within = left;
    // The longer ones may be the track, and `left` the error.
    open.push(...since.filter(({ count }) => count > left.count), left);
    return continued(left, fix);
  });
}

function continued(stretch: Stretch, fix: DepthRow): Stretch {
  const { last } = stretch;
  if (last.la !== fix.la || last.lo !== fix.lo) stretch.held = fix;
  stretch.last = fix;
  stretch.count++;
  return stretch;
}

/** A receiver without satellites repeats its last position while the boat sails on. */
const leadsTo = ({ last, held }: Stretch, fix: DepthRow, leap: Leap) =>
  canReach(last, fix, leap) || (held !== null && fix.t - held.t < CARRIED_AFTER && canReach(held, fix, leap));

/** Whether the leap from `away` to `fix` leads back to the stretch that ended at `left`. */
function isBack(left: DepthRow, away: DepthRow, fix: DepthRow, leap: Leap): boolean {
  if (fix.t - left.t > leap.backWithin || !canReach(left, fix, leap)) return false;
  // Seen from `away`, the two others lie in the same direction, by less than a right angle.
  return squared(left, fix) < squared(left, away) + squared(away, fix);
}

function canReach(from: DepthRow, to: DepthRow, leap: Leap): boolean {
  // The tablet's clock may have been set back.
  const time = Math.abs(to.t - from.t);
  const reach = leap.metres + ((time < CARRIED_AFTER ? SAILING : DRIVING) * time) / 1000;
  return squared(from, to) <= reach * reach;
}

/** The distance in metres, squared. */
function squared(from: DepthRow, to: DepthRow): number {
  const y = (to.la - from.la) * METRES_PER_LAT;
  const x = (to.lo - from.lo) * metresPerLon(from.la);
  return x * x + y * y;
}
