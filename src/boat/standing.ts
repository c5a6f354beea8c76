/**
 * What keeps the boat where it is, and what lets it go again. A stop makes the boat pause and also hold its position, so both
 * must be undone. Its status says whether it pauses, but not whether it holds: the app only knows what it has ordered itself.
 */

import { steadyNow } from "../base/clock";
import { Auto } from "./auto";
import { believedSpeed, hasStayed } from "./belief";
import { BoatCmd, cmdFrame } from "./frames";

/** A boat that is faster than this, in m/s, doesn't stand. */
export const DRIVING = 0.6;
/** The boat stands when it says that it pauses, or is slow. Older reports than these, in ms, don't count. */
const FRESH_STATUS = 2000;
const FRESH_SPEED = 3000;

export const pauseFrame = cmdFrame(BoatCmd.PAUSE, true);
export const holdFrame = cmdFrame(BoatCmd.HOLD, true);
export const letGoFrames = [cmdFrame(BoatCmd.HOLD, false), cmdFrame(BoatCmd.PAUSE, false)];

/** The boat may hold its position without the app knowing: it paused before this link, or the remote control has moved it. */
let mayHold = false;
let wasMoved = false;

/** Runs with every status. `isFirst`: the first one of a link, before which the boat may have got any order. */
export function notePause(paused: boolean, isFirst: boolean): void {
  mayHold = paused && (mayHold || isFirst || wasMoved);
}

/** The remote control has moved a boat that held its position. Once the angler lets it go, it may hold again. */
export function endHold(): void {
  Auto.hold = false;
  wasMoved = true;
}

export const isKept = () => Auto.hold || Auto.st?.paused === true;

/** Whether the boat may stay where it is when only its pause is ended. */
export const mayHoldPosition = () => Auto.hold || mayHold;

/** Whether the boat stands, by its reports after `since`; false without a fresh one. */
export function isStanding(since = Number.NEGATIVE_INFINITY): boolean {
  const { st, _lastHb: told } = Auto;
  const age = told > since ? steadyNow() - told : Number.POSITIVE_INFINITY;
  return (st?.paused === true && age < FRESH_STATUS) || (believedSpeed() < DRIVING && age < FRESH_SPEED);
}

/** The boat says that it pauses, in answer to a request sent after `since`. */
export const hasPaused = (since: number) =>
  Auto.st?.paused === true && Auto._lastHb - (Auto.rtt ?? 0) >= since;

/** A boat that has stayed within so many metres for so many ms stands: it isn't only turning or dropping something. */
const STOOD = { metres: 4, ms: 10_000 };
export const hasStood = (ms = STOOD.ms) => hasStayed(STOOD.metres, ms);
/** Any other boat drives, in m/s. */
export const SLOWEST = (STOOD.metres / STOOD.ms) * 1000;
