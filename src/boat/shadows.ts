/**
 * Where its autopilot would have taken the boat. Nothing tells whether somebody steers it by hand, but an autopilot always
 * makes for a waypoint, and turns round in a circle. So the boat has shadows, each on a way that its autopilot could drive: to
 * the next waypoint or past that one, in a narrow circle or a wide one, to either side. A shadow goes on as long as that brings
 * it nearer to the boat, and never back: it waits for a boat that drops something or is caught in weed. How far the nearest one
 * is from the boat tells how far somebody has taken it.
 */

import { steadyNow } from "../base/clock";
import type { Place, XY } from "../base/geo";
import { AM } from "./am";
import { Auto } from "./auto";
import { believedMove, believedPlace, believedSince, MOTION, mistake } from "./belief";

/** Boats turn round in circles of these radii, in metres. */
const CIRCLES = [2, 5, 9];
/** So many metres ahead of it a shadow looks for the boat, in such steps. */
const AHEAD = 5;
const STEP = 0.4;
/** So near to a waypoint, in metres, an autopilot may make for the next one. Some boats leave out one. */
const PASSED = 5;
const LEFT_OUT = 1;
/** After so many metres a boat that sets off shows where it heads, and after so many in some seconds one that drives. */
const SET_OFF = 3;
const MOVED = 2;
/** Nobody knows how the boat has come to its place after so many seconds without a word. */
const SILENCE = 4;
/** In m/s: tells how many waypoints it may have passed while nobody heard it. */
const FASTEST = 2;
/** A shadow that is so many metres farther from the boat than another is on a wrong way. */
const LOST = 5;
/**
 * The error of a receiver changes slowly, and the wind takes a boat aside. So a shadow is drawn to the boat within so many
 * seconds: sooner while that makes for its waypoint or turns towards it, and later at the end of the way.
 */
const DRAWN = { nearing: 4, turning: 8, usually: 30, there: 60 };
/**
 * In radians: a boat that makes for its waypoint may head so far aside, and one that turns does so by more in some seconds. To
 * what lies behind it, it may turn to either side.
 */
const MAKES_FOR = 0.4;
const TURNS = 0.4;
const BEHIND = 2.2;

interface Shadow {
  readonly at: XY;
  /** In radians. */
  readonly heading: number;
  /** Index of the waypoint that it makes for; at the last one it stays. */
  readonly next: number;
  readonly radius: number;
  /** Whether it turns left, 1, or right, −1, to a waypoint that lies behind it. */
  readonly side: number;
}

let shadows: Shadow[] = [];
let astray = 0;
/** The places that they are to pass, and since when those of the boat have followed from one another. */
let line: readonly Place[] = [];
let since = 0;
/** Where the boat was when they began, which waypoints it may have made for then, and when it was heard last. */
let from: XY | null = null;
let nexts: readonly [first: number, last: number] = [0, 0];
let heard = 0;

/** Metres from where its autopilot would have taken the boat. */
export const metresAstray = () => astray;

/** The waypoints that its autopilot may make for. */
export const nextWaypoints = () => line.slice(nexts[0], nexts[1] + 1);

/** Wherever the boat is, from there it begins its way or goes on with it. */
export function endShadows(): void {
  shadows = [];
  astray = 0;
  from = null;
}

/** Runs after every status: the boat is to pass these places, and has reported those before `unreported`. */
export function moveShadows(places: readonly Place[], unreported: number): void {
  const now = steadyNow();
  const seconds = (now - heard) / 1000;
  heard = now;
  const error = mistake();
  // It steers by the place that it tells, also when that is wrong.
  const waypoints = places.map(({ lat, lon }) => toMetres({ lat: lat - error.lat, lon: lon - error.lon }));
  const last = places.length - 1;
  const unpassed = Math.min(unreported, last);
  if (!isLine(places)) {
    endShadows();
    nexts = [unpassed, unpassed + LEFT_OUT];
  } else if (since !== believedSince() || seconds > SILENCE) {
    endShadows();
    nexts = [nexts[0], lastWithin(waypoints, nexts[1], seconds * FASTEST * Auto.pace) + LEFT_OUT];
  }
  line = places;
  since = believedSince();
  if (unpassed > nexts[0]) nexts = [unpassed, Math.max(unpassed + LEFT_OUT, nexts[1])];
  const place = believedPlace();
  if (!place || !places.length) return;
  const boat = toMetres(place);
  if (!shadows.length) {
    from ??= boat;
    const isThere = unpassed === last && distance(boat, waypoints[last]) < PASSED;
    if (!isThere && distance(from, boat) < SET_OFF) return;
    shadows = begin(from, direction(from, isThere ? waypoints[last] : boat), ...nexts);
  }
  const course = courseOfBoat();
  const bend = turn(courseOfBoat(MOTION), course);
  const moved = shadows.flatMap((shadow) => {
    if (shadow.next < unpassed) return begin(shadow.at, shadow.heading, unpassed);
    const waypoint = waypoints[shadow.next];
    const { at, heading: turned } = follow(shadow, waypoint, boat, AHEAD + FASTEST * seconds);
    const isThere = shadow.next === last && distance(at, waypoint) < PASSED;
    const aside = turn(course, direction(boat, waypoint));
    const isNearing = Math.abs(aside) < MAKES_FOR;
    const isTurning = Math.abs(bend) > TURNS && (Math.abs(aside) > BEHIND || aside * bend > 0);
    const heading = isNearing ? course : turned;
    const { there, nearing, turning, usually } = DRAWN;
    const within = isThere ? there : isNearing ? nearing : isTurning ? turning : usually;
    const drawn = { ...shadow, heading, at: between(at, boat, Math.min(1, seconds / within)) };
    const isPassing = distance(drawn.at, waypoint) < PASSED;
    return isPassing ? [drawn, ...begin(drawn.at, heading, shadow.next + 1)] : [drawn];
  });
  shadows = nearest(boat, moved);
  // A simulated boat is far ahead from one status to the next.
  astray = Math.min(...shadows.map(({ at }) => distance(at, boat))) / Auto.pace;
  const ahead = shadows.map(({ next }) => next);
  nexts = [Math.min(...ahead), Math.max(...ahead)];
}

const isLine = (places: readonly Place[]) =>
  places.length === line.length &&
  places.every(({ lat, lon }, i) => lat === line[i].lat && lon === line[i].lon);

/** In radians, so many ms ago; NaN while it hardly moves. */
function courseOfBoat(before = 0): number {
  const move = believedMove(before);
  if (!move) return Number.NaN;
  const [start, end] = [toMetres(move.from), toMetres(move.to)];
  return distance(start, end) > MOVED ? direction(start, end) : Number.NaN;
}

const toMetres = ({ lat, lon }: Place): XY => AM.xy(lat, lon);
const distance = ([x0, y0]: XY, [x, y]: XY) => Math.hypot(x - x0, y - y0);
const direction = ([x0, y0]: XY, [x, y]: XY) => Math.atan2(y - y0, x - x0);
const between = ([x0, y0]: XY, [x, y]: XY, share: number): XY => [
  x0 + share * (x - x0),
  y0 + share * (y - y0),
];

/** From one heading to another, the shorter way round. */
const turn = (heading: number, to: number) => Math.atan2(Math.sin(to - heading), Math.cos(to - heading));

/** The last waypoint to which it may have come on so many metres. */
function lastWithin(waypoints: readonly XY[], next: number, way: number): number {
  let last = next;
  for (let left = way; last < waypoints.length - 1; last++) {
    left -= distance(waypoints[last], waypoints[last + 1]);
    if (left < 0) break;
  }
  return last;
}

/** From here it may make for any of these waypoints, in every circle. */
function begin(at: XY, heading: number, first: number, last = first + LEFT_OUT): Shadow[] {
  const begun: Shadow[] = [];
  for (let next = first; next <= Math.min(last, line.length - 1); next++) {
    for (const radius of CIRCLES) {
      for (const side of [-1, 1]) begun.push({ at, heading, next, radius, side });
    }
  }
  return begun;
}

/** As near to the boat as it comes on its way to the waypoint. */
function follow(shadow: Shadow, waypoint: XY, boat: XY, ahead: number): Shadow {
  const { radius, side } = shadow;
  const step = STEP * Auto.pace;
  let { at, heading } = shadow;
  let found = shadow;
  for (let way = 0; way < ahead * Auto.pace && distance(at, waypoint) > step; way += step) {
    const wanted = turn(heading, direction(at, waypoint));
    const most = step / radius;
    const isBehind = Math.abs(wanted) > Math.PI / 2;
    heading += Math.max(-most, Math.min(most, isBehind ? side * most : wanted));
    at = [at[0] + step * Math.cos(heading), at[1] + step * Math.sin(heading)];
    if (distance(at, boat) < distance(found.at, boat)) found = { ...shadow, at, heading };
  }
  return found;
}

/** One of a kind is enough, and those that have lost the boat are on a wrong way. */
function nearest(boat: XY, all: readonly Shadow[]): Shadow[] {
  const kinds = new Map<string, Shadow>();
  for (const shadow of all) {
    const kind = `${shadow.next} ${shadow.radius} ${shadow.side}`;
    const other = kinds.get(kind);
    if (!other || distance(shadow.at, boat) < distance(other.at, boat)) kinds.set(kind, shadow);
  }
  const kept = [...kinds.values()];
  const least = Math.min(...kept.map(({ at }) => distance(at, boat)));
  return kept.filter(({ at }) => distance(at, boat) <= least + LOST);
}
