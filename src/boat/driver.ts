/**
 * Who drives the boat. An order of the app begins a way; only what the boat tells keeps that alive: a waypoint that it
 * reports, or a place beside the route that it was sent. Out of the water, paused or off its route it is the angler's boat.
 * Whatever the app does to the boat by itself asks here before: the angler's own boat gets no order.
 */

import { steadyNow } from "../base/clock";
import { distanceToLine, metresBetween, type Place } from "../base/geo";
import { texts } from "../texts";
import { AM } from "./am";
import { Auto } from "./auto";
import { believedMove, believedPlace, believedSpeed, hasStayed, isBelieved, isInDoubt } from "./belief";
import { Course, type Way } from "./course";
import { BoatCmd } from "./frames";
import { DRIVING } from "./standing";
import { endFollowing, endStopping, say } from "./stop";

/** Metres from its route, from the point where it waits, and from its home: farther away the boat isn't there any more. */
const BESIDE = 10;
const AT_POINT = 7;
const AT_HOME = 15;
/** Metres from a waypoint at which the boat has passed it. */
export const PASSED = 8;
/** After a longer silence, in ms, nobody knows how many waypoints it has passed. */
const SILENCE = 4000;
/** On its way it never keeps within so many metres for so many ms. */
const STANDS = { metres: 4, ms: 15_000 };
/** Metres that it needs to turn. */
const TURN = 6;
/** A boat makes for a place when it has moved by more metres than these, and most of that, as a share, towards the place. */
const MOVES = 2;
const STRAIGHT = 0.7;
/** Turning round takes it wide of its way, but in so many ms it turns by so much, in radians. */
const TURNING = { ms: 4000, by: 0.25 };
/** The boat has left its way once it was off it for so long, in ms, and in so many statuses in a row. */
const LEFT_AFTER = 4000;
const LEFT_STATUSES = 3;
const NOTICE = 8000;

/** The way that the boat is on, as its positions show it. */
interface Followed {
  route: Way["route"];
  /** Since when nothing has kept it from driving. */
  free: number;
  /** Where it began, and the waypoint that it led to first: the boat may have only the rest of its route. */
  from: Place;
  next: Place;
  /** How near it has come to that, in metres. */
  nearest: number;
  /** The last waypoint that it has reported, and the next that it hasn't passed: infinite while it may have passed any. */
  reached: number;
  ahead: number;
  /** How near it has come to that one since it stood last, in metres, and when it was heard last. */
  closest: number;
  heard: number;
  /** Where the boat was last seen on it, and when. */
  at: Place;
  seen: number;
  /** So many statuses have found it elsewhere since. */
  off: number;
  /** It has been in the water since: started on the bank, it is still to be put in. */
  afloat: boolean;
  /** The boat's home: a new link doesn't know it at once. */
  home: Place | null;
}

/** What was followed last: the boat may have left it since. */
let followed: Followed | null = null;
let isFollowing = false;

/** Where the boat is to be by itself: on its way, or at the point that it was sent to. */
function sentWay(): Way | null {
  const { doing } = Course;
  const isThere = doing.is === "done" && doing.way.kind === "goto";
  return doing.is === "under way" || isThere ? doing.way : null;
}

/** Whether the autopilot drives, or keeps the boat at its point, as far as its place is believed. */
export function isOnItsWay(): boolean {
  const { st } = Auto;
  const boat = believedPlace();
  if (!st?.water || st.paused || !boat) return false;
  if (Course.doing.is === "sending") return true;
  const way = sentWay();
  return way !== null && metresOff(way, boat) <= (Course.doing.is === "done" ? AT_POINT : BESIDE);
}

/** Only then may the app give it another order by itself: in doubt it sends nothing. */
export const isDrivenByApp = () => isOnItsWay() && !isInDoubt();

/** It drives as its way leads. One that goes elsewhere may be in the angler's hands, though it is still near. */
export function keepsToItsWay(): boolean {
  const way = sentWay();
  if (!isOnItsWay()) return false;
  if (!way) return true;
  const left = way.route.slice(way.reached + 1, Math.max(way.reached + 3, (followed?.ahead ?? 0) + 2));
  return !left.length || left.some(isNearing);
}

/** It should drive and doesn't: it is caught in something, or the remote control has ended its way. */
export function standsOnItsWay(): boolean {
  const { doing, trip } = Course;
  const boat = believedPlace();
  if (doing.is !== "under way" || followed?.route !== doing.way.route || !boat) return false;
  const isThere = trip !== null && metresBetween(boat, trip.t) <= AT_POINT;
  return !isThere && steadyNow() - followed.free > STANDS.ms && hasStayed(STANDS.metres, STANDS.ms);
}

/** Runs after every status: notices that the angler has taken the boat. */
export function followDriver(): void {
  const { st, homePt } = Auto;
  const boat = believedPlace();
  const way = sentWay();
  if (!way || !st) {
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
      ahead: way.reached + 1,
      closest: Number.POSITIVE_INFINITY,
      heard: now,
      afloat: st.water,
      home: homePt,
    };
    isFollowing = true;
  }
  followed.home = homePt ?? followed.home;
  if (boat && st.paused && !(believedSpeed() > DRIVING)) {
    // The wind may take it anywhere: from there it goes on.
    Object.assign(followed, beginning(way, boat), { free: now });
    return;
  }
  followWaypoints(followed, way, boat);
  if (boat) followed.nearest = Math.min(followed.nearest, metresBetween(boat, followed.next));
  if (!st.water && !followed.afloat) Object.assign(followed, { from: boat ?? followed.from, seen: now });
  else if (!isBelieved()) Object.assign(followed, { seen: now, off: 0 });
  else if (st.water && (!boat || metresOff(way, boat) <= BESIDE || isHeadingOn(way) || isAtHome(boat))) {
    Object.assign(followed, { at: boat ?? followed.at, seen: now, off: 0, afloat: true });
  } else if (++followed.off >= LEFT_STATUSES && now - followed.seen > LEFT_AFTER) leave();
}

/** It begins its way here, or goes on with it. */
const beginning = (way: Way, boat: Place) => ({
  from: boat,
  next: nextOf(way) ?? boat,
  nearest: Number.POSITIVE_INFINITY,
  at: boat,
  seen: steadyNow(),
  off: 0,
});

/** Its report tells that it has passed a waypoint, or its place where that was lost. */
function followWaypoints(seen: Followed, { route, reached }: Way, boat: Place | null): void {
  const { ahead } = seen;
  if (!isHeardOn(route)) seen.ahead = Number.POSITIVE_INFINITY;
  seen.heard = steadyNow();
  if (reached > seen.reached) {
    seen.ahead = Number.isFinite(seen.ahead) ? Math.max(seen.ahead, reached + 1) : reached + 1;
    seen.reached = reached;
  }
  while (boat && seen.ahead < route.length && metresBetween(boat, route[seen.ahead]) <= PASSED) seen.ahead++;
  if (seen.ahead !== ahead || Auto.st?.paused || Auto.hold) seen.closest = Number.POSITIVE_INFINITY;
  const next = route[seen.ahead];
  if (boat && next) seen.closest = Math.min(seen.closest, metresBetween(boat, next));
}

const isHeardOn = (route: Way["route"]) =>
  followed?.route === route && steadyNow() - followed.heard <= SILENCE;

/** A current takes it aside, and some boats leave a waypoint out: then it makes for what lies ahead all the same. */
const isMakingFor = (way: Way) => aheadOf(way).some(isNearing);

const isHeadingOn = (way: Way) => isMakingFor(way) || aheadOf(way).some(isTurningTo);

const aheadOf = (way: Way): readonly Place[] =>
  Course.doing.is === "done" && way.kind === "goto"
    ? [way.t]
    : way.route.slice(way.reached + 1, way.reached + 3);

const isNearing = (place: Place) => straightness(place) > STRAIGHT;

/** The remote control that takes it away may turn it, too, but not for long towards where it was going. */
function isTurningTo(place: Place): boolean {
  const { ms, by } = TURNING;
  return Math.acos(straightness(place, ms)) - Math.acos(straightness(place)) > by;
}

/** How straight the boat moves towards it, or did so many ms ago: 1, away from it −1; NaN when it hardly moves. */
function straightness(place: Place, before = 0): number {
  const move = believedMove(before);
  const metres = move ? metresBetween(move.from, move.to) : 0;
  if (!move || metres <= MOVES) return Number.NaN;
  const gained = metresBetween(move.from, place) - metresBetween(move.to, place);
  return Math.max(-1, Math.min(1, gained / metres));
}

/** What becomes of a boat at home, its arrival tells. */
const isAtHome = (boat: Place) => followed?.home != null && metresBetween(boat, followed.home) <= AT_HOME;

function leave(): void {
  const isSteered = Course.doing.is === "under way" && Auto.st?.water;
  // The angler's own STOP has ended the way already: this one the app gave by itself.
  endStopping();
  endFollowing(Course.stopped());
  if (isSteered) say(texts.boat.steered, NOTICE);
}

/** Of a boat that no longer holds its position: without a word of the app it goes on by itself, or it is the angler's. */
export function goesOnByItself(): boolean {
  const way = sentWay();
  if (way && isMakingFor(way)) return true;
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
  [sentWay() ?? [], Course.left].flat().some((way) => metresOff(way, boat) <= BESIDE);

/** Beside its way, or back on it. */
const metresOff = (way: Way, boat: Place) => Math.max(metresAside(way, boat), metresBack(way, boat));

function metresBack({ route }: Way, boat: Place): number {
  const next = isHeardOn(route) && route[followed!.ahead];
  return next ? metresBetween(boat, next) - followed!.closest - TURN : 0;
}

function metresAside(way: Way, boat: Place): number {
  const { route, kind, reached } = way;
  if (Course.doing.is === "done" && kind === "goto") return metresBetween(boat, way.t);
  // Of a home that only the boat knows there is no way.
  if (!route.length) return 0;
  const home = route[route.length - 1].action === BoatCmd.HOME ? Auto.homePt : null;
  // It never drives back to what lies behind it, nor over lanes that it hasn't come to yet.
  const until = isHeardOn(route) ? followed!.ahead + 2 : undefined;
  const along = metresBeside((home ? [...route, home] : route).slice(Math.max(0, reached), until), boat);
  if (followed?.route === route) {
    const { from, next } = followed;
    if (next !== nextOf(way)) return along;
    // Some boats leave the first waypoint out.
    const second = route[reached + 2] ?? next;
    return Math.min(along, metresBeside([next, from, second], boat));
  }
  // It has just begun: nobody has seen where.
  const from = (!isFollowing && followed?.at) || boat;
  return Math.min(along, metresBeside([from, nextOf(way) ?? from], boat));
}

const nextOf = ({ route, reached }: Way): Place | undefined => route[reached + 1] ?? route.at(-1);

/** From the nearest leg. */
function metresBeside(places: readonly Place[], boat: Place): number {
  const at = AM.xy(boat.lat, boat.lon);
  const line = places.map(({ lat, lon }) => AM.xy(lat, lon));
  return Math.min(...line.map((to, i) => distanceToLine(at, line[Math.max(0, i - 1)], to)));
}
