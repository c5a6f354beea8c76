/** What the boat measures, as the whole app sees it: written by the live recorder, read by everyone. */

import type { PinKind } from "../app/pin";
import type { DepthGrid } from "../scan/grid";
import type { DepthRow, LoadedScan } from "../scan/records";

/** The live feed's last figures, in degrees, metres, °C and km/h; missing or NaN until they first come. */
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
  /** Measuring only shows what the sonar sees, and records nothing. */
  preview: false,
  get recording(): boolean {
    return Live.on && !Live.preview;
  },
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
  /** `S2` has changed since the bottom map was drawn. */
  _dirty: false,
  /** When the user last touched the bottom map, epoch ms. */
  _mapT: 0,

  /** What the sonar has shown, the newest column last, and by how many columns the picture is scrolled back. */
  hist: [] as EchoColumn[],
  eoff: 0,
  /** Depth range of the picture in metres: automatic, and as set by two fingers, from `fixO` down (0 for not set). */
  echoMaxD: 3,
  fixD: 0,
  fixO: 0,
  /** Depth of the bottom as found in the picture, in metres, and when. */
  ebd: Number.NaN,
  ebdT: 0,
};

/** Key of the running recording. Null until it knows whether it continues an earlier one: only then it gets its number. */
export const runningKey = () => (Live.recording && Number(Live.num) ? Live.key : null);

/** Whether the recording with this key is still running. */
export const isBeingRecorded = (key: string) => Live.on && key === Live.key;

/** The depth under the boat in metres; NaN while it is unknown. */
export function liveDepth(): number {
  const depth = Live.last?.d ?? 0;
  return depth > 0 && Number.isFinite(depth) ? depth : Number.NaN;
}
