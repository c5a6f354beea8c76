/**
 * Looks for fish in the columns of the live sonar as they come: a target is followed from column to column for as long as it is
 * in the beam. It is a fish when its track is an even arch in quiet water; layers of the water stay.
 */

import type { EchoColumn } from "../boat/live";
import { ECHO_BINS } from "./column";
import { CLUTTER, TargetFinder, THICKEST } from "./fish-targets";

/** One target in successive columns: its bin in each, its bin in the middle one, their number, and its greatest value. */
export interface FishRun {
  cols: EchoColumn[];
  rs: number[];
  r: number;
  n: number;
  pk: number;
}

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
/** A target that stays longer is a layer of the water, and still is one when it returns within `LAYER_GAP`; in ms. */
const LONGEST = 20_000;
const LAYER_GAP = 5000;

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
  private readonly targets = new TargetFinder();

  constructor(private readonly found: (run: FishRun) => void) {}

  begin(): void {
    this.tracks = [];
    this.targets.begin();
  }

  add(column: EchoColumn): void {
    const { targets } = this;
    targets.find(column);
    for (const track of this.tracks) track.missed++;
    for (let i = 0; i < targets.count; i++) this.follow(column, targets.bins[i]);
    for (let i = this.tracks.length - 1; i >= 0; i--) {
      const track = this.tracks[i];
      if (!isOver(track, column.t)) continue;
      this.tracks.splice(i, 1);
      const run = isFish(track) ? archOf(track) : null;
      if (run) this.found(run);
    }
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
        before: this.targets.loudnessAt(r, maxD),
      };
      this.tracks.push(track);
    }
    track.r = r;
    track.to = t;
    track.span += track.missed;
    track.missed = 0;
    if (isLayer(track)) {
      track.cols.length = 0;
      track.rs.length = 0;
      return;
    }
    track.cols.push(column);
    track.rs.push(r);
    track.pk = Math.max(track.pk, fv[r]);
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
