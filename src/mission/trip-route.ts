/** The route of a trip: to the target, what is dropped there, and then home or not. */

import type { LatLon } from "../base/geo";
import { type Release, releases } from "../boat/auto";
import type { GoTarget, Trip } from "../boat/course";
import { BoatCmd, type Waypoint } from "../boat/frames";
import type { WayBack } from "./chosen-way-home";

export interface TripChoices extends Record<Release, boolean> {
  end: "home" | "hold";
  way: WayBack;
}

const commands = { L: BoatCmd.LEFT, R: BoatCmd.RIGHT, H: BoatCmd.HOOKS };

export const releasesOf = (choices: TripChoices): Release[] => releases.filter((release) => choices[release]);

/** `points` lead the boat home; without them it comes straight home. */
export function tripRoute(
  target: LatLon,
  choices: TripChoices,
  home: LatLon | null = null,
  points: readonly LatLon[] | null = null,
): Waypoint[] {
  const at = ({ lat, lon }: LatLon, action = 0) => ({ lat, lon, action });
  const drops = releasesOf(choices).map((release) => at(target, commands[release]));
  if (!home || !points) return [...drops, at(target, choices.end === "home" ? BoatCmd.HOME : BoatCmd.HOLD)];
  const there = drops.length ? drops : [at(target)];
  return [...there, ...points.map((point) => at(point)), at(home, BoatCmd.HOME)];
}

/** Makes a trip of its route, which says what is released and whether the boat comes home. */
export const tripBy = (t: GoTarget, route: readonly Waypoint[]): Trip => ({
  kind: "goto",
  t,
  comesHome: route.at(-1)?.action === BoatCmd.HOME,
  expect: new Set(releases.filter((release) => route.some(({ action }) => action === commands[release]))),
  t0: null,
  route,
  offset: 0,
  reached: -1,
});
