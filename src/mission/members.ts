/** What the boat's link asks of the missions and their guards. Each object is filled in by its own file. */

import { operation } from "../base/operation";
import { Auto, type Release } from "../boat/auto";
import type { BoatBattery, BoatStatus } from "../boat/status";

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
  confirmed: operation((_home: { lat: number; lon: number }): void => {}),
};

/** Areas that the boat keeps out of. */
export const Zones = {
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

/** The day's quality of the link. */
export const RideLog = {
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

/** A trip to a point, as it follows the boat. */
export const GoTrip = {
  tick: operation((_status: BoatStatus): void => {}),
  onFired: operation((_release: Release): void => {}),
  finish: operation((): void => {}),
};
