/**
 * Who steers the boat. No status tells that; three rules do:
 *
 * 1. The boat is the app's while it is within 15 m of its way, or of the point where it is to stay. After 10 s farther out and
 *    not on its way back, or lifted out, it is the angler's.
 * 2. The app sends it home by itself only while it makes straight for its next waypoint, or stands.
 * 3. A place to which no boat can have driven isn't believed until it has stood for 20 s (`belief.ts`).
 */

import { steadyNow } from "../base/clock";
import { distanceToLine, type LatLon, metresBetween } from "../base/geo";
import { texts } from "../texts";
import { AM } from "./am";
import { Auto } from "./auto";
import { believedMove, believedPosition, hasStayed, isInDoubt } from "./belief";
import { Course, isAway, restOf, type Way } from "./course";
import { BoatCmd } from "./frames";
import { endHold, hasStood, isKept } from "./standing";
import { endFollowing, endStopping, isStopAwaited, say, stopGivenUp } from "./stop";

/** In metres: the boat turns round in a circle, the wind takes it aside, and its receiver errs. */
const NEAR = 15;
/** In ms: no turn lasts so long, no gust, and no report that comes late. */
const LONG_ENOUGH = 10_000;
/** A boat makes straight for a place when this share of its last metres leads there; a shorter way tells nothing. */
const STRAIGHT = 0.9;
const SHORTEST = 2;
/** On its way the boat never stays within so many metres for so many ms. */
const STANDS = { metres: 4, ms: 15_000 };
const NOTICE = 8000;

/** What the boat is doing since it set off, reported a waypoint or came to stand: where that was, and when. */
let followed = {
  doing: Course.doing,
  hold: false,
  from: null as LatLon | null,
  since: 0,
  /** It has been in the water since: started on the bank, it is still to be put in. */
  afloat: false,
};
/** Since when the boat hasn't been where it should be; null while it is. */
let out: number | null = null;

/** Runs after every status. */
export function followDriver(): void {
  const { st, hold } = Auto;
  const { doing } = Course;
  const boat = believedPosition();
  if (!st || !boat) return;
  const now = steadyNow();
  const isOther = doing !== followed.doing || hold !== followed.hold || doing.is === "sending";
  // The wind may take a paused boat anywhere: from there it goes on.
  if ((isOther || st.paused) && !isStopAwaited()) {
    followed = { doing, hold, from: boat, since: now, afloat: st.water };
  }
  followed.afloat ||= st.water;
  // A stop that the boat has heard goes on until it stands.
  const isWatched = isAway() || (isStopAwaited() ? stopGivenUp()?.heard === false : hold);
  const isOut = isWatched && !isInDoubt() && (st.water ? !isInPlace() : followed.afloat);
  out = isOut ? (out ?? now) : null;
  if (out !== null && now - out > LONG_ENOUGH) leave();
}

/** The angler has taken the boat. */
function leave(): void {
  out = null;
  endHold();
  endStopping();
  endFollowing(Course.stopped());
  if (Auto.st?.water) say(texts.boat.steered, NOTICE);
}

/** Nothing tells that the angler has taken the boat. */
export function isDrivenByApp(): boolean {
  const { st } = Auto;
  return Boolean(st?.water) && !st?.paused && isAway() && !isInDoubt() && isInPlace();
}

/** Only then is the boat sent home by the app itself. */
export const mayGetOrder = () =>
  isDrivenByApp() && (Course.way ? makesForNext() || standsOnItsWay() : hasStood());

/** The boat should drive and doesn't: it is caught in something, or the remote control has ended its way. */
export function standsOnItsWay(): boolean {
  const { doing } = Course;
  const hadTime = doing === followed.doing && steadyNow() - followed.since > STANDS.ms;
  return doing.is === "under way" && !isKept() && hadTime && hasStayed(STANDS.metres, STANDS.ms);
}

/** The boat has had time to obey "Hold position": if it reports a waypoint now, the remote control has let it go on. */
export const hasHeld = () => followed.hold && Auto.hold && steadyNow() - followed.since > LONG_ENOUGH;

/** For some seconds, as only an autopilot does. */
export function makesStraightFor(place: LatLon): boolean {
  const move = believedMove();
  const metres = move ? metresBetween(move.from, move.to) : 0;
  if (!move || metres < SHORTEST) return false;
  return metresBetween(move.from, place) - metresBetween(move.to, place) > STRAIGHT * metres;
}

function makesForNext(): boolean {
  const { doing } = Course;
  const next = doing.is === "under way" && placesAhead(doing.way)[0];
  return Boolean(next && makesStraightFor(next));
}

/** The boat drives home instead of its way. It may also seem to while it turns to its next lane. */
export function turnsHome(): boolean {
  const { homePt } = Auto;
  const isTurning = steadyNow() - followed.since < LONG_ENOUGH;
  return homePt !== null && !isTurning && makesStraightFor(homePt) && !makesForNext();
}

/** What the boat still has to pass. To a home that only the boat knows it may take any way. */
function placesAhead(way: Way): readonly LatLon[] {
  const endsAtHome = way.kind === "home" || way.route.at(-1)?.action === BoatCmd.HOME;
  const home = endsAtHome && (Auto.homePt ?? believedPosition());
  return home ? [...restOf(way), home] : restOf(way);
}

/** The lines on which the boat may be: also those that it was to leave, as long as nobody has seen it stand. */
function lines(): (readonly LatLon[])[] {
  const { doing, left } = Course;
  const from = followed.from ?? believedPosition();
  if (!from) return [];
  const ways = doing.is === "under way" ? [doing.way] : isStopAwaited() ? left : [];
  return ways.length ? ways.map((way) => [from, ...placesAhead(way)]) : [[from]];
}

/** Whether the boat is near its way or its point, or on its way back; or at home, where its own emergency return ends. */
export function isInPlace(): boolean {
  const own = lines();
  const home = Auto.homePt ? [[Auto.homePt]] : [];
  return [...own, ...home].some(isBeside) || own.flat().some(makesStraightFor);
}

/** Whether the boat is near the line through these places. */
export function isBeside(line: readonly LatLon[]): boolean {
  const boat = believedPosition();
  if (!boat) return false;
  const at = AM.xy(boat.lat, boat.lon);
  const points = line.map(({ lat, lon }) => AM.xy(lat, lon));
  return points.some((to, i) => distanceToLine(at, points[Math.max(0, i - 1)], to) <= NEAR);
}
