/**
 * Where the boat is believed to be. Now and then its receiver tells a place to which no boat can have driven: that isn't
 * believed until it has stood for 20 s. Whoever judges what the boat does asks here; the map shows every place as it comes.
 */

import { steadyNow } from "../base/clock";
import { type LatLon, metresBetween } from "../base/geo";
import { Auto } from "./auto";
import { TOP_SPEED } from "./measures";

/** In metres: from one report to the next a good receiver errs by no more. */
const ERRS = 5;
/** All times are in ms. */
const TESTED = 20_000;
/** After a longer silence nobody knows how the boat has come to its place. */
const SILENCE = 5000;
const REMEMBERED = 20_000;
/** The boat's motion is that of the last seconds: a boat whose receiver trembles isn't driving. */
const MOTION = 4000;
const MOTION_KNOWN = 1000;

interface Seen extends LatLon {
  t: number;
}

/** Where the boat was lately, the newest last. */
let way: Seen[] = [];
/** The last report, and since when the reports haven't been believed; null while they are. */
let told: Seen | null = null;
let doubted: number | null = null;

const mayComeTo = (to: Seen, from: Seen) =>
  metresBetween(from, to) <= ERRS + (TOP_SPEED * Auto.pace * (to.t - from.t)) / 1000;

/** Every place that the boat tells comes in here. */
export function weigh({ lat, lon }: LatLon): void {
  const now = { lat, lon, t: steadyNow() };
  const before = told;
  const last = way.at(-1);
  told = now;
  // A new link brings another boat, or one that was elsewhere meanwhile.
  if (!Auto.boat || !before || !last || now.t - before.t > SILENCE) {
    way = [now];
    doubted = null;
    return;
  }
  // It jumps away, or back to where it can be.
  if (!mayComeTo(now, before)) doubted = mayComeTo(now, last) ? null : now.t;
  if (doubted !== null && now.t - doubted < TESTED) return;
  if (doubted !== null) way = [];
  doubted = null;
  way.push(now);
  while (now.t - way[0].t > REMEMBERED) way.shift();
}

/** Null while the boat tells no place. */
export const believedPosition = (): LatLon | null => Auto.boat && (way.at(-1) ?? Auto.boat);

/** The boat tells a place to which it can't have driven. */
export const isInDoubt = () => doubted !== null;

/** How the boat has moved in the last seconds; null while that isn't known. */
export function believedMove(): { from: LatLon; to: LatLon; ms: number } | null {
  const to = way.at(-1);
  if (!to || !Auto.boat || isInDoubt()) return null;
  const from = way.findLast(({ t }) => to.t - t >= MOTION) ?? way[0];
  const ms = to.t - from.t;
  return ms >= MOTION_KNOWN ? { from, to, ms } : null;
}

/** In m/s; NaN while that isn't known. */
export function believedSpeed(): number {
  const move = believedMove();
  return move ? (metresBetween(move.from, move.to) * 1000) / move.ms : Number.NaN;
}

/** The boat has been within so many metres of where it is for so many ms; at most 20 s are known. */
export function hasStayed(metres: number, ms: number): boolean {
  const last = way.at(-1);
  if (!last || last.t - way[0].t < ms) return false;
  return way.every((seen) => last.t - seen.t > ms || metresBetween(seen, last) <= metres);
}
