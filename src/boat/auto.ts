/** The boat and its autopilot, as the whole app sees it: what is known of it. */

import type { LatLon } from "../base/geo";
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
  /** The boat is a simulated one, and `pace` times as fast as a real one. */
  simulated: false,
  pace: 1,
  /** The boat's last status, battery and position. */
  st: null as BoatStatus | null,
  bat: null as BoatBattery | null,
  boat: null as BoatPosition | null,
  /** Where a real boat was when its link broke. */
  lastSeen: null as BoatPosition | null,
  /** The boat's own home point. */
  homePt: null as LatLon | null,
  /**
   * When a real boat's link broke, when the last status came, the answer time in ms, since when a request waits (0 for none),
   * and the requests and answers since the last count of losses. Moments are by `steadyNow`.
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

  /** The boat's last known position. */
  get lastPosition(): BoatPosition | null {
    return Auto.boat ?? Auto.lastSeen;
  },
  /** True also when only the boat knows where its home is. */
  get hasHome(): boolean {
    return Auto.st?.home === true || Auto.homePt !== null;
  },

  /** Raised by every stop and every new order. Code that has waited for something compares it afterwards. */
  stops: 0,

  /** What the planned route costs, in one line. */
  _estTxt: "",
  /** Continues a route upload when the boat has acknowledged a frame; null when none is under way. */
  _rq: null as (() => void) | null,
};
