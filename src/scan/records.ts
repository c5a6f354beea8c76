/** The plain records that carry a scan from the export file to the depth grid. Times are epoch ms, lengths metres, NaN is no value. */

/** One depth sample as read from a file or from the live feed. */
export interface DepthRow {
  t: number;
  d: number;
  la: number;
  lo: number;
  temp: number;
}

/** One prepared sample. Later steps write into the same object: it is seen by its scan, by the grid and by every view. */
export interface ScanPoint {
  t: number;
  d: number;
  la: number;
  lo: number;
  temp: number;
  /** A new time segment begins here (never on the scan's first point). */
  seg: boolean;
  /** Hardness, weed, mud thickness and second echo, from the sonar log. */
  h: number;
  w: number;
  m: number;
  e: number;
  /** Set by the merge: break before this point, first point of its scan, the scan, local position. */
  br: boolean;
  first: boolean;
  sc: LoadedScan | null;
  x: number;
  y: number;
  /** Hardness, weed and mud with the typical value at this depth taken out; then levelled. */
  hn: number;
  wn: number;
  mn: number;
  dl: number;
  hl: number;
  wl: number;
  ml: number;
  /** Track distance from the first merged point. */
  cd: number;
}

export interface PreparedScan {
  pts: ScanPoint[];
  dropGps: number;
  dropSpike: number;
  dropIdle?: number;
  temp: number;
  start: number;
}

/** One stretch of boat track inside the grid's list of points; `i0` and `i1` are both inside. */
export interface RecordedTrip {
  sc: LoadedScan | null;
  i0: number;
  i1: number;
  t0: number;
  t1: number;
  d0: number;
  maxd: number;
  x0: number;
  y0: number;
  len: number;
}

/** How to read the bytes of the samples. */
export interface SonarScale {
  /** Byte → amplitude on the 0 to 4096 scale. */
  dec: Float32Array;
  /** Metres per sample. */
  bin: number;
  max: number;
}

/** Pings in the memory, a byte array each. */
export interface Pings extends SonarScale {
  t: Float64Array;
  a: Uint8Array<ArrayBuffer>[];
}

/** Pings of which more may come. */
export type ArrivingPings = Omit<Pings, "t"> & { t: ArrayLike<number> };

/**
 * One sonar recording, or a stretch of one. A morning has 200 MB of samples: they are kept in a blob, outside of the page's
 * memory, and are read where they are needed (`scan/pings`). The log can be sent to workers as it is.
 */
export interface SonarLog extends SonarScale {
  t: Float64Array;
  /** Ping i ends at `ends[i]` in the samples. */
  ends: Uint32Array;
  samples: Blob;
}

/** An entry of the list of loaded scans. */
export interface LoadedScan {
  name: string;
  /** The name before the user's own name is worked in. */
  base?: string;
  prep: PreparedScan;
  on: boolean;
  sonar: SonarLog | null;
  num?: number;
  /** Key in the device's scan store; absent for a picked file. */
  key?: string;
  live?: boolean;
}

/** What a loader tells the import about the file that it hands over. */
export interface LoadContext {
  who?: string;
  num?: number;
  srv?: boolean;
  key?: string;
  on?: boolean;
  /** The app brings the scan by itself: everything on the map stays, also scans of another lake. */
  beside?: boolean;
}

/** What became of a file on its way to the map. */
export interface Imported {
  /**
   * "joined": a sonar recording, to the scan of its time. "refused": a longer scan of its time is on the map already.
   * "no access" to the map: the user has been told why.
   */
  result: "added" | "replaced" | "joined" | "refused" | "no access";
  /** The entry of the list that the file is in now, null for none. */
  scan: LoadedScan | null;
  /** What the user should know, empty for nothing. */
  notice: string;
}

/** Something hard that sticks out of the bottom: where, how high, and the bottom's depth there. */
export interface Snag {
  p: ScanPoint;
  h: number;
  bot: number;
}
