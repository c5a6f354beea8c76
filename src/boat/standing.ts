/**
 * What keeps the boat where it is, and what lets it go again. A stop makes it pause and hold its position, so whatever undoes
 * one ends both. It tells whether it pauses, but never whether it holds: that only the app knows that has told it to.
 */

import { steadyNow } from "../base/clock";
import { Auto } from "./auto";
import { believedSpeed, hasStayed } from "./belief";
import { BoatCmd, cmdFrame } from "./frames";

/** A boat that is faster than this, in m/s, doesn't stand. */
export const DRIVING = 0.6;
/** A paused boat counts as stopped, and a slow one; both as long as that is news. */
const FRESH_STATUS = 2000;
const FRESH_SPEED = 3000;

export const pauseFrame = cmdFrame(BoatCmd.PAUSE, true);
export const holdFrame = cmdFrame(BoatCmd.HOLD, true);
/** What undoes them. */
export const letGoFrames = [cmdFrame(BoatCmd.HOLD, false), cmdFrame(BoatCmd.PAUSE, false)];

/** It pauses since before this link, or since the remote control has moved it, and may hold its position as well. */
let mayHold = false;
let wasMoved = false;

/** A status has come: what happened to the boat before this link, it doesn't tell. */
export function notePause(paused: boolean, isFirst: boolean): void {
  mayHold = paused && (mayHold || isFirst || wasMoved);
}

/** The remote control has moved a boat that held its position: once let go, it may hold it again. */
export function endHold(): void {
  Auto.hold = false;
  wasMoved = true;
}

export const isKept = () => Auto.hold || Auto.st?.paused === true;

/** Whether ending the pause alone may leave it where it is. */
export const mayHoldPosition = () => Auto.hold || mayHold;

/** By what it has told lately; when it has told nothing, nobody knows. */
export function isStanding(since = Number.NEGATIVE_INFINITY): boolean {
  const { st, _lastHb: told } = Auto;
  const age = told > since ? steadyNow() - told : Number.POSITIVE_INFINITY;
  return (st?.paused === true && age < FRESH_STATUS) || (believedSpeed() < DRIVING && age < FRESH_SPEED);
}

/** The boat says that it pauses, and was asked after that moment. */
export const hasPaused = (since: number) =>
  Auto.st?.paused === true && Auto._lastHb - (Auto.rtt ?? 0) >= since;

/** A boat that has stayed within these metres for so long, in ms, stands. */
const STOOD = 3;
const STANDS = 5000;
export const hasStood = () => hasStayed(STOOD, STANDS);
