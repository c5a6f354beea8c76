/**
 * What is planned for the boat, and what it is doing: the one record of both. Only the steps in here change it, each named
 * after what has happened; everybody may read it. What the boat itself tells isn't repeated: on its way it may stand, paused.
 */

import type { Pin } from "../app/pin";
import type { LatLon } from "../base/geo";
import type { MissionKind, Release } from "./auto";
import type { Waypoint } from "./frames";

type Route = readonly Waypoint[];

interface Sent {
  readonly route: Route;
  /** Where in the route the boat begins to count its waypoints: it may have only the rest of them. */
  readonly offset: number;
  /** Index of the last waypoint that the boat has reached, −1 for none. */
  readonly reached: number;
}

export interface Scan extends Sent {
  readonly kind: "scan";
}

export interface GoTarget extends LatLon {
  note: string;
  /** The pin that the boat is sent to. */
  pin?: Pin;
}

/** Where to, whether home afterwards, which releases are still awaited, and since when there has been nothing left to do there. */
export interface Trip extends Sent {
  readonly kind: "goto";
  readonly t: GoTarget;
  readonly comesHome: boolean;
  readonly expect: ReadonlySet<Release>;
  readonly t0: number | null;
}

interface WayHome extends Sent {
  readonly kind: "home";
  /** Percent that its battery had when that called the boat; null when something else did. */
  readonly battery: number | null;
}

export type Way = Scan | Trip | WayHome;

/**
 * "free": nothing that the app knows of. "cut off": the boat has a part of a route, and can't go on with that. "sending": it
 * is getting this way, and may still be on another one. "stopped": it was told to stand, or the angler steers it by hand; it
 * could go on. "done": it has come to the end, and stays there. `before` is what it was on when it got the other way.
 */
export type Doing =
  | { readonly is: "free"; readonly way: null }
  | { readonly is: "cut off"; readonly way: null; readonly part: Way; readonly before: Way | null }
  | { readonly is: "sending"; readonly way: Way; readonly before: Way | null }
  | { readonly is: "under way" | "stopped" | "done"; readonly way: Way };

let plan: Route = [];
let doing: Doing = { is: "free", way: null };

/** Gives what the boat was doing until now: whoever followed that has to end it. */
function change(next: Doing): Doing {
  const before = doing;
  doing = next;
  return before;
}

export const Course = {
  /** The scan that the angler has drawn. The boat may be on another way meanwhile. */
  get plan(): Route {
    return plan;
  },
  get doing(): Doing {
    return doing;
  },
  /** What somebody has to watch over: the boat is on this way, or is just getting it. */
  get way(): Way | null {
    return doing.is === "under way" || doing.is === "sending" ? doing.way : null;
  },
  get scan(): Scan | null {
    return doing.is === "under way" && doing.way.kind === "scan" ? doing.way : null;
  },
  get trip(): Trip | null {
    return doing.is === "under way" && doing.way.kind === "goto" ? doing.way : null;
  },
  /** What a boat that was told to stand may still be driving, when it hasn't heard that. */
  get left(): readonly Way[] {
    if (doing.is === "stopped") return [doing.way];
    return doing.is === "cut off" ? [doing.part, ...(doing.before ? [doing.before] : [])] : [];
  },
  /** The scan that the boat has begun: it is on it, or could go on with it. */
  get begun(): Scan | null {
    if (doing.is !== "under way" && doing.is !== "stopped") return null;
    return doing.way.kind === "scan" ? doing.way : null;
  },

  /** Another scan was drawn, or none is left. */
  planned(route: Route): void {
    plan = route;
    if (doing.is === "done" && doing.way.kind !== "goto") change({ is: "free", way: null });
  },
  /** From the first frame on the boat has another route, or a part of one. */
  sending: (way: Way) => change({ is: "sending", way, before: doing.way }),
  /** What is left of this way will never be sent. */
  cutOff(way: Way): void {
    if (doing.is === "sending" && doing.way === way) cutOff(doing);
  },
  setOff: (way: Way) => change({ is: "under way", way }),

  /**
   * The boat counts the waypoints of what was sent to it; on a way that nobody has sent it begins anew. One that was stopped
   * may still reach its next.
   */
  reached(count: number): void {
    if (doing.is !== "under way" && doing.is !== "stopped") return;
    const { way } = doing;
    const reached = count + way.offset;
    if (reached > way.reached && reached < way.route.length) change({ ...doing, way: { ...way, reached } });
  },
  /** Something was released at `t`. One that was stopped may still be on its way, and do that. */
  released(release: Release, t: number): void {
    if ((doing.is !== "under way" && doing.is !== "stopped") || doing.way.kind !== "goto") return;
    const expect = new Set(doing.way.expect);
    expect.delete(release);
    change({ is: doing.is, way: { ...doing.way, expect, t0: expect.size ? null : t } });
  },
  /** The boat is at its target, with nothing left to do there, since `t`. */
  waits(t: number): void {
    const { trip } = Course;
    if (trip) change({ is: "under way", way: { ...trip, t0: t } });
  },

  stopped(): Doing {
    if (doing.is === "under way") return change({ is: "stopped", way: doing.way });
    if (doing.is === "sending") return cutOff(doing);
    return doing.is === "done" ? change({ is: "free", way: null }) : doing;
  },
  goesOn(): void {
    if (doing.is === "stopped") change({ is: "under way", way: doing.way });
  },
  /** Called, at the end of a trip, or by its own emergency return. */
  comesHome: (route: Route, offset?: number, battery?: number | null) =>
    change({ is: "under way", way: wayHomeBy(route, offset, battery) }),
  /** At the end of its way the boat stays. */
  done: () => (doing.way ? change({ is: "done", way: doing.way }) : doing),
  isHome: () => change({ is: "done", way: wayHomeBy([]) }),
};

const cutOff = ({ way, before }: Extract<Doing, { is: "sending" }>) =>
  change({ is: "cut off", way: null, part: way, before });

/** What is left of a way. */
export const restOf = ({ route, reached }: Way): Route => route.slice(reached + 1);

/** A scan of this route, or of what is left of it from a waypoint on. */
export const scanOf = (route: Route, from = 0): Scan => ({
  kind: "scan",
  route,
  offset: from,
  reached: from - 1,
});

export const wayHomeBy = (route: Route, offset = 0, battery: number | null = null): WayHome => ({
  kind: "home",
  battery,
  route,
  offset,
  reached: -1,
});

/** What the app calls the mission. A boat that has done its trip is still out there. */
export function missionOf(): MissionKind {
  if (doing.is === "sending" || doing.is === "under way") return doing.way.kind;
  if (doing.is === "done") return doing.way.kind === "goto" ? "goto" : null;
  return plan.length ? "scan" : null;
}

/** There is a way that the boat is on, or was stopped on. */
export const hasMore = () => doing.is === "under way" || doing.is === "stopped";

/** A mission has taken the boat away. One that has done its trip is still out there. */
export const isAway = () => Course.way !== null || (doing.is === "done" && doing.way.kind === "goto");

/** It is away, and not on its way back. */
export const isSentOut = () => isAway() && Course.way?.kind !== "home";
