/**
 * Where the boat is believed to be. Now and then its receiver reports a position that no boat can have reached: it is ignored
 * until the reports have agreed for 20 s. Code that judges what the boat does asks here; the map shows every report.
 */

import { steadyNow } from "../base/clock";
import { type LatLon, metresBetween } from "../base/geo";
import { Auto } from "./auto";
import { TOP_SPEED } from "./measures";

/** Largest error of a good receiver from one report to the next, in metres. */
const ERRS = 5;
/** An unlikely position is believed after so many ms. */
const TESTED = 20_000;
/** After a longer silence, in ms, the boat may have driven anywhere. */
const SILENCE = 5000;
/** 20 s can be looked back on: the report before them may be older by a silence. */
const REMEMBERED = 20_000 + SILENCE;
/** Motion is measured over so many ms, or the receiver's noise would look like driving. */
const MOTION = 4000;
const MOTION_KNOWN = 1000;

interface Seen extends LatLon {
  t: number;
}

/** Where the boat was lately, the newest last. */
let way: Seen[] = [];
/** The last report, and since when the reports have been in doubt; null while they are believed. */
let told: Seen | null = null;
let doubted: number | null = null;

const mayComeTo = (to: Seen, from: Seen) =>
  metresBetween(from, to) <= ERRS + (TOP_SPEED * Auto.pace * (to.t - from.t)) / 1000;

/** Takes every position that the boat reports. */
export function weigh({ lat, lon }: LatLon): void {
  const now = { lat, lon, t: steadyNow() };
  const before = told;
  const last = way.at(-1);
  told = now;
  // On a new link it may be another boat, or one that was elsewhere meanwhile.
  if (!Auto.boat || !before || !last || now.t - before.t > SILENCE) {
    way = [now];
    doubted = null;
    return;
  }
  // The position has jumped: away from where the boat can be, or back to there.
  if (!mayComeTo(now, before)) doubted = mayComeTo(now, last) ? null : now.t;
  if (doubted !== null && now.t - doubted < TESTED) return;
  if (doubted !== null) way = [];
  doubted = null;
  way.push(now);
  while (now.t - way[0].t > REMEMBERED) way.shift();
}

/** Null while the boat reports no position. */
export const believedPosition = (): LatLon | null => Auto.boat && (way.at(-1) ?? Auto.boat);

/** The boat reports a position that it can't have reached. */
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

/** Whether the boat has been within so many metres of where it is for so many ms, 20 s at most. */
export function hasStayed(metres: number, ms: number): boolean {
  const last = way.at(-1);
  if (!last || last.t - way[0].t < ms) return false;
  return way.every((seen) => last.t - seen.t > ms || metresBetween(seen, last) <= metres);
}
