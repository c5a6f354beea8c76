/**
 * The times of a recording only run forward. When the tablet's clock is set on the way, as when it finds a network, all that
 * is recorded from then on is moved by the same span, depths and pings alike.
 */

import { steadyNow } from "../base/clock";

/** The clock was set back when something is older than the last by more than this: packets may come in disorder. */
const SET_BACK = 10_000;
/** It was set ahead when something is so much newer than it can be. The steady clock may stand while the tablet sleeps. */
const SET_AHEAD = 3_600_000;
/** Between two recordings of which nobody knows how far they lie apart. */
const PAUSE = 60_000;

export interface Moment {
  /** As it is recorded, epoch ms. */
  t: number;
  /** The same by `steadyNow`. */
  at: number;
}

export const NEVER: Moment = { t: Number.NEGATIVE_INFINITY, at: Number.NEGATIVE_INFINITY };

/** What the recording's times are ahead of the tablet's clock, in ms. */
let ahead = 0;

/** Whoever goes on with the recording goes on with this, too. */
export const aheadOfClock = () => ahead;

export function beginRecordingClock(): void {
  ahead = 0;
}

/** The moment of a sample or a ping with this time; `last` is that of the one before it. */
export function recordedAt(time: number, last: Moment): Moment {
  const at = steadyNow();
  const t = time + ahead;
  const expected = Math.round(last.t + at - last.at);
  if (t >= last.t - SET_BACK && !(t > expected + SET_AHEAD)) return { t, at };
  ahead += expected - t;
  return { t: expected, at };
}

/**
 * By how much a recording must move that stands behind another one: the clock may have been set back between the two, since
 * a tablet records one at a time.
 */
export const spanBehind = (end: number, beginning: number) => (beginning > end ? 0 : end + PAUSE - beginning);

/**
 * The running recording goes on behind one that ended then, and whose times were so much ahead of the clock. Gives the span by
 * which its own beginning must move.
 */
export function goOnBehind(end: number, beginning: number, before: number): number {
  const span = before + spanBehind(end, beginning + before);
  ahead += span;
  return span;
}
