/** The boat's way over a scan area: parallel lanes, there and back, from the corner that is nearest to it. */

import { kmBetween, type LatLon } from "../base/geo";
import type { ScanRect } from "../boat/auto";
import { BoatCmd, maxRoutePoints, type Waypoint } from "../boat/frames";

/** A map's own frame: metres east and north of its origin. */
export interface LocalFrame {
  xy(lat: number, lon: number): [x: number, y: number];
  ll(x: number, y: number): LatLon;
}

export interface PlannedScan {
  wps: Waypoint[];
  /** Metres from lane to lane. */
  spacing: number;
  /** The lanes are wider apart than chosen, or the route would have more points than the boat takes. */
  widened: boolean;
}

export type WholeRect = ScanRect & { b: [number, number] };

/** The outer lanes begin so many metres inside the corners, along the diagonal, but never more than this part of a side. */
const INSET = 2.4;
const LARGEST_INSET = 0.45;
/** Each lane has two waypoints, and there is one lane more than intervals. */
const MOST_INTERVALS = maxRoutePoints / 2 - 1;
/** Keeps an exact multiple of the spacing from gaining a lane. */
export const ROUNDING = 1e-9;

/** The point's coordinates in a frame that is turned by `th`; −th converts them back. */
export function turned(x: number, y: number, th: number): [number, number] {
  const [cos, sin] = [Math.cos(th), Math.sin(th)];
  return [x * cos - y * sin, x * sin + y * cos];
}

/** The same area with its smallest corner first. */
export const ordered = ({ th, a, b }: WholeRect): WholeRect => ({
  th,
  a: [Math.min(a[0], b[0]), Math.min(a[1], b[1])],
  b: [Math.max(a[0], b[0]), Math.max(a[1], b[1])],
});

/** The lanes run along the longer side. `near` is where the boat comes from, null when that is unknown. */
export function areaRoute(
  rect: WholeRect,
  wanted: number,
  frame: LocalFrame,
  near: LatLon | null,
): PlannedScan {
  const { th, a, b } = ordered(rect);
  const sides = [b[0] - a[0], b[1] - a[1]];
  const along = sides[0] >= sides[1] ? 0 : 1;
  const across = 1 - along;
  const inset = Math.min(LARGEST_INSET, INSET / Math.hypot(sides[0], sides[1]));
  const from = a[along] + inset * sides[along];
  const to = b[along] - inset * sides[along];
  const first = a[across] + inset * sides[across];
  const width = (1 - 2 * inset) * sides[across];

  const needed = Math.max(1, Math.ceil(width / wanted - ROUNDING));
  const intervals = Math.min(MOST_INTERVALS, needed);
  const endOf = (lane: number, atEnd: boolean): LatLon => {
    const u = atEnd ? to : from;
    const v = first + (width * lane) / intervals;
    return frame.ll(...turned(along ? v : u, along ? u : v, -th));
  };

  const [reverse, flip] = nearestStart(near, (backwards, flipped) =>
    endOf(backwards ? intervals : 0, flipped),
  );
  const wps: Waypoint[] = [];
  for (let i = 0; i <= intervals; i++) {
    const lane = reverse ? intervals - i : i;
    const comesBack = (i % 2 === 1) !== flip;
    wps.push({ ...endOf(lane, comesBack), action: 0 }, { ...endOf(lane, !comesBack), action: 0 });
  }
  return { wps: holdAtEnd(wps), spacing: width / intervals, widened: needed > intervals };
}

type Start = readonly [reverse: boolean, flip: boolean];
const STARTS: readonly Start[] = [
  [false, false],
  [false, true],
  [true, false],
  [true, true],
];

/** The corner nearest to the boat. */
function nearestStart(near: LatLon | null, corner: (...start: Start) => LatLon): Start {
  if (!near) return STARTS[0];
  let best = STARTS[0];
  let shortest = Number.POSITIVE_INFINITY;
  for (const start of STARTS) {
    const distance = kmBetween(near, corner(...start));
    if (distance >= shortest) continue;
    shortest = distance;
    best = start;
  }
  return best;
}

/** Makes the boat hold its position at the last waypoint. */
export function holdAtEnd(wps: Waypoint[]): Waypoint[] {
  const last = wps.at(-1);
  if (last) last.action = BoatCmd.HOLD;
  return wps;
}
