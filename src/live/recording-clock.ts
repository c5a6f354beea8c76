/**
 * The times of a recording only run forward. When the tablet's clock is set during a recording, as when it finds a network,
 * all later depths and pings are moved by the same span.
 */

import { steadyNow } from "../base/clock";

/** The clock was set back when it has lost more than this against the steady one, in ms: both are rounded. */
const SET_BACK = 20;
/** The clock was set ahead when it has gained this much: less may be sleep, during which the steady clock may stand still. */
const SET_AHEAD = 3_600_000;
/** Put between two recordings when the real pause between them is unknown, in ms. */
const PAUSE = 60_000;

/** By how much the recording's times are ahead of the tablet's clock, in ms; and by how much before that was last set. */
let ahead = 0;
let aheadBefore = 0;

const offsetNow = () => Date.now() - steadyNow();
/** By how much the tablet's clock was ahead of the steady one. */
let offset = offsetNow();

/** Stored with a recording, because its continuation needs the same shift. */
export const aheadOfClock = () => ahead;

export function beginRecordingClock(): void {
  ahead = aheadBefore = 0;
  offset = offsetNow();
}

/** Converts the time of a sample or ping to the recording's time. */
export function recordedAt(time: number): number {
  followClock();
  const now = Date.now() + ahead;
  const t = time + ahead;
  // Right for a packet that was sent before the clock was set: it then lies nearer to now.
  const before = time + aheadBefore;
  return Math.round(Math.abs(now - before) < Math.abs(now - t) ? before : t);
}

function followClock(): void {
  const set = offsetNow() - offset;
  offset += set;
  if (set >= -SET_BACK && set <= SET_AHEAD) return;
  aheadBefore = ahead;
  ahead -= set;
}

/**
 * By how much a recording must move to follow one that ended at `end`. A tablet records one at a time: when the two overlap,
 * its clock was set back between them.
 */
export const spanBehind = (end: number, beginning: number) => (beginning > end ? 0 : end + PAUSE - beginning);

/**
 * The running recording continues one that ended at `end`: it takes over by how much that one was ahead of the clock, and
 * follows its end. Returns the span by which the samples that it already has must move.
 */
export function goOnBehind(end: number, beginning: number, aheadThen: number): number {
  const span = aheadThen + spanBehind(end, beginning + aheadThen);
  ahead += span;
  aheadBefore += span;
  return span;
}
