/**
 * Looks for fish in the columns of the live sonar as they come. A fish is a thin strong echo with quiet water above and below
 * it, which is followed from column to column for as long as it is in the beam. Bubbles hang on the surface and weed on the
 * bottom; layers of the water are thick, or stay.
 */

import type { EchoColumn } from "../boat/live";
import { ECHO_BINS } from "./column";

/** One target in successive columns: its bin in each, its bin in the middle one, their number, and its greatest value. */
export interface FishRun {
  cols: EchoColumn[];
  rs: number[];
  r: number;
  n: number;
  pk: number;
}

/** The weakest value that a fish has. */
const FISH_LEVEL = 105;
/** Bubbles and weed hang together through values from here on. */
const CLUTTER = 55;

/** Lengths in metres. The surface's own echo reaches at least this deep. */
const SURFACE = 0.4;
/** So much quiet water lies between a target and other echoes, and between a target and weed, which has holes. */
const CLEAR = 0.15;
const CLEAR_OF_WEED = 0.25;
/** A fish's echo is no thicker, measured where it has fallen to half its peak. */
const THICKEST = 0.4;
/** The bottom's echo lies within this distance of the depth that the boat reports, plus a tenth of that depth. */
const BOTTOM_ERROR = 0.25;
/** Single pings may not show bubbles and weed: once seen in two pings, their reach shrinks only this fast, in m/s. */
const SHRINKING = 0.2;

/** An arch rises and falls by so many bins a column at most. */
const STEP = 5;
/** A target is looked for this far up and down in the next column, in metres: its arch may begin steeper. */
const REACH = 0.12;
/** A target may be missing for so long, in ms, and always for so many columns. */
const GAP = 250;
const MISSED = 2;
/**
 * A fish shows in so many columns and for so long, in ms. A track that is rough, or has other echoes around it, may be chance:
 * it must be longer.
 */
const FEWEST_COLUMNS = 4;
const SHORTEST = 140;
const MORE_WHERE_LOUD = 40;
const MORE_WHERE_ROUGH = 1.5;
/** A fish shows in at least this share of the columns from its first to its last one. */
const SHOWN = 0.75;
const ROUGHEST = 2.5;
/** How far above and below a track other echoes count. */
const AROUND = 0.35;
/** Weight of a new column in the running average of where the water is loud. */
const FRESH = 0.01;
/** A target that stays longer is a layer of the water, and still is one when it returns within `LAYER_GAP`; in ms. */
const LONGEST = 20_000;
const LAYER_GAP = 5000;
/** With more targets than this a column shows noise. */
const MOST_TARGETS = 12;

interface Track {
  cols: EchoColumn[];
  rs: number[];
  pk: number;
  /** When it was seen first and last, where, and how many columns ago. */
  from: number;
  to: number;
  r: number;
  missed: number;
  /** Columns from its first to its last one. */
  span: number;
  /** How loud its depth was before it came, from 0 to 1: a layer of the water is there all the time. */
  before: number;
}

export class FishFinder {
  private tracks: Track[] = [];
  private readonly targets = new Int32Array(MOST_TARGETS);
  private readonly surface = new Clutter();
  private readonly weed = new Clutter();
  private last = 0;
  /** How often each bin was loud lately while it lay in free water, from 0 to 1. */
  private readonly loud = new Float32Array(ECHO_BINS);

  constructor(private readonly found: (run: FishRun) => void) {}

  begin(): void {
    this.tracks = [];
    this.surface.begin();
    this.weed.begin();
  }

  add(column: EchoColumn): void {
    const count = this.findTargets(column);
    for (const track of this.tracks) track.missed++;
    for (let i = 0; i < count; i++) this.follow(column, this.targets[i]);
    for (let i = this.tracks.length - 1; i >= 0; i--) {
      const track = this.tracks[i];
      if (!isOver(track, column.t)) continue;
      this.tracks.splice(i, 1);
      const run = isFish(track) ? archOf(track) : null;
      if (run) this.found(run);
    }
  }

  /** Puts the bins of the column's targets into `targets`; gives their number. */
  private findTargets({ fv, maxD, t, d = Number.NaN, bd = Number.NaN }: EchoColumn): number {
    const depth = d > 0 ? d : bd;
    if (!(depth > 0)) return 0;
    const bin = maxD / fv.length;
    const clear = Math.max(2, Math.round(CLEAR / bin));
    const bottom = strongestNear(fv, depth / bin, (BOTTOM_ERROR + 0.1 * depth) / bin);
    const shrunk = SHRINKING * Math.min(1, Math.max(0, (t - this.last) / 1000));
    this.last = t;
    const surfaceEnd = clutterEnd(fv, Math.ceil(SURFACE / bin), 1, clear);
    const weedTop = clutterEnd(fv, bottom, -1, Math.max(2, Math.round(CLEAR_OF_WEED / bin)));
    const from = this.surface.reach(surfaceEnd * bin, shrunk) / bin + clear;
    const to = (depth - this.weed.reach(depth - weedTop * bin, shrunk)) / bin - clear;
    this.remember(fv, from, to);
    let count = 0;
    for (let k = Math.ceil(from); k < to; k++) {
      if (fv[k] < FISH_LEVEL || fv[k] < fv[k + 1]) continue;
      if (!standsOut(fv, k, clear, THICKEST / bin)) continue;
      if (count === MOST_TARGETS) return 0;
      this.targets[count++] = k;
      k += clear;
    }
    return count;
  }

  /** Updates the average of where the free water is loud. */
  private remember(fv: Uint8Array, from: number, to: number): void {
    const { loud } = this;
    for (let k = 0; k < ECHO_BINS; k++) {
      const isLoud = fv[k] >= CLUTTER && k >= from && k < to;
      loud[k] += FRESH * ((isLoud ? 1 : 0) - loud[k]);
    }
  }

  private loudnessAt(r: number, maxD: number): number {
    const clear = Math.ceil((CLEAR / maxD) * ECHO_BINS);
    let sum = 0;
    for (let k = Math.max(0, r - clear); k <= r + clear && k < ECHO_BINS; k++) sum += this.loud[k];
    return sum / (2 * clear + 1);
  }

  private follow(column: EchoColumn, r: number): void {
    const { t, fv, maxD } = column;
    let track: Track | null = null;
    let nearest = Math.max(STEP, (REACH / maxD) * fv.length);
    for (const other of this.tracks) {
      const away = Math.abs(other.r - r);
      if (other.missed === 0 || away > nearest) continue;
      nearest = away;
      track = other;
    }
    if (!track) {
      track = {
        cols: [],
        rs: [],
        pk: 0,
        from: t,
        to: t,
        r,
        missed: 1,
        span: 0,
        before: this.loudnessAt(r, maxD),
      };
      this.tracks.push(track);
    }
    track.r = r;
    track.to = t;
    track.span += track.missed;
    track.missed = 0;
    if (isLayer(track)) {
      track.cols.length = 0;
      return;
    }
    track.cols.push(column);
    track.rs.push(r);
    track.pk = Math.max(track.pk, fv[r]);
  }
}

/** How far bubbles reach down, or weed up. A reach counts for later pings only when two in a row have shown it. */
class Clutter {
  private seen = 0;
  private last = 0;

  begin(): void {
    this.seen = 0;
    this.last = 0;
  }

  reach(now: number, shrunk: number): number {
    this.seen = Math.max(Math.min(now, this.last), this.seen - shrunk);
    this.last = now;
    return Math.max(now, this.seen);
  }
}

const isLayer = ({ from, to }: Track) => to - from > LONGEST;

const isOver = (track: Track, now: number) =>
  track.missed > MISSED && Math.abs(now - track.to) > (isLayer(track) ? LAYER_GAP : GAP);

function isFish(track: Track): boolean {
  const { length } = track.rs;
  if (length < Math.max(FEWEST_COLUMNS, SHOWN * track.span) || track.to - track.from < SHORTEST) return false;
  const rough = roughness(track.rs);
  const loud = loudnessAround(track) + track.before;
  const wanted = FEWEST_COLUMNS + MORE_WHERE_ROUGH * rough + MORE_WHERE_LOUD * loud;
  return rough <= ROUGHEST && length >= wanted;
}

/** How far a track is from an even arch: the mean error, in bins, of the change from one step to the next. */
function roughness(rs: readonly number[]): number {
  const n = rs.length;
  const even = (rs[n - 1] - rs[n - 2] - rs[1] + rs[0]) / (n - 2);
  let sum = 0;
  for (let i = 2; i < n; i++) sum += Math.abs(rs[i] - 2 * rs[i - 1] + rs[i - 2] - even);
  return sum / (n - 2);
}

/** Share of the loud bins among those above and below a track. */
function loudnessAround({ cols, rs }: Track): number {
  let loud = 0;
  let all = 0;
  cols.forEach(({ fv, maxD }, i) => {
    const near = Math.ceil((THICKEST / 4 / maxD) * ECHO_BINS);
    const far = Math.ceil((AROUND / maxD) * ECHO_BINS);
    for (let away = near + 1; away <= far; away++) {
      if (fv[rs[i] - away] >= CLUTTER) loud++;
      if (fv[rs[i] + away] >= CLUTTER) loud++;
      all += 2;
    }
  });
  return loud / Math.max(1, all);
}

/** The longest part of a track that has the shape of a fish; null without any. Its ends may be noise, or too steep. */
function archOf({ cols, rs, pk }: Track): FishRun | null {
  let [from, to] = [0, 0];
  for (let start = 0, i = 1; i <= rs.length; i++) {
    if (i < rs.length && Math.abs(rs[i] - rs[i - 1]) <= STEP) continue;
    if (i - start > to - from) [from, to] = [start, i];
    start = i;
  }
  while (to - from >= FEWEST_COLUMNS && !fishShape({ rs: rs.slice(from, to) })) {
    const middle = rs[(from + to) >> 1];
    if (Math.abs(rs[from] - middle) > Math.abs(rs[to - 1] - middle)) from++;
    else to--;
  }
  const n = to - from;
  if (n < FEWEST_COLUMNS) return null;
  return { cols: cols.slice(from, to), rs: rs.slice(from, to), pk, n, r: rs[from + (n >> 1)] };
}

/** The strongest bin within `reach` of `centre`; of nearly equal ones the deepest, for a fish may be as loud as the bottom. */
function strongestNear(fv: Uint8Array, centre: number, reach: number): number {
  const to = Math.min(fv.length - 1, Math.round(centre + reach));
  let strongest = to;
  for (let k = to; k >= Math.max(0, centre - reach); k--) if (fv[k] > 1.1 * fv[strongest]) strongest = k;
  return strongest;
}

/** The last loud bin, going up or down from a bin, before `clear` quiet ones. */
function clutterEnd(fv: Uint8Array, from: number, direction: 1 | -1, clear: number): number {
  let end = from;
  for (let k = from; Math.abs(k - end) <= clear && k >= 0 && k < fv.length; k += direction) {
    if (fv[k] >= CLUTTER) end = k;
  }
  return end;
}

/** A peak that falls to half within a fish's thickness, and stays below that for a while. */
function standsOut(fv: Uint8Array, peak: number, clear: number, thickest: number): boolean {
  const half = fv[peak] / 2;
  let top = peak;
  let end = peak;
  while (top > 0 && fv[top] >= half) top--;
  while (end < fv.length && fv[end] >= half) end++;
  if (end - top - 1 > thickest) return false;
  for (let k = Math.max(0, top - clear); k < top; k++) if (fv[k] >= half) return false;
  for (let k = Math.min(fv.length, end + clear) - 1; k > end; k--) if (fv[k] >= half) return false;
  return true;
}

/** Whether the rows of a run make the arch of a passing fish, or a level track: smooth, no dip, its ends equally deep. */
export function fishShape({ rs }: Pick<FishRun, "rs">): boolean {
  const k = rs.length;
  if (k < 3) return false;
  for (let i = 1; i < k; i++) if (Math.abs(rs[i] - rs[i - 1]) > STEP) return false;
  let top = Number.POSITIVE_INFINITY;
  for (let i = Math.floor(0.25 * k); i < Math.ceil(0.75 * k); i++) top = Math.min(top, rs[i]);
  const [first, last] = [rs[0], rs[k - 1]];
  return (first + last) / 2 >= top - 1.5 && Math.abs(last - first) <= Math.max(4, 0.6 * k);
}
