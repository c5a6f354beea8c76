/**
 * Who drives the boat. An order of the app begins a way. Far from where its autopilot would have taken it, and out of the
 * water, it is the angler's boat. Whatever the app does to the boat by itself asks here before: it sends an order only when the
 * boat has just shown that its autopilot drives it.
 */

import { steadyNow } from "../base/clock";
import { distanceToLine, metresBetween, type Place } from "../base/geo";
import { texts } from "../texts";
import { AM } from "./am";
import { Auto } from "./auto";
import { believedMove, believedPlace, believedSpeed, hasStayed, isInDoubt, MOTION } from "./belief";
import { BowWatch, noteHeading } from "./bow";
import { Course, type Way } from "./course";
import { BoatCmd } from "./frames";
import { endShadows, metresAstray, moveShadows, nextWaypoints } from "./shadows";
import { DRIVING, hasHeld, leavesPlace } from "./standing";
import { endFollowing, endStopping, say } from "./stop";

/** Metres from its route, from the point where it waits, and from its home: farther away the boat isn't there any more. */
const BESIDE = 10;
const AT_POINT = 7;
const AT_HOME = 15;
/** So far from where its autopilot would have taken it, in metres, somebody may steer the boat, and somebody does. */
const DOUBTFUL = 3;
const STEERED = 9;
/** So does who has kept its bow off its way for so many seconds, once it is so many metres astray. */
const TURNED_AWAY = { seconds: 4, astray: 2 };
/** In ms: it is lifted out when it has been out of the water for longer. */
const LIFTED = 4000;
/** On its way it never keeps within so many metres for so many ms. */
const STANDS = { metres: 4, ms: 15_000 };
/** One that stood has driven on when it is so many metres farther: a receiver that errs takes it less far. */
const DRIVES_ON = 6;
/** A boat makes for a place when it is faster than this, in m/s, and most of its way, as a share, leads towards the place. */
const MOVES = 0.5;
const STRAIGHT = 0.7;
/** A boat that makes so straight for its waypoint shows that its autopilot drives it. */
const AIMED = 0.94;
/** One that was held goes on by itself when it makes nearly as straight for it, or has done so in the last so many ms. */
const GOES_ON = { share: 0.9, ms: 4000 };
/** For so many ms that counts. */
const SHOWN = 6000;
/** In ms: who has just taken it into his hands has turned it in that time. */
const LATELY = 2000;
const NOTICE = 8000;

/** The way that the boat is on, as its positions show it. */
interface Followed {
  route: Way["route"];
  /** Since when nothing has kept it from driving. */
  free: number;
  /** Where it began, and the waypoint that it led to first: the boat may have only the rest of its route. */
  from: Place;
  next: Place;
  /** The last waypoint that it has reported, and when it showed last that its autopilot drives it. */
  reached: number;
  shown: number;
  /** How near it has come to that, in metres. */
  nearest: number;
  /** Where the boat was last seen on it, and when in the water. */
  at: Place;
  seen: number;
  /** It has been in the water since: started on the bank, it is still to be put in. */
  afloat: boolean;
  /** The boat's home: a new link doesn't know it at once. */
  home: Place | null;
}

/** What was followed last: the boat may have left it since. */
let followed: Followed | null = null;
let isFollowing = false;
const bow = new BowWatch();

/** Where the boat is to be by itself: on its way, or at the point that it was sent to. */
function sentWay(): Way | null {
  const { doing } = Course;
  const isThere = doing.is === "done" && doing.way.kind === "goto";
  return doing.is === "under way" || isThere ? doing.way : null;
}

/** Whether the boat is where its autopilot drives or keeps it, as far as its place is believed. */
export function isOnItsWay(): boolean {
  const { st } = Auto;
  const boat = believedPlace();
  if (!st?.water || st.paused || !boat) return false;
  if (Course.doing.is === "sending") return true;
  const way = sentWay();
  if (!way || metresAstray() > DOUBTFUL) return false;
  return Course.doing.is === "under way" || metresAside(way, boat) <= AT_POINT;
}

/** Nothing tells that the angler has taken it. */
export const isDrivenByApp = () => isOnItsWay() && !isInDoubt();

/** Only then may the app give it another order by itself: the boat has just shown that its autopilot drives it. */
export const mayGetOrder = () =>
  isDrivenByApp() && followed !== null && steadyNow() - followed.shown < SHOWN && !bow.hasTurned();

/** It drives as its way leads. One that goes elsewhere may be in the angler's hands, though it is still near. */
export function keepsToItsWay(): boolean {
  const places = nextWaypoints();
  return isDrivenByApp() && (!places.length || places.some((place) => isNearing(place, { lately: LATELY })));
}

/** Where it stood last, on that way. */
let stood: { at: Place; route: Way["route"] } | null = null;

/** It should drive and doesn't: it is caught in something, or the remote control has ended its way. */
export function standsOnItsWay(): boolean {
  const { doing, trip } = Course;
  const boat = believedPlace();
  if (doing.is !== "under way" || !isFollowing || followed?.route !== doing.way.route || !boat) return false;
  const { route } = doing.way;
  const isFree = steadyNow() - followed.free > STANDS.ms;
  const isStill = stood?.route === route && metresBetween(stood.at, boat) <= DRIVES_ON;
  if (!isFree) stood = null;
  else if (!isStill) stood = hasStayed(STANDS.metres, STANDS.ms) ? { at: boat, route } : null;
  const isThere = trip !== null && metresBetween(boat, trip.t) <= AT_POINT;
  return !isThere && stood !== null;
}

/** Runs after every status: notices that the angler has taken the boat. */
export function followDriver(): void {
  const { st, homePt } = Auto;
  const boat = believedPlace();
  const way = sentWay();
  noteHeading();
  if (!way || !st) {
    moveShadows([], 0);
    isFollowing = way !== null;
    return;
  }
  const now = steadyNow();
  if (!followed || !isFollowing || followed.route !== way.route) {
    if (!boat) return;
    followed = {
      ...beginning(way, boat),
      route: way.route,
      free: now,
      reached: way.reached,
      shown: followed?.route === way.route ? followed.shown : now,
      afloat: st.water,
      home: homePt,
    };
    isFollowing = true;
    bow.end();
  }
  followed.home = homePt ?? followed.home;
  if (boat && (hasHeld() || (st.paused && !(believedSpeed() > DRIVING)))) {
    // The wind may take it anywhere: from there it goes on. Whether somebody takes it from where it holds, `leavesHold` tells.
    Object.assign(followed, beginning(way, boat), { free: now });
    endShadows();
    bow.end();
    noteGoingOn(way);
    return;
  }
  if (!st.water) {
    endShadows();
    bow.end();
    if (!followed.afloat) followed.from = boat ?? followed.from;
    else if (now - followed.seen > LIFTED) leave();
    return;
  }
  Object.assign(followed, { seen: now, afloat: true });
  moveShadows(placesOf(way), way.reached + 1);
  if (way.reached !== followed.reached) bow.end();
  const isThere = Course.doing.is === "done" && way.kind === "goto";
  const isTaken = isThere ? leavesPlace(way.t, bow) : leavesWay(way);
  if (!boat) return;
  if (showsItsWay(way, boat)) followed.shown = now;
  followed.reached = way.reached;
  followed.nearest = Math.min(followed.nearest, metresBetween(boat, followed.next));
  if (metresAstray() <= DOUBTFUL) followed.at = boat;
  if (isTaken && !isComingHome(way, boat)) leave();
}

function leavesWay(way: Way): boolean {
  const isTurnedAway = bow.secondsAway(aimsOf(way)) > TURNED_AWAY.seconds;
  return metresAstray() > (isTurnedAway ? TURNED_AWAY.astray : STEERED);
}

/** What its autopilot may make for: all that it hasn't reported, up to where it may be by now. */
function aimsOf(way: Way): readonly Place[] {
  const places = placesOf(way);
  const last = nextWaypoints().at(-1);
  return places.slice(Math.min(way.reached + 1, places.length - 1), last && places.indexOf(last) + 1);
}

/** It reports a waypoint, has made straight for the next one for some seconds, or stands at the point that it was sent to. */
function showsItsWay(way: Way, boat: Place): boolean {
  if (way.reached > (followed?.reached ?? way.reached)) return true;
  if (Course.doing.is === "done") return believedSpeed() < DRIVING && metresAside(way, boat) <= AT_POINT;
  const places = placesOf(way);
  const next = places[way.reached + 1] ?? places.at(-1);
  return next !== undefined && makesStraightFor(next);
}

/** For some seconds, as only an autopilot does. */
export const makesStraightFor = (place: Place) =>
  [0, MOTION].every((before) => isNearing(place, { before, share: AIMED }));

/** What becomes of a boat that is nearly at home, its arrival tells; and it may have turned back by itself. */
function isComingHome(way: Way, boat: Place): boolean {
  const home = followed?.home;
  if (!home) return false;
  return way.kind === "home"
    ? metresBetween(boat, home) <= AT_HOME
    : Boolean(Auto.st?.emerg) && isNearing(home);
}

/** It begins its way here, or goes on with it. */
const beginning = (way: Way, boat: Place) => ({
  from: boat,
  next: nextOf(way) ?? boat,
  nearest: Number.POSITIVE_INFINITY,
  at: boat,
  seen: steadyNow(),
});

/** It makes for the place, or did some ms before; so much of its way leads there. */
function isNearing(place: Place, { before = 0, lately = MOTION, share = STRAIGHT } = {}): boolean {
  const move = believedMove(before, lately);
  const metres = move ? metresBetween(move.from, move.to) : 0;
  if (!move || metres * 1000 <= MOVES * move.ms) return false;
  return metresBetween(move.from, place) - metresBetween(move.to, place) > share * metres;
}

function leave(): void {
  const isSteered = Course.doing.is === "under way" && Auto.st?.water;
  // The angler's own STOP has ended the way already: this one the app gave by itself.
  endStopping();
  endFollowing(Course.stopped());
  if (isSteered) say(texts.boat.steered, NOTICE);
}

/** When a boat that was told to hold its position made for its next waypoint last. */
let wentOn = Number.NEGATIVE_INFINITY;

function noteGoingOn(way: Way): void {
  const { share } = GOES_ON;
  const makesFor = (place: Place) =>
    [MOTION, 2 * MOTION].some((lately) => isNearing(place, { lately, share }));
  if (aimsOf(way).some(makesFor)) wentOn = steadyNow();
}

/** Of a boat that no longer holds its position: without a word of the app it goes on by itself, or it is the angler's. */
export function goesOnByItself(): boolean {
  if (sentWay() && steadyNow() - wentOn <= GOES_ON.ms) return true;
  leave();
  return false;
}

/** Whether a boat that is off its way makes for its home. */
export function isHeadingHome(): boolean {
  const boat = believedPlace();
  if (!followed?.home || !boat) return false;
  const { at, home } = followed;
  const gone = metresBetween(at, boat);
  return gone > 0 && (metresBetween(at, home) - metresBetween(boat, home)) / gone > STRAIGHT;
}

/** Whether it drives home on the way that it came, without having been at its first waypoint. */
export function hasTurnedBack(): boolean {
  const way = sentWay();
  const boat = believedPlace();
  if (!followed?.home || !boat || !way || followed.next !== nextOf(way)) return false;
  const { next, nearest, home } = followed;
  return nearest > BESIDE && metresBetween(boat, next) - nearest > BESIDE && isNearing(home);
}

/** Whether it is beside its way, or beside one that it was told to leave and may still be driving. */
export const isBesideWay = (boat: Place) =>
  [sentWay() ?? [], Course.left].flat().some((way) => metresAside(way, boat) <= BESIDE);

/** What it is to pass; its home comes last when it is to end there. */
function placesOf(way: Way): readonly Place[] {
  const { route } = way;
  if (Course.doing.is === "done" && way.kind === "goto") return [way.t];
  const home = followed?.home ?? Auto.homePt;
  return home && route.at(-1)?.action === BoatCmd.HOME ? [...route, home] : route;
}

function metresAside(way: Way, boat: Place): number {
  const { route, reached } = way;
  const places = placesOf(way);
  // Of a home that only the boat knows there is no way.
  if (!places.length) return 0;
  if (Course.doing.is === "done") return metresBetween(boat, places[0]);
  if (!isFollowing || followed?.route !== route) {
    // It has just begun, or was left: nobody has seen how it goes on.
    const from = (!isFollowing && followed?.at) || boat;
    return metresBeside([from, ...places.slice(Math.max(0, reached))], boat);
  }
  const from = followed.next === nextOf(way) ? followed.from : (places[reached] ?? followed.from);
  // Some boats leave a waypoint out.
  return metresBeside([from, ...nextWaypoints(), from], boat);
}

const nextOf = ({ route, reached }: Way): Place | undefined => route[reached + 1] ?? route.at(-1);

/** From the nearest leg. */
function metresBeside(places: readonly Place[], boat: Place): number {
  const at = AM.xy(boat.lat, boat.lon);
  const line = places.map(({ lat, lon }) => AM.xy(lat, lon));
  return Math.min(...line.map((to, i) => distanceToLine(at, line[Math.max(0, i - 1)], to)));
}
