/**
 * The live recorder, as the whole app sees it: what the sonar and its position tell while a measurement runs. Each
 * operation is performed by the file named above it.
 */

import { operation } from "../base/operation";
import type { PinKind } from "../pins/store";
import type { DepthGrid } from "../scan/grid";
import type { DepthRow, LoadedScan } from "../scan/records";
import type { FixReport, LivePacket } from "./feed";
import { readEchoSettings } from "./settings";

/** What is known of the boat's place. Degrees, metres, °C and km/h; missing or NaN while it has never come. */
export interface LiveFix {
  la: number;
  lo: number;
  d?: number;
  temp?: number;
  spd?: number;
  hdg?: number;
  sats?: number;
  /** Quality of the position, 0 for none. */
  fix?: number;
  /** When the last position came, by `steadyNow`. */
  tPos?: number;
  /** When the last position and the last depth came as NMEA, epoch ms. */
  tNm?: number;
  tD?: number;
}

export type FishSize = "S" | "M" | "L";

/** A fish, by its bin in the column and its depth in metres. */
export interface FishMark {
  r: number;
  sz: FishSize;
  dep: number;
}

/** One ping of the live sonar, ready to be painted. */
export interface EchoColumn {
  /** `ECHO_BINS` strengths from the surface down to `maxD` metres. */
  fv: Uint8Array;
  maxD: number;
  t: number;
  la?: number;
  lo?: number;
  /** Depth by the boat's figures, and the bottom in the picture; metres. */
  d?: number;
  bd?: number;
  /** How hard the bottom is, NaN when unknown. */
  hard: number;
  /** The sonar's cone, when it has just changed; else 0. */
  beam: number;
  /** Kind of the pin that was set here. */
  mark?: PinKind;
  fish?: FishMark;
}

export const Live = {
  /** Measuring runs, recording or not. */
  on: false,
  /** It only shows what the sonar sees. */
  preview: false,
  /** The data come from the simulator. */
  sim: false,

  /** The recording: its key in the scan store, its number as it is shown, how many samples it took over from before. */
  key: null as string | null,
  num: "–",
  cont: 0,
  rows: [] as DepthRow[],
  last: null as LiveFix | null,
  /** The recording as the map has it, and the grid of it alone while the boat mode is open. */
  scan: null as LoadedScan | null,
  S2: null as DepthGrid | null,
  /** `S2` holds what the bottom map hasn't. */
  _dirty: false,
  /** When the user last touched the bottom map, epoch ms. */
  _mapT: 0,

  /** What the sonar has shown, the newest column last, and by how many columns the picture is scrolled back. */
  hist: [] as EchoColumn[],
  eoff: 0,
  /** Metres that the picture shows: by itself, and as two fingers have set it, from `fixO` down; 0 for not set. */
  echoMaxD: 3,
  fixD: 0,
  fixO: 0,
  /** The bottom in the picture, in metres, and when it was seen there. */
  ebd: Number.NaN,
  ebdT: 0,
  set: readEchoSettings({}),

  // intake.ts: without a time they are of now
  fix: operation("Live.fix", (_report: FixReport, _t?: number): void => {}),
  nmea: operation("Live.nmea", (_text: string, _t?: number): void => {}),
  /** Takes what the shell has from the boat. */
  batch: operation("Live.batch", (_packets: LivePacket[]): void => {}),

  // pings.ts
  sonar: operation("Live.sonar", (_frame: string, _t: number): void => {}),
  sonarCol: operation("Live.sonarCol", (_column: string, _t: number): void => {}),
  drawEchoCol: operation("Live.drawEchoCol", (_ping: Float32Array | Uint16Array, _t?: number): void => {}),

  // downscan.ts
  dsCol: operation("Live.dsCol", (_column: string, _t: number): void => {}),
  dsRaw: operation("Live.dsRaw", (_packet: string, _t: number): void => {}),

  // recording.ts: shows what the sonar sees, without recording; or records. Both need a live source.
  start: operation("Live.start", (_preview: boolean): void => {}),
  record: operation("Live.record", (): Promise<void> => Promise.resolve()),
  /** Ends the measuring, and saves what was recorded. */
  stop: operation("Live.stop", (): Promise<unknown> => Promise.resolve()),

  // build.ts: brings what was recorded so far onto the map; with `force` at once
  build: operation("Live.build", (_force?: boolean): void => {}),
  merge: operation("Live.merge", (): void => {}),
};
