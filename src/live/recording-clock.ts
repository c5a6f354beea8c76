/**
 * The times of a recording only run forward. When the tablet's clock is set on the way, as when it finds a network, all that
 * is recorded from then on is moved by the same span, depths and pings alike.
 */

import { steadyNow } from "../base/clock";

/** The clock was set back when it has lost more than this against the steady one, in ms: both are rounded. */
const SET_BACK = 20;
/** It was set ahead when it has gained so much. The steady clock may stand while the tablet sleeps. */
const SET_AHEAD = 3_600_000;
/** Between two recordings of which nobody knows how far they lie apart. */
const PAUSE = 60_000;

/** What the recording's times are ahead of the tablet's clock, in ms; and what they were until that was set. */
let ahead = 0;
let formerly = 0;

const offsetNow = () => Date.now() - steadyNow();
/** What the tablet's clock was ahead of the steady one. */
let offset = offsetNow();

/** Whoever goes on with the recording goes on with this, too. */
export const aheadOfClock = () => ahead;

export function beginRecordingClock(): void {
  ahead = formerly = 0;
  offset = offsetNow();
}

/** The recorded time of a sample or a ping with this one. */
export function recordedAt(time: number): number {
  const set = offsetNow() - offset;
  offset += set;
  if (set < -SET_BACK || set > SET_AHEAD) {
    formerly = ahead;
    ahead -= set;
  }
  // What was on its way then has its time from the clock as it was.
  const now = Date.now() + ahead;
  const age = (span: number) => Math.abs(now - time - span);
  return Math.round(time + (age(formerly) < age(ahead) ? formerly : ahead));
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
  formerly += span;
  return span;
}
