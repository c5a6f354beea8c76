/**
 * What keeps the boat where it is, and what lets it go again. A stop makes it pause and hold its position, so whatever undoes
 * one ends both. It tells whether it pauses, but never whether it holds: that only the app knows that has told it to.
 */

import { steadyNow } from "../base/clock";
import { metresBetween, type Place } from "../base/geo";
import { Auto } from "./auto";
import { believedMove, believedPlace, believedSpeed, hasStayed, isPlaceSteady, mistake } from "./belief";
import { BowWatch } from "./bow";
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

/**
 * A boat that holds its position drifts, drives back and overshoots. It has left that once it is farther away, in metres, and
 * has gone on from there in each of the last spans of so many ms, by so many metres.
 */
const KEEPS = 15;
const SPAN = 4000;
const LEAVES = 2.5;
/** After a jump of its receiver the boat drives back from where that has led it. */
const SURE = 9000;
/** Its bow tells sooner, once that has pointed elsewhere for so many seconds. */
const TURNED_AWAY = { metres: 8, seconds: 4 };

/** In wind, or when its receiver errs, it may never seem to stand: after so many ms it has obeyed. */
const OBEYS = 10_000;

/** Where the boat was when it was told to hold its position, when that was, and whether it has obeyed since. */
let kept: Place | null = null;
let told = 0;
let hasObeyed = false;
const bow = new BowWatch();

/**
 * The remote control may move a boat that was told to hold its position. Asked at each of its positions. One that somebody
 * keeps from stopping hasn't obeyed: as long as a stop still waits for it to stand, only that tells.
 */
export function leavesHold(isAwaited: boolean): boolean {
  if (!Auto.hold) kept = null;
  else if (!kept) {
    kept = Auto.boat;
    told = steadyNow();
  }
  const hadTime = !isAwaited && steadyNow() - told > OBEYS;
  hasObeyed = kept !== null && (hasObeyed || hadTime || hasStood());
  return leavesPlace(kept, bow) && hasObeyed && Auto.st?.paused === false;
}

/** Whether somebody takes the boat from where it keeps itself: the same watch is to see each of its positions there. */
export function leavesPlace(keeps: Place | null, watch: BowWatch): boolean {
  const place = believedPlace();
  const away = watch.secondsLeaving(keeps);
  if (!keeps || !place) return false;
  // It steers by the place that it tells, also when that is wrong.
  const error = mistake();
  const aim = { lat: keeps.lat - error.lat, lon: keeps.lon - error.lon };
  const metres = metresBetween(aim, place);
  if (away > TURNED_AWAY.seconds && metres > TURNED_AWAY.metres) return true;
  return (
    isPlaceSteady(SURE) && metres > KEEPS && [0, SPAN].every((before) => metresGained(aim, before) > LEAVES)
  );
}

/** It held its position: if it reports a waypoint now, it has driven on. */
export const hasHeld = () => Auto.hold && hasObeyed;

/** How much farther away the boat has come in a span that ended so many ms ago. */
function metresGained(from: Place, before: number): number {
  const move = believedMove(before);
  return move ? metresBetween(from, move.to) - metresBetween(from, move.from) : 0;
}
