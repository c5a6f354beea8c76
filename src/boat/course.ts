/**
 * What is planned for the boat, and what it is doing. All code may read this record, but only the functions in here change it;
 * each is named after what has happened. The boat's own status isn't repeated: a boat "under way" may be paused.
 */

import type { Pin } from "../app/pin";
import type { LatLon } from "../base/geo";
import type { MissionKind, Release } from "./auto";
import { BoatCmd, type Waypoint } from "./frames";

type Route = readonly Waypoint[];

interface Sent {
  readonly route: Route;
  /** Index in the route of the first waypoint that was sent: the boat may have got only the rest. */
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
  /** The boat was sent there. */
  isSent?: boolean;
}

/** Target, whether the boat comes home afterwards, releases still awaited, and since when nothing is left to do there. */
export interface Trip extends Sent {
  readonly kind: "goto";
  readonly t: GoTarget;
  readonly comesHome: boolean;
  readonly expect: ReadonlySet<Release>;
  readonly t0: number | null;
}

interface WayHome extends Sent {
  readonly kind: "home";
  /** The boat's battery in percent if a low battery was why it was called home, else null. */
  readonly battery: number | null;
}

export type Way = Scan | Trip | WayHome;

/**
 * - "free": the app knows of no mission.
 * - "sending": a new way is being uploaded; the boat may still drive the one `before`.
 * - "cut off": the upload broke off, and the boat can't drive the `part` that it has.
 * - "stopped": the boat was told to stand, or the angler steers it by hand. It could go on.
 * - "done": the boat has come to the end of its way, and stays there.
 */
export type Doing =
  | { readonly is: "free"; readonly way: null }
  | { readonly is: "cut off"; readonly way: null; readonly part: Way; readonly before: Way | null }
  | { readonly is: "sending"; readonly way: Way; readonly before: Way | null }
  | { readonly is: "under way" | "stopped" | "done"; readonly way: Way };

let plan: Route = [];
let doing: Doing = { is: "free", way: null };
/** The route of the last scan that was finished. */
let finished: Route | null = null;

/** Returns what the boat was doing until now, for the caller to end (`endFollowing`). */
function change(next: Doing): Doing {
  const before = doing;
  doing = next;
  return before;
}

export const Course = {
  /** The route of the scan that the angler has drawn. The boat may be on another way. */
  get plan(): Route {
    return plan;
  },
  get doing(): Doing {
    return doing;
  },
  /** The way that the boat is on, or that is being uploaded. */
  get way(): Way | null {
    return doing.is === "under way" || doing.is === "sending" ? doing.way : null;
  },
  get scan(): Scan | null {
    return doing.is === "under way" && doing.way.kind === "scan" ? doing.way : null;
  },
  get trip(): Trip | null {
    return doing.is === "under way" && doing.way.kind === "goto" ? doing.way : null;
  },
  /** The ways that a stopped boat may still be driving if it hasn't heard its stop. */
  get left(): readonly Way[] {
    if (doing.is === "stopped") return [doing.way];
    return doing.is === "cut off" ? [doing.part, ...(doing.before ? [doing.before] : [])] : [];
  },
  /** The scan that the boat is on, or was stopped on. */
  get begun(): Scan | null {
    if (doing.is !== "under way" && doing.is !== "stopped") return null;
    return doing.way.kind === "scan" ? doing.way : null;
  },

  /** The angler has drawn another scan, or dropped his plan. */
  planned(route: Route): void {
    plan = route;
    if (doing.is === "done" && doing.way.kind !== "goto") change({ is: "free", way: null });
  },
  /** The upload begins: from its first frame on the boat's old route is lost. */
  sending: (way: Way) => change({ is: "sending", way, before: doing.way }),
  /** The upload of this way has ended without its start. */
  cutOff(way: Way): void {
    if (doing.is === "sending" && doing.way === way) cutOff(doing);
  },
  setOff: (way: Way) => change({ is: "under way", way }),

  /**
   * The boat has reported a waypoint; `count` is its index in what was sent. A boat that was told to stop may still reach its
   * next one.
   */
  reached(count: number): void {
    if (doing.is !== "under way" && doing.is !== "stopped") return;
    const { way } = doing;
    const reached = count + way.offset;
    if (reached > way.reached && reached < way.route.length) change({ ...doing, way: { ...way, reached } });
  },
  /** Something was released at `t`. A boat that was told to stop may still do that. */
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
  /** The boat was called home, has finished a trip, or comes by its own emergency return. */
  comesHome: (route: Route, offset?: number, battery?: number | null) =>
    change({ is: "under way", way: wayHomeBy(route, offset, battery) }),
  /** The boat has come to the end of its way, and stays there. */
  done(): Doing {
    if (doing.way?.kind === "scan") finished = doing.way.route;
    return doing.way ? change({ is: "done", way: doing.way }) : doing;
  },
  isHome: () => change({ is: "done", way: wayHomeBy([]) }),
};

const cutOff = ({ way, before }: Extract<Doing, { is: "sending" }>) =>
  change({ is: "cut off", way: null, part: way, before });

export const restOf = ({ route, reached }: Way): Route => route.slice(reached + 1);

/** The boat comes home on this way, also once it has reached the last waypoint. */
export const leadsHome = ({ kind, route }: Way) => kind === "home" || route.at(-1)?.action === BoatCmd.HOME;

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

export const isScanning = () => Course.scan !== null;

/** The boat gets the planned scan, is on it, or could go on with it. */
export const isPlanBegun = () => doing.is !== "done" && doing.way?.route === plan;

/** The boat has finished the planned scan, whatever it does now. */
export const isPlanDone = () => finished === plan && !isPlanBegun();

/** Index of the last waypoint of the planned scan that the boat has reached, −1 for none. */
export const reachedInPlan = () => (Course.begun?.route === plan ? Course.begun.reached : -1);

/** The points that the boat follows on its way home; null when it comes straight home, or is on another way. */
export function pointsHome(): Route | null {
  const { way } = Course;
  return way?.kind === "home" && way.route.length > 1 ? way.route : null;
}

/** The kind of mission, null for none. A boat that has done its trip is still out there. */
export function currentMission(): MissionKind {
  if (doing.is === "sending" || doing.is === "under way") return doing.way.kind;
  if (doing.is === "done") return doing.way.kind === "goto" ? "goto" : null;
  return plan.length ? "scan" : null;
}

/** The boat is on a way, or was stopped on one. */
export const hasMore = () => doing.is === "under way" || doing.is === "stopped";

/** The boat is on a mission, or waits at the target of a finished trip. */
export const isAway = () => Course.way !== null || (doing.is === "done" && doing.way.kind === "goto");

/** The boat is away, and not on its way back. */
export const isSentOut = () => isAway() && Course.way?.kind !== "home";
