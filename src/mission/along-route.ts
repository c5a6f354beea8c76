/**
 * How far the boat has come on its scan. It reports each waypoint. When it may have passed some that nobody heard of, its place
 * tells until the next report.
 */

import { steadyNow } from "../base/clock";
import type { XY } from "../base/geo";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { believedMove, believedPlace } from "../boat/belief";
import type { Scan } from "../boat/course";
import { isAnswering } from "../boat/link-quality";

/** Whoever hasn't looked for so many ms has slept. */
const SLEPT = 3000;
/** In m/s: so fast the boat scans, and never faster. */
const USUAL = 1.2;
const FASTEST = 2;
/** A lane on which it would drive backwards counts as so many metres farther away. */
const BACKWARDS = 10;
/** So does one that it should have reached earlier or later: by this share of the metres between. */
const UNEXPECTED = 0.05;

interface Along {
  /** In metres of the route. */
  done: number;
  /** Index of the last waypoint behind the boat. */
  passed: number;
}

/** Where the boat was when nothing that it told had been missed yet, and for how many ms it has driven since. */
let known = { route: null as Scan["route"] | null, reached: -1, done: 0, driven: 0, isOld: false };
let looked = 0;
/** What was told last: that stands while nobody hears the boat. */
let last: Along = { done: 0, passed: -1 };

/** The boat has reached its first waypoint. While it doesn't drive, this is asked all the same: such a time leads nowhere. */
export function alongRoute({ route, reached }: Scan, drives: boolean): Along {
  const now = steadyNow();
  const place = believedPlace();
  const boat = place && AM.xy(place.lat, place.lon);
  const line = route.map(({ lat, lon }) => AM.xy(lat, lon));
  if (known.route !== route || known.reached !== reached) {
    last = { done: lengthTo(line, reached), passed: reached };
    known = { route, reached, done: last.done, driven: 0, isOld: false };
  } else if (drives) {
    known.driven += now - looked;
    known.isOld ||= !isAnswering() || known.driven > SLEPT;
  }
  looked = now;
  if (!boat || !isAnswering() || reached === line.length - 1) return last;
  if (known.isOld) last = likeliest(line, boat) ?? last;
  else {
    last = {
      done: lengthTo(line, reached) + metresAlong(line[reached], line[reached + 1], boat),
      passed: reached,
    };
    Object.assign(known, { done: last.done, driven: 0 });
  }
  return last;
}

/** The leg to which its place, its direction and the time since fit best; null when it can't have come to any. */
function likeliest(line: readonly XY[], boat: XY): Along | null {
  const driven = (known.driven / 1000) * Auto.pace;
  const move = believedMove();
  const [east, north] = move ? [move.to.lon - move.from.lon, move.to.lat - move.from.lat] : [0, 0];
  let best: Along | null = null;
  let least = Number.POSITIVE_INFINITY;
  let start = 0;
  for (let i = 0; i < line.length - 1 && start <= known.done + driven * FASTEST; i++) {
    const [from, to] = [line[i], line[i + 1]];
    const length = metres(from, to);
    const along = metresAlong(from, to, boat);
    const share = along / (length || 1);
    const aside = metres(boat, [from[0] + share * (to[0] - from[0]), from[1] + share * (to[1] - from[1])]);
    const isBackwards = east * AM.kx * (to[0] - from[0]) + north * AM.ky * (to[1] - from[1]) < 0;
    const off = Math.abs(start + along - known.done - driven * USUAL);
    const badness = aside + UNEXPECTED * off + (isBackwards ? BACKWARDS : 0);
    if (i >= known.reached && badness < least) {
      least = badness;
      best = { done: start + along, passed: i };
    }
    start += length;
  }
  return best;
}

function lengthTo(line: readonly XY[], index: number): number {
  let sum = 0;
  for (let i = 1; i <= index; i++) sum += metres(line[i - 1], line[i]);
  return sum;
}

const metres = (a: XY, b: XY) => Math.hypot(b[0] - a[0], b[1] - a[1]);

/** How much of a leg lies behind the boat. */
function metresAlong(from: XY, to: XY, boat: XY): number {
  const length = metres(from, to) || 1;
  const along = ((boat[0] - from[0]) * (to[0] - from[0]) + (boat[1] - from[1]) * (to[1] - from[1])) / length;
  return Math.min(length, Math.max(0, along));
}
