/**
 * What keeps the boat where it is, and what lets it go again. A stop makes it pause and hold its position, so whatever undoes
 * one ends both. It tells whether it pauses, but never whether it holds: that only the app knows that has told it to.
 */

import { steadyNow } from "../base/clock";
import { Auto } from "./auto";
import { BoatCmd, cmdFrame } from "./frames";

/** A boat that is faster than this, in m/s, doesn't stand. */
export const DRIVING = 0.6;
/** A paused boat counts as stopped, and a slow one; both as long as they are news. */
const FRESH_STATUS = 2000;
const FRESH_SPEED = 3000;

export const pauseFrame = cmdFrame(BoatCmd.PAUSE, true);
export const holdFrame = cmdFrame(BoatCmd.HOLD, true);
/** What undoes them. */
export const letGoFrames = [cmdFrame(BoatCmd.HOLD, false), cmdFrame(BoatCmd.PAUSE, false)];

/** It pauses since before this link, and may hold its position as well. */
let mayHold = false;

/** A status has come: what happened to the boat before this link, it doesn't tell. */
export function notePause(paused: boolean, isFirst: boolean): void {
  mayHold = paused && (mayHold || isFirst);
}

export const isKept = () => Auto.hold || Auto.st?.paused === true;

/** Whether ending the pause alone may leave it where it is. */
export const mayHoldPosition = () => Auto.hold || mayHold;

/** By what it has told lately; when it has told nothing, nobody knows. */
export function isStanding(since = Number.NEGATIVE_INFINITY): boolean {
  const now = steadyNow();
  const isNews = (t: number, fresh: number) => now - t < fresh && t > since;
  if (Auto.st?.paused && isNews(Auto._lastHb, FRESH_STATUS)) return true;
  return Auto.vel < DRIVING && isNews(Auto.velT, FRESH_SPEED);
}

/** The boat says that it pauses, and was asked after that moment. */
export const hasPaused = (since: number) =>
  Auto.st?.paused === true && Auto._lastHb - (Auto.rtt ?? 0) >= since;

/** The boat has stood since it was told to hold its position. */
let stood = false;

/** The remote control may move a boat that was told to hold its position. Asked at each of its positions. */
export function leavesHold(): boolean {
  const { hold, st, vel } = Auto;
  const drives = vel > DRIVING && st?.paused === false;
  stood = hold && (stood || !drives);
  return drives && stood;
}
