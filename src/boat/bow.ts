/**
 * What the boat's bow tells of who steers it. An autopilot keeps it towards where it drives, or turns it there. A hand that
 * steers elsewhere shows in the bow some seconds before the boat is far away. Not every boat has a compass: some always tell
 * the same heading, or the course over ground, which the wind changes. Without one only the boat's place counts.
 */

import { steadyNow } from "../base/clock";
import { metresBetween, type Place, type XY } from "../base/geo";
import { AM } from "./am";
import { Auto } from "./auto";
import { believedMove, hasStayed, isBelieved } from "./belief";
import { beginLeeway, followLeeway, type Leeway } from "./leeway";

/** All angles are in radians. */
const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** In m/s, along its bow: a boat that drives is faster. */
const DRIVES = 0.6;
/** A compass agrees with a boat that drives, up to what the wind does, for so many seconds. */
const AGREES = radians(35);
const AGREED = 6;
/** A faster boat, in m/s, can't just drift against its compass. */
const FAST = 1;
/** It also trembles while the boat stays within so many metres for so many ms, and so often. A course jumps there, or rests. */
const STAYS = { metres: 1.5, ms: 6000 };
const JUMPS = radians(45);
const TREMBLED = 3;
/** In ms: a heading that has been the same for longer comes from no compass; after a longer silence it may be another boat's. */
const FROZEN = 5000;
const ANOTHER = 60_000;

/** So far beside its aim an autopilot may keep the bow: the compass errs, and the wind pushes. The waves shake it. */
const ASIDE = radians(28);
const SHAKES = radians(10);
/** It turns in no wider circle than this, in metres, and may do so as near to a waypoint. */
const WIDEST = 10;
const NEAR = 10;
/** So near to where it keeps itself, in metres, it drifts and overshoots with its bow anywhere. */
const DRIFTS = 6;
/** In seconds: somebody may have turned it when that has lasted for longer, and for so many ms that isn't forgotten. */
const TURNED = 2;
const REMEMBERED = 20_000;
/** In seconds: how the bow has turned in a longer silence, nobody knows. */
const SILENCE = 2;

/** Counted from the east, as told last; since when it has been that, and when it was heard. */
let heading = Number.NaN;
let changed = 0;
let heard = 0;
/** For how many seconds it has agreed with the boat's motion, and how often it has trembled. */
let agreed = 0;
let trembled = 0;
/** How fast the boat drives along its bow. */
let speed = 0;

/** Runs after every status. */
export function noteHeading(): void {
  const now = steadyNow();
  const silence = now - heard;
  heard = now;
  if (silence > ANOTHER) agreed = trembled = 0;
  const told = radians(90 - (Auto.st?.hdg ?? Number.NaN));
  const turned = Math.abs(turn(heading, told));
  if (told !== heading) changed = now;
  heading = told;
  if (turned > 0 && hasStayed(STAYS.metres, STAYS.ms)) trembled = turned > JUMPS ? 0 : trembled + 1;
  speed = 0;
  const move = believedMove();
  if (!move || Number.isNaN(told)) return;
  const [from, to] = [toMetres(move.from), toMetres(move.to)];
  const aside = Math.abs(turn(told, direction(from, to)));
  const ground = (distance(from, to) * 1000) / move.ms;
  speed = ground * Math.cos(aside);
  const seconds = Math.min(SILENCE, silence / 1000);
  if (ground > DRIVES && aside < AGREES) agreed = Math.min(2 * AGREED, agreed + seconds);
  else if (ground > FAST && aside > 2 * AGREES) agreed = Math.max(0, agreed - seconds);
}

const hasCompass = () =>
  !Auto.simulated && agreed >= AGREED && trembled >= TREMBLED && steadyNow() - changed < FROZEN;

/** A place that the autopilot may make for. */
interface Aim extends Place {
  readonly direction: number;
  /** How far beside it the bow may still be, as it needs time to turn, and for how many seconds it has been farther. */
  readonly allowed: number;
  readonly away: number;
  readonly leeway: Leeway;
}

/** Compares the bow with all places that the autopilot may make for. */
export class BowWatch {
  private aims: readonly Aim[] = [];
  private looked = 0;
  private turned = Number.NEGATIVE_INFINITY;

  /** From now on it may turn anywhere. */
  end(): void {
    this.aims = [];
    this.turned = Number.NEGATIVE_INFINITY;
  }

  /** Lately its bow has turned farther off its way than wind and waves turn it. */
  hasTurned(): boolean {
    return steadyNow() - this.turned < REMEMBERED;
  }

  /** For how many seconds the boat has driven as to none of these places; it is to pass them in this order. */
  secondsAway(places: readonly Place[]): number {
    return this.compare(isBelieved() ? places : []);
  }

  /** The same of a boat that keeps itself at a place. If its receiver errs, it drives back from where that has led it. */
  secondsLeaving(kept: Place | null): number {
    const isOff = kept && Auto.boat && metresBetween(kept, Auto.boat) > DRIFTS;
    return this.compare(isOff ? [kept] : []);
  }

  private compare(places: readonly Place[]): number {
    const now = steadyNow();
    const seconds = Math.min(SILENCE, (now - this.looked) / 1000);
    this.looked = now;
    const { boat } = Auto;
    if (!boat || !hasCompass()) {
      this.end();
      return 0;
    }
    const at = toMetres(boat);
    const turned = (Math.max(0, speed) * seconds) / WIDEST;
    const aims: Aim[] = [];
    let passed: Aim | null = null;
    for (const { lat, lon } of places) {
      const to = toMetres({ lat, lon });
      const aim = direction(at, to);
      const beside = turn(aim, heading);
      const aside = Math.abs(beside);
      const known = this.aims.find((other) => other.lat === lat && other.lon === lon);
      const before: number = known && !passed ? known.allowed : Math.PI;
      const swung = known ? aside - Math.abs(turn(heading, known.direction)) : 0;
      const allowed = Math.max(ASIDE, Math.min(before, aside + SHAKES) - turned) + swung;
      let away = Math.min(known?.away ?? 0, passed?.away ?? Number.POSITIVE_INFINITY);
      if (speed > DRIVES) away = aside > allowed ? away + seconds : Math.max(0, away - 2 * seconds);
      const isNear = distance(at, to) < NEAR;
      const leeway = known && !isNear ? followLeeway(known.leeway, beside, seconds) : beginLeeway(beside);
      const next: Aim = { lat, lon, direction: aim, allowed, away, leeway };
      aims.push(next);
      passed = isNear ? next : null;
    }
    this.aims = aims;
    if (aims.length && aims.every(({ leeway }) => leeway.turned > TURNED)) this.turned = now;
    return aims.length ? Math.min(...aims.map(({ away }) => away)) : 0;
  }
}

const toMetres = ({ lat, lon }: Place): XY => AM.xy(lat, lon);
const distance = ([x0, y0]: XY, [x, y]: XY) => Math.hypot(x - x0, y - y0);
const direction = ([x0, y0]: XY, [x, y]: XY) => Math.atan2(y - y0, x - x0);

/** From one angle to another, the shorter way round. */
const turn = (from: number, to: number) => Math.atan2(Math.sin(to - from), Math.cos(to - from));
