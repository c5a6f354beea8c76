/**
 * The missions' objects, as the whole app sees them: what is planned and under way, and what can be asked. Each is filled
 * in by its own file.
 */

import type { LatLon } from "../base/geo";
import { operation } from "../base/operation";
import { Auto, type Release } from "../boat/auto";
import type { BoatBattery, BoatStatus } from "../boat/status";
import type { Pin } from "../pins/pin";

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
  /** The selected corner, −1 for none. */
  _sel: -1,
  /** Enters a mode; the same one again leaves it. */
  begin: operation((_mode: EditorMode): void => {}),
  end: operation((_cancel: boolean): void => {}),
  ok: operation((): Promise<void> => Promise.resolve()),
  tap: operation((_point: CanvasPoint): void => {}),
  /** Takes hold of what lies under the finger: the way from the finger to it, null for nothing. */
  grab: operation((_point: CanvasPoint): CanvasPoint | null => null),
  drag: operation((_point: CanvasPoint, _offset: CanvasPoint): void => {}),
  /** Brings the editor's bar up to date. */
  txt: operation((): void => {}),
};

export interface GoTarget extends Place {
  note: string;
  /** The pin that the boat is sent to. */
  pin?: Pin;
}

/** Trips of the boat to a point. What sends the boat is null while there is nothing that could. */
export const Go = {
  target: null as GoTarget | null,
  /** The trip under way. */
  run: null as { t: GoTarget } | null,
  open: null as ((pin: Pin) => void) | null,
  quick: null as ((pin: Pin) => void) | null,
  tick: operation((_status: BoatStatus): void => {}),
  onFired: operation((_release: Release): void => {}),
  finish: operation((): void => {}),
};

/** Watches over the way home. */
export const Guard = {
  linkLost: operation((): void => {}),
  linkBack: operation((): void => {}),
};

/** The point that the boat comes home to. */
export const Home = {
  /** The boat has its home; or one is saved for this place, and the boat doesn't know it yet. */
  ready: operation((): boolean => Auto.homePt !== null || Auto.st?.home === true),
  saved: operation((): boolean => false),
  check: operation((_force?: boolean): void => {}),
  /** The boat has told its home. */
  confirmed: operation((_home: Place): void => {}),
  /** Asks, and writes it into the boat. */
  set: operation((_lat: number, _lon: number): void => {}),
};

/** How the boat comes home: straight, in an arc, or by the angler's own route. */
export const Back = {
  mode: operation((): "classic" | "arc" | "route" => "classic"),
  /** The own route that belongs to a home, null for none. */
  route: operation((_home: Place): Place[] | null => null),
};

export interface NoGoZone {
  id: string;
  name: string;
  pts: LatLon[];
}

/** Areas that the boat keeps out of. */
export const Zones = {
  list: [] as NoGoZone[],
  watch: operation((_lat: number, _lon: number): void => {}),
};

/** A scan that was broken off, and the mission that ran last. */
export const MissionStore = {
  offer: operation((): void => {}),
  get: operation((): { wps: unknown[] } | null => null),
};
export const LastMission = {
  get: operation((): { wps: unknown[] } | null => null),
  run: operation((): Promise<void> => Promise.resolve()),
};

/** Epoch ms, latitude, longitude, quality (0 good to 3 lost), then what it was judged by. */
export type RideLogEntry = [t: number, la: number, lo: number, quality: number, ...rest: number[]];

/** The day's quality of the link, along the boat's way. */
export const RideLog = {
  a: [] as RideLogEntry[],
  add: operation((): void => {}),
  lost: operation((): void => {}),
};

/** What the battery is good for. */
export const QLMBat = {
  /** Percent a kilometre. */
  rate: operation((): number => 100 / 22.4),
  bat: operation((_battery: BoatBattery): void => {}),
  pos: operation((_lat: number, _lon: number): void => {}),
};
