/**
 * The boat's track without the errors of its receiver. For some seconds that may tell places beside the track: they are taken
 * back to it. Positions that the boat can't have reached would stretch the map over kilometres: they are left out. Where it was
 * carried to another bay, a new stretch of the track begins.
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
/** From one fix to the next a good receiver errs by less, in metres; one that leaps comes back within so many ms. */
const LEAP = 6;
const LEAPS_FOR = 20_000;
/** So near, as a share of the leap. */
const IS_BACK = 0.35;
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
export function boatTrack(told: readonly DepthRow[]): BoatTrack {
  const fixes = withoutLeaps(told);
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

function withoutLeaps(told: readonly DepthRow[]): readonly DepthRow[] {
  let fixes: DepthRow[] | null = null;
  for (let i = 1; i < told.length; i++) {
    if (!leaps(told[i - 1], told[i])) continue;
    const back = takenBack(told, i);
    if (!back) continue;
    fixes ??= [...told];
    for (const fix of back) fixes[i++] = fix;
  }
  return fixes ?? told;
}

/** From the leap to the one that leads back; null when none does. */
function takenBack(told: readonly DepthRow[], first: number): DepthRow[] | null {
  const fixes: DepthRow[] = [];
  const off = { la: 0, lo: 0 };
  let farthest = 0;
  for (let i = first; i < told.length && told[i].t - told[first].t <= LEAPS_FOR; i++) {
    const [from, to] = [told[i - 1], told[i]];
    if (leaps(from, to)) {
      off.la += to.la - from.la;
      off.lo += to.lo - from.lo;
      const metres = Math.hypot(off.la * METRES_PER_LAT, off.lo * metresPerLon(to.la));
      if (metres < IS_BACK * farthest) return fixes;
      farthest = Math.max(farthest, metres);
    }
    fixes.push({ ...to, la: to.la - off.la, lo: to.lo - off.lo });
  }
  return null;
}

const leaps = (from: DepthRow, to: DepthRow) => !canReach(from, to, LEAP) && canReach(from, to);

function beginsOf(fixes: readonly DepthRow[]): Set<DepthRow> {
  const begins = new Set<DepthRow>();
  for (let i = 1; i < fixes.length; i++) if (!canReach(fixes[i - 1], fixes[i])) begins.add(fixes[i]);
  return begins;
}

function canReach(from: DepthRow, to: DepthRow, errs = NOISE): boolean {
  const y = (to.la - from.la) * METRES_PER_LAT;
  const x = (to.lo - from.lo) * metresPerLon(from.la);
  // The tablet's clock may have been set back.
  const time = Math.abs(to.t - from.t);
  const reach = errs + ((time < CARRIED_AFTER ? SAILING : DRIVING) * time) / 1000;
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
