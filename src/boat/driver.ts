/**
 * Whether the app or the angler steers the boat. Its status doesn't say so; three rules decide:
 *
 * 1. The app steers while the boat is within 15 m of the rest of its way, or of the point where it is to stay. The angler has
 *    taken it once it has been farther out for 10 s, neither coming back nor making for its next point, or has been lifted out.
 * 2. The app sends the boat home by itself only while it answers, isn't near home, and makes straight for its next waypoint or
 *    stands.
 * 3. A position that no boat can have reached is ignored until the reports have agreed for 20 s (`belief.ts`).
 */

import { steadyNow } from "../base/clock";
import { distanceToLine, type LatLon, metresBetween } from "../base/geo";
import { texts } from "../texts";
import { AM } from "./am";
import { Auto } from "./auto";
import { believedMove, believedPosition, isInDoubt } from "./belief";
import { Course, isAway, leadsHome, restOf, type Way } from "./course";
import { isAnswering } from "./link-quality";
import { endHold, hasStood, isKept, SLOWEST } from "./standing";
import { endFollowing, endStopping, isStopAwaited, say, stopGivenUp } from "./stop";

/** In metres: leaves room for the boat's turning circle, the wind and the receiver's error. */
const NEAR = 15;
/** In ms: longer than any turn, gust or late report. */
const LONG_ENOUGH = 10_000;
/** The boat makes straight for a point when this share of its last metres leads there. */
const STRAIGHT = 0.9;
/** In a side wind it still comes nearer to its next point than it is set aside: the share stays above that of 45°. */
const DRIFTING = Math.SQRT1_2;
const NOTICE = 8000;

/** What the boat is doing, and where and when that began: it set off, reported a waypoint or came to stand. */
let followed = {
  doing: Course.doing,
  hold: false,
  from: null as LatLon | null,
  since: 0,
  /** The boat has been in the water since. One that was started on the bank is still to be put in. */
  afloat: false,
};
/** Since when the boat has been away from its way, null while it is there. */
let out: number | null = null;

/** Runs after every status. */
export function followDriver(): void {
  const { st, hold } = Auto;
  const { doing } = Course;
  const boat = believedPosition();
  if (!st || !boat) return;
  const now = steadyNow();
  const isOther = doing !== followed.doing || hold !== followed.hold || doing.is === "sending";
  // The wind may move a paused boat anywhere: begin anew from where it is.
  if ((isOther || st.paused) && !isStopAwaited()) {
    followed = { doing, hold, from: null, since: now, afloat: st.water };
  }
  // While its place is in doubt, the believed one may be where it was long ago.
  if (!isInDoubt()) followed.from = startOfRest(boat);
  followed.afloat ||= st.water;
  // Null right after a silence: the boat may have come back meanwhile.
  const isFollowed = believedMove() !== null;
  const isOut = mayBeTaken() && isFollowed && (st.water ? !isWhereItShouldBe() : followed.afloat);
  out = isOut ? (out ?? now) : null;
  if (out !== null && now - out > LONG_ENOUGH) leave();
}

/** Where the rest of the boat's way begins: on the line to its next point, as near to that as the boat has come. */
function startOfRest(boat: LatLon): LatLon {
  const { from } = followed;
  const { way } = Course;
  // A boat that holds its position may drift and drive back.
  const next = way && !Auto.hold && pointsAhead(way)[0];
  if (!from || !next) return from ?? boat;
  const share = metresBetween(boat, next) / metresBetween(from, next);
  if (!(share < 1)) return from;
  return {
    lat: next.lat + share * (from.lat - next.lat),
    lon: next.lon + share * (from.lon - next.lon),
  };
}

/** Whether the boat has an order that ends when the angler takes it: a mission, or to hold its position. */
function mayBeTaken(): boolean {
  if (isAway()) return true;
  // `leave` would end a stop that is still repeated, or its alarm. A boat that hasn't heard its stop is still on its old way.
  return isStopAwaited() ? stopGivenUp()?.heard === false : Auto.hold;
}

/** The angler has taken the boat. */
function leave(): void {
  out = null;
  endHold();
  endStopping();
  endFollowing(Course.stopped());
  if (Auto.st?.water) say(texts.boat.steered, NOTICE);
}

/** Whether the boat is on a mission, with no sign that the angler has taken it. */
export function isDrivenByApp(): boolean {
  const { st } = Auto;
  return Boolean(st?.water) && !st?.paused && isAway() && !isInDoubt() && isWhereItShouldBe();
}

/** Whether the app may send the boat home by itself. A boat that doesn't answer wouldn't hear the order, and would seem steered. */
export const mayGetOrder = () =>
  isAnswering() && isDrivenByApp() && (Course.way ? makesForNext() || standsOnItsWay() : hasStood());

/** The boat should drive but stands: it is caught in something, or the remote control has ended its way. */
export function standsOnItsWay(): boolean {
  const { doing } = Course;
  const hadTime = doing === followed.doing && steadyNow() - followed.since > LONG_ENOUGH;
  return doing.is === "under way" && !isKept() && hadTime && hasStood();
}

/** The boat has had time to obey "Hold position": if it reports a waypoint now, the remote control has let it go on. */
export const hasHeld = () => followed.hold && Auto.hold && steadyNow() - followed.since > LONG_ENOUGH;

/** Whether the boat has driven straight towards a point for some seconds, as only an autopilot does. */
export const makesStraightFor = (point: LatLon) => hasComeNearer(point, STRAIGHT);

/** Whether such a share of the boat's last metres leads towards a point. */
function hasComeNearer(point: LatLon, share: number): boolean {
  const move = believedMove();
  const metres = move ? metresBetween(move.from, move.to) : 0;
  if (!move || metres * 1000 < SLOWEST * move.ms) return false;
  return metresBetween(move.from, point) - metresBetween(move.to, point) > share * metres;
}

/** The next point of each way on which the boat may be. */
const nextPoints = () => ways().flatMap((way) => pointsAhead(way).slice(0, 1));
const makesForNext = () => nextPoints().some(makesStraightFor);
/** A side wind sets the boat off its way, but not off its next point. */
const driftsToNext = () => nextPoints().some((next) => hasComeNearer(next, DRIFTING));

/** The boat drives home instead of its way. Ignored right after a waypoint: a turn to the next lane can look the same. */
export function turnsHome(): boolean {
  const { homePt } = Auto;
  const isTurning = steadyNow() - followed.since < LONG_ENOUGH;
  return homePt !== null && !isTurning && makesStraightFor(homePt) && !makesForNext();
}

/** The points that the boat still has to pass. If only the boat knows its home, any position counts as on the way there. */
function pointsAhead(way: Way): readonly LatLon[] {
  const home = leadsHome(way) && (Auto.homePt ?? believedPosition());
  return home ? [...restOf(way), home] : restOf(way);
}

/** The ways on which the boat may be. After a stop these are its old ones until the boat has been seen standing. */
function ways(): readonly Way[] {
  const { doing, left } = Course;
  if (doing.is === "under way") return [doing.way];
  return isStopAwaited() ? left : [];
}

/** The lines that lead along these ways, or the point where the boat is to stay. */
function lines(): (readonly LatLon[])[] {
  const from = followed.from ?? believedPosition();
  if (!from) return [];
  const own = ways();
  return own.length ? own.map((way) => [from, ...pointsAhead(way)]) : [[from]];
}

/** Whether the boat is near its way or the point where it is to stay, or on its way back there. */
export function isWhereItShouldBe(): boolean {
  const { homePt } = Auto;
  const own = lines();
  const isNear = own.some(isBeside);
  const makesForOwn = () => own.flat().some(makesStraightFor);
  // A boat that holds its position has no next point.
  if (!isStopAwaited()) return isNear || makesForOwn() || (!Auto.hold && driftsToNext());
  // A stopped boat has no way any more, only an old one that it may still drive. One that leaves that for home is steered.
  const leavesForHome = () => homePt !== null && makesStraightFor(homePt) && !makesForOwn();
  return (isNear || driftsToNext()) && !leavesForHome();
}

/** Whether the boat is near the line through these points. */
export function isBeside(line: readonly LatLon[]): boolean {
  const boat = believedPosition();
  if (!boat) return false;
  const at = AM.xy(boat.lat, boat.lon);
  const points = line.map(({ lat, lon }) => AM.xy(lat, lon));
  return points.some((to, i) => distanceToLine(at, points[Math.max(0, i - 1)], to) <= NEAR);
}
