/** The boat and its autopilot, as the whole app sees it: what is known of it. */

import type { LatLon } from "../base/geo";
import { Course, missionOf } from "./course";
import type { Waypoint } from "./frames";
import type { BoatBattery, BoatStatus } from "./status";

export interface BoatPosition extends LatLon {
  t: number;
  /** "tcp" from the boat's status, "nmea" from the live feed. */
  src?: string;
}

/** How good the link is. */
export type LinkQuality = "ok" | "warn" | "bad";

export type MissionKind = "scan" | "goto" | "home" | null;

/** A drawn scan area: two corners in metres of a frame that is turned by `th`; the second one is missing while drawing. */
export interface ScanRect {
  th: number;
  a: [number, number];
  b: [number, number] | null;
}

/** Left hopper, right hopper, hooks: in the order in which the boat empties them. */
export const releases = ["L", "R", "H"] as const;
export type Release = (typeof releases)[number];

export const Auto = {
  /** The link: up, allowed to connect by itself, an attempt is under way. */
  connected: false,
  auto: true,
  _try: false,
  /** It is a simulated one, and lives so many times as fast as a real one. */
  simulated: false,
  pace: 1,
  /** The last that the boat has told. */
  st: null as BoatStatus | null,
  bat: null as BoatBattery | null,
  boat: null as BoatPosition | null,
  /** Where a real one was when its link broke. */
  lastSeen: null as BoatPosition | null,
  /** The boat's own home point. */
  homePt: null as LatLon | null,
  /**
   * When a real boat's link broke, when the last status came, its answer time in ms, since when a request waits (0 for none),
   * and requests and answers since the last count of losses. These times are those of `steadyNow`.
   */
  _lost: Number.NEGATIVE_INFINITY,
  _lastHb: Number.NEGATIVE_INFINITY,
  rtt: null as number | null,
  _pt: 0,
  _sent: 0,
  _rep: 0,
  /** Lost answers in percent, and what follows from them and the answer time; null before the first answer. */
  loss: 0,
  linkQ: null as LinkQuality | null,
  /** First bytes of the last status, for the diagnosis. */
  _hb: "",

  /** What the angler has switched: holding, lights, the sonar by hand, its beam in degrees. */
  hold: false,
  ledsL: null as boolean | null,
  _sonManual: false,
  _sonN: 0,
  _sonT: 0,
  beam: 47,
  boatType: "auto" as "auto" | "vuzod" | "doroz",
  boatIsDoroz: false,

  /** The autopilot panel is open. */
  active: false,
  /** The tablet's own battery, its level from 0 to 1. */
  tab: null as { level: number; charging: boolean } | null,

  /** The drawn area, and metres between its lanes. */
  rect: null as ScanRect | null,
  sp: Number.NaN,
  /** Position by status frames, smoothed speed in m/s, since when there is no fix. */
  tcpPos: null as BoatPosition | null,
  vel: Number.NaN,
  noFix: 0,

  /** Where the boat is, or was when it told that last. */
  get lastPlace(): BoatPosition | null {
    return Auto.boat ?? Auto.lastSeen;
  },
  /** The boat has a home, wherever that is. */
  get hasHome(): boolean {
    return Auto.st?.home === true || Auto.homePt !== null;
  },
  /** What is planned and what the boat is doing, as its course has it. */
  get wps(): readonly Waypoint[] {
    return Course.plan;
  },
  get mission(): MissionKind {
    return missionOf();
  },
  get scanning(): boolean {
    return Course.scan !== null;
  },
  /** The boat has begun the planned route, and could go on with it. */
  get routeSent(): boolean {
    return Course.begun?.route === Course.plan;
  },
  /** Last waypoint of the planned route that the boat has reached, −1 for none. */
  get wpIdx(): number {
    const { begun, plan } = Course;
    return begun?.route === plan ? begun.reached : -1;
  },
  /** The way home that the boat follows point by point. */
  get _retPath(): readonly Waypoint[] | null {
    const { way } = Course;
    return way?.kind === "home" && way.route.length > 1 ? way.route : null;
  },

  /** The boat has the planned route: what is chosen now counts for the next one. */
  get hasRoute(): boolean {
    return Auto.scanning || (Auto.routeSent && Auto.connected);
  },
  /** A route is under way, or could be continued: nothing may drop it. */
  get running(): boolean {
    return Auto.scanning || Auto.routeSent;
  },

  /** Raised by every stop and every new order. Whatever waits for an answer, a saving or the boat compares it afterwards. */
  stops: 0,

  /** What the planned route costs, in one line. */
  _estTxt: "",
  /** Continues a route upload when the boat has acknowledged a frame; null when none is under way. */
  _rq: null as (() => void) | null,
};
