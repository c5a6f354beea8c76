/** The simulated boat. */

import type { FixReport } from "../live/feed";
import { newBoat } from "./boat";

/** Something hard on the bottom: where, how high and how wide, in metres. */
interface SimSnag {
  x: number;
  y: number;
  h: number;
  r: number;
}

interface SimFish {
  x: number;
  y: number;
  /** How deep it swims, as a share of the depth. */
  f: number;
  /** m/s. */
  vx: number;
  vy: number;
  /** Height of its echo in samples. */
  s: number;
}

/** The pings of a real recording, by where they were taken. */
export interface SimReference {
  /** Byte → amplitude, and metres per sample. */
  dec: Float32Array;
  bin: number;
  cols: { la: number; lo: number; a: Uint8Array }[];
  /** Squares of `cell` metres, each with the indices of its pings; positions of all pings in the simulation's metres. */
  cell: number;
  grid: Map<number, number[]>;
  X: Float32Array;
  Y: Float32Array;
}

/** What the sonar has seen at `t`. */
export interface FeedItem {
  t: number;
  o: FixReport;
  col: Float32Array;
}

export const Sim = {
  ...newBoat(Number.NaN, Number.NaN),
  /** Simulated seconds in a real one. */
  k: 10,
  /** Key of the recording that serves as the bottom, when no stored one has its number. */
  refKey: "live:1793352672885",
  /** Where the boat was put into the water: origin of the simulation's metres. */
  lat0: Number.NaN,
  lon0: Number.NaN,
  snags: [] as SimSnag[],
  fish: [] as SimFish[],
  ref: null as SimReference | null,
  /** What the feed holds back, and until when, by `steadyNow`. */
  q: [] as FeedItem[],
  qT: 0,
};
