/**
 * The large objects that several rooms build together: each is created here once, with what is known before its room has
 * filled it in. Everybody reads them at the moment of use.
 */

import { AM, type TabletFix } from "../automap/am";
import { operation } from "../base/operation";
import { Auto } from "../boat/auto";
import type { FixReport, LivePacket } from "../live/feed";
import { readEchoSettings } from "../live/settings";
import type { Pin } from "../pins/pin";

export { AM, Auto, type TabletFix };

/** The live recorder. */
export const Live = {
  /** Measuring runs, recording or not. */
  on: false,
  /** It only shows what the sonar sees. */
  preview: false,
  /** Key of the running recording in the scan store. */
  key: null as string | null,
  /** Degrees, metres, °C and km/h; NaN or missing while it has never come. */
  last: null as { la: number; lo: number; d?: number; temp?: number; spd?: number; hdg?: number } | null,
  /** What the sonar has shown, the newest column last, and by how many columns the picture is scrolled back. */
  hist: [] as { la?: number; lo?: number; d?: number }[],
  eoff: 0,
  set: readEchoSettings({}),
  /** The data come from the simulator. */
  sim: false,
  /** When the user last touched the bottom map, epoch ms. */
  _mapT: 0,
  /** Brings what was recorded so far onto the map; with `force` at once. */
  build: operation((_force?: boolean): void => {}),
  /** Something isn't on the map yet, and brings it there. */
  _dirty: false,
  merge: operation((): void => {}),
  /** Take a position with its figures, and a raw ping; without a time they are of now. */
  fix: operation((_report: FixReport, _t?: number): void => {}),
  drawEchoCol: operation((_ping: Float32Array, _t?: number): void => {}),
  /** Takes what the shell has from the boat. */
  batch: operation((_packets: LivePacket[]): void => {}),
  /** Shows what the sonar sees, without recording; or records. Both need a live source. */
  start: operation((_preview: boolean): void => {}),
  record: operation((): Promise<void> => Promise.resolve()),
  /** Ends the measuring, and saves what was recorded. */
  stop: operation((): Promise<unknown> => Promise.resolve()),
};

/** The page must not go away by itself now: the user may need STOP at any moment. */
export const isAtWork = () => Auto.connected || Auto.scanning || Live.on;

/** Trips of the boat to a point. What sends the boat is null while there is nothing that could. */
export const Go = {
  run: null as { t: { lat: number; lon: number; note: string } } | null,
  open: null as ((pin: Pin) => void) | null,
  quick: null as ((pin: Pin) => void) | null,
};
