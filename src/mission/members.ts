/**
 * The missions' objects, as the whole app sees them: what is planned and under way, and what can be asked. Each is filled
 * in by its own file.
 */

import type { Pin } from "../app/pin";
import type { LatLon } from "../base/geo";
import { news, operation } from "../base/operation";
import { Auto, type MissionKind, type Release } from "../boat/auto";
import { Course, type Trip } from "../boat/course";
import type { Waypoint } from "../boat/frames";
import type { BoatBattery, BoatStatus } from "../boat/status";

export interface Place {
  lat: number;
  lon: number;
}

export type EditorMode = "area" | "poly" | "route" | "zone" | "back" | "goto" | "home";

/** A point of the boat's map in canvas pixels. */
export type CanvasPoint = [x: number, y: number];

/** The editor of the boat's map: one mode at a time, null for none. */
export const Ed = {
  mode: null as EditorMode | null,
  /** The corners or points being drawn, and the home being placed. */
  pts: null as Place[] | null,
  home: null as Place | null,
  /** The selected corner, −1 for none, and how far the stripes of a polygon are turned, in radians. */
  _sel: -1,
  th: 0,
  /** Enters a mode; the same one again leaves it. */
  begin: operation("Ed.begin", (_mode: EditorMode): void => {}),
  end: operation("Ed.end", (_cancel: boolean): void => {}),
  ok: operation("Ed.ok", (): Promise<void> => Promise.resolve()),
  tap: operation("Ed.tap", (_point: CanvasPoint): void => {}),
  /** Takes hold of what lies under the finger: the way from the finger to it, null for nothing. */
  grab: operation("Ed.grab", (_point: CanvasPoint): CanvasPoint | null => null),
  drag: operation("Ed.drag", (_point: CanvasPoint, _offset: CanvasPoint): void => {}),
  /** Brings the editor's bar up to date. */
  txt: operation("Ed.txt", (): void => {}),
  /** Plans the stripes of the drawn polygon anew. */
  polyGen: operation("Ed.polyGen", (): void => {}),
};

export interface GoTarget extends Place {
  note: string;
  /** The pin that the boat is sent to. */
  pin?: Pin;
}

/** Trips of the boat to a point. What it does there is chosen in the dialog `apGo`. */
export const Go = {
  target: null as GoTarget | null,
  /** The trip that the boat is on. */
  get run(): Trip | null {
    return Course.trip;
  },
  /** Opens the dialog for a spot, or for any other place. */
  open: operation("Go.open", (_pin: Pin): void => {}),
  openAt: operation("Go.openAt", (_place: Place): void => {}),
  /** Opens it for the target as it is, with the choices as they are. */
  show: operation("Go.show", (): void => {}),
  /** Sends the boat to a spot as the last time; asks before. */
  quick: operation("Go.quick", (_pin: Pin): void => {}),
  /** Sends the boat to the target; true when it has set off. The word skips the question. */
  send: operation("Go.send", (_confirmed?: boolean): Promise<boolean> => Promise.resolve(false)),
  /** Drops the target; a trip under way goes on. */
  cancel: operation("Go.cancel", (): void => {}),
  hide: operation("Go.hide", (): void => {}),
  /** Brings the target's figures up to date. */
  info: operation("Go.info", (): void => {}),
  msg: operation("Go.msg", (_text: string): void => {}),
  tick: operation("Go.tick", (_status: BoatStatus): void => {}),
  onFired: operation("Go.onFired", (_release: Release): void => {}),
  /** The boat has left this trip: it has done it, or was stopped or called away. */
  finish: news<[trip: Trip]>(),
};

/** Watches over the way home. */
export const Guard = {
  /** The boat is called home before its battery falls below so many percent; 0 for never. */
  res: operation("Guard.res", (): number => 8),
  /** A mission has taken the boat away, and it isn't on its way back. */
  busy: operation("Guard.busy", (): boolean => false),
  /** Looks after battery and link; runs every 2 s. */
  check: operation("Guard.check", (): void => {}),
  /** Calls the boat home now. */
  go: operation("Guard.go", (): void => {}),
  linkLost: operation("Guard.linkLost", (): void => {}),
  linkBack: operation("Guard.linkBack", (): void => {}),
};

/**
 * Who sets the home, as the callers say it: the angler by hand, the home saved for this place, the boat that lies beside the
 * tablet, the simulator.
 */
export type HomeReason = "rucne" | "ulozeny" | "tablet10" | "sim";

/** The point that the boat comes home to. */
export const Home = {
  /** The boat's home is one that the app knows at this place. */
  ready: operation("Home.ready", (): boolean => Auto.hasHome),
  /** Where the angler is, and the home that belongs there; null when unknown. */
  ref: operation("Home.ref", (): Place | null => null),
  saved: operation("Home.saved", (): Place | null => null),
  /** A boat beside the tablet gets a home by itself, until the angler has set one by hand. */
  automatic: operation("Home.automatic", (): boolean => true),
  /** Keeps the boat's home in line with the one of this place; at once when forced. */
  check: operation("Home.check", (_force?: boolean): void => {}),
  /** Tells how the boat gets its home, and tries again at once. Always false: so the caller may refuse. */
  need: operation("Home.need", (): false => false),
  /** The boat has told its home. */
  confirmed: operation("Home.confirmed", (_home: Place): void => {}),
  /** Writes it into the boat; without a reason it asks before. */
  set: operation("Home.set", (_lat: number, _lon: number, _reason?: HomeReason): void => {}),
};

export type WayBack = "classic" | "arc" | "route";

/** How the boat comes home: straight, in an arc, or by the angler's own route. */
export const Back = {
  mode: operation("Back.mode", (): WayBack => "classic"),
  /** The own route that belongs to a home, null for none. */
  route: operation("Back.route", (_home: Place): readonly Place[] | null => null),
  /** Keeps an own route for a home, and chooses it; false when there is no room for it. */
  save: operation("Back.save", (_home: Place, _pts: readonly Place[]): boolean => false),
  /**
   * Points of an arc that begins in the direction `heading` (east, north; the boat's own when left out) and ends with home
   * straight ahead; null where there is none.
   */
  arc: operation(
    "Back.arc",
    (_from: Place, _home: Place, _heading?: [number, number] | null): Place[] | null => null,
  ),
  /** The whole way from the boat through an arc or the own route to its home; null when there is none. */
  build: operation("Back.build", (_way: WayBack, _home: Place): Waypoint[] | null => null),
};

export interface NoGoZone {
  /** When it was drawn, epoch ms. */
  id: number;
  name: string;
  pts: LatLon[];
}

/** Areas that the boat keeps out of. */
export const Zones = {
  list: [] as NoGoZone[],
  /** False when there is no room for the list. */
  save: operation("Zones.save", (): boolean => false),
  /** The zone at a place, null for none. */
  at: operation("Zones.at", (_lat: number, _lon: number): NoGoZone | null => null),
  /** Why the boat may not go this way, from where it is now; empty when it may. */
  routeBad: operation("Zones.routeBad", (_wps: readonly Waypoint[]): string => ""),
  /** Says that no point can be placed in a zone. */
  deny: operation("Zones.deny", (): void => {}),
  watch: operation("Zones.watch", (_lat: number, _lon: number): void => {}),
  /** Opens the list of zones. */
  dlg: operation("Zones.dlg", (): void => {}),
};

/** A scan that was broken off, and the mission that ran last. */
export interface MissionRecord {
  wps: Waypoint[];
  /** The last waypoint reached, −1 for none, and how many were left out when the rest was sent. */
  idx: number;
  off: number;
  t: number;
  /** The boat still has this route, and may be following it. */
  begun: boolean;
}
export const MissionStore = {
  /** Keeps how far the scan has come. */
  save: operation("MissionStore.save", (): void => {}),
  get: operation("MissionStore.get", (): MissionRecord | null => null),
  /** The boat has another route now. */
  leave: operation("MissionStore.leave", (): void => {}),
  /** After another start of the page: the boat has reported this waypoint, so it may still be scanning. */
  takeUp: operation("MissionStore.takeUp", (_reported: number): void => {}),
  clear: operation("MissionStore.clear", (): void => {}),
  /** Offers to finish the mission, when there is one and a boat. */
  offer: operation("MissionStore.offer", (): void => {}),
};
export interface LastMissionRecord {
  wps: Waypoint[];
  mission: Exclude<MissionKind, null>;
  t: number;
}
export const LastMission = {
  /** Keeps the mission that has just been started. */
  save: operation("LastMission.save", (): void => {}),
  get: operation("LastMission.get", (): LastMissionRecord | null => null),
  run: operation("LastMission.run", (): Promise<void> => Promise.resolve()),
};

/** Epoch ms, latitude, longitude, quality (0 good to 3 lost), then what it was judged by. */
export type RideLogEntry = [t: number, la: number, lo: number, quality: number, ...rest: number[]];

/** The day's quality of the link, along the boat's way. */
export const RideLog = {
  a: [] as RideLogEntry[],
  add: operation("RideLog.add", (): void => {}),
  lost: operation("RideLog.lost", (): void => {}),
};

/** What a way costs, there and back: kilometres, percent of the battery, and what it has now and afterwards (NaN unknown). */
export interface BatteryPlan {
  km: number;
  pct: number;
  now: number;
  after: number;
}

/** Percent a kilometre, until something is learned: a full battery lasts 22.4 km. */
const USUAL_RATE = 100 / 22.4;

/** What the battery is good for. */
export const QLMBat = {
  def: USUAL_RATE,
  /** Kilometres since the start of the app. */
  odo: 0,
  /** Percent a kilometre, and whether that was learned from this boat. */
  rate: operation("QLMBat.rate", (): number => USUAL_RATE),
  learned: operation("QLMBat.learned", (): boolean => false),
  /** The cost of a route with the way to it and home; null without a route. */
  plan: operation("QLMBat.plan", (_wps: readonly Waypoint[]): BatteryPlan | null => null),
  /** Ends a question when the battery may not be enough; else empty. */
  warn: operation("QLMBat.warn", (_plan: BatteryPlan | null): string => ""),
  bat: operation("QLMBat.bat", (_battery: BoatBattery): void => {}),
  pos: operation("QLMBat.pos", (_lat: number, _lon: number): void => {}),
};
