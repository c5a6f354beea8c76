/**
 * How far the boat's place is to be believed. Its receiver errs by some metres, and now and then it tells for some seconds a
 * place to which no boat can have driven. Such a place has to stand the test of time; until then only its changes are
 * believed: they show how the boat goes on from where it was. Whoever judges what the boat does asks here; the map shows
 * every place as it comes.
 */

import { steadyNow } from "../base/clock";
import { metresBetween, type Place } from "../base/geo";
import { Auto } from "./auto";

/** In m/s: no boat drives faster. */
const FASTEST = 2;
/** In metres: from one report to the next no good receiver errs by more. */
const ERRS = 5;
/** All times are in ms. A jump is believed after the first; after the second when no place was told for longer before. */
const TESTED = 20_000;
const TRUSTED = 3000;
/** After a longer silence nobody knows how the boat has come to its place. */
const SILENCE = 5000;
/** How much of its way is remembered, and how far apart its places are. */
const REMEMBERED = 20_000;
const STEP = 400;
/** The boat's motion is that of the last seconds: it isn't driving when its receiver trembles, or tells places in coarse steps. */
export const MOTION = 4000;
const MOTION_KNOWN = 1000;
/** The autopilot follows a wrong place, too: once its places are right again, the boat takes so long to be back on its way. */
const RETURNS = 5000;

interface Seen extends Place {
  t: number;
}

/** Where the boat was lately as far as that is believed, the newest last. */
let way: Seen[] = [];
/** How far its reports are off that, in degrees, and since when; null while they are believed as they come. */
let doubt: (Place & { since: number }) | null = null;
/** Since when its places have followed from one another, and when the last doubt ended. */
let begun = 0;
let cleared = Number.NEGATIVE_INFINITY;

const minus = (a: Place, b: Place): Place => ({ lat: a.lat - b.lat, lon: a.lon - b.lon });

/** Every place that the boat tells comes in here. */
export function weigh(told: Place): void {
  const t = steadyNow();
  // A new link brings another boat, or one that was elsewhere meanwhile.
  if (!Auto.boat) way = [];
  const last = way.at(-1);
  const silence = last ? t - last.t : Number.POSITIVE_INFINITY;
  if (!last || silence > SILENCE) {
    way = [{ ...told, t }];
    doubt = null;
    begun = t;
    return;
  }
  const carried = doubt ? minus(told, doubt) : told;
  const isBack = metresBetween(last, told) <= metresBetween(last, carried);
  let { lat, lon } = isBack ? told : carried;
  if (metresBetween(last, { lat, lon }) > ERRS + (FASTEST * Auto.pace * silence) / 1000) {
    ({ lat, lon } = last);
    doubt = { ...minus(told, last), since: t };
  } else if (doubt && isBack) clear(t);
  if (way.length > 1 && last.t - way[way.length - 2].t < STEP) way.pop();
  way.push({ lat, lon, t });
  while (t - way[0].t > REMEMBERED) way.shift();
  if (doubt && t - doubt.since > (doubt.since - begun < TRUSTED ? TRUSTED : TESTED)) accept(doubt);
}

function clear(t: number): void {
  doubt = null;
  cleared = t;
}

/** The boat is where it says, and was never where it seemed to be: its way was the same, elsewhere. */
function accept({ lat, lon, since }: Place & { since: number }): void {
  way = way.map((seen) => ({ lat: seen.lat + lat, lon: seen.lon + lon, t: seen.t }));
  begun = since;
  clear(steadyNow());
}

/** Where the boat is believed to be; null while it tells no place. */
export const believedPlace = (): Place | null => Auto.boat && (way.at(-1) ?? Auto.boat);

/** It tells a place to which it can't have driven. */
export const isInDoubt = () => doubt !== null;

/** Whether it can be judged by its way. */
export const isBelieved = () => isPlaceSure(RETURNS);

/** How far the place that it tells, and by which it steers, is from where it is believed to be; in degrees. */
export const mistake = (): Place => doubt ?? { lat: 0, lon: 0 };

/** Since when its way has been known, jumps aside: it was silent before, or elsewhere. */
export const believedSince = () => begun;

/** Its reports have agreed for so many ms. */
export const isPlaceSure = (ms: number) => !doubt && steadyNow() - Math.max(begun, cleared) >= ms;

/** They have been off by the same, or by nothing, for so many ms. */
export const isPlaceSteady = (ms: number) =>
  steadyNow() - Math.max(begun, cleared, doubt?.since ?? begun) >= ms;

/** How the boat has moved in the last seconds, or in those before so many ms; null while that isn't known. */
export function believedMove(before = 0, lately = MOTION): { from: Place; to: Place; ms: number } | null {
  const now = way.at(-1)?.t ?? 0;
  const to = way.findLast(({ t }) => now - t >= before);
  if (!to || !Auto.boat) return null;
  const from = way.findLast(({ t }) => to.t - t >= lately) ?? way[0];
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
  if (!last || doubt || last.t - begun < ms) return false;
  return way.every((seen) => last.t - seen.t > ms || metresBetween(seen, last) <= metres);
}
