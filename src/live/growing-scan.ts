/**
 * A recording that grows, and is made into a scan again and again. It is told only what is new, and tells only what has
 * changed: after three hours there are 43,000 samples and 77,000 pings.
 */

import { bottomAttributes } from "../scan/attributes";
import type { DepthGrid } from "../scan/grid";
import { gridsOf } from "../scan/gridding";
import { makeIntake } from "../scan/intake";
import { mergeScans } from "../scan/merge";
import type { ScanMessages } from "../scan/messages";
import { type PackedIntake, packIntake, samePoints, withoutPoints } from "../scan/packed";
import { type PackedLog, unpackLog } from "../scan/pings";
import type { DepthRow, PreparedScan, SonarLog } from "../scan/records";

/** What has come since the last time: samples as `packRows` makes them, or pings. */
export type News = { rows: Float64Array<ArrayBuffer> } | { pings: PackedLog };

export interface Wanted {
  messages: ScanMessages;
  /** Asks for the grid of the recording alone, too, smoothed over so many metres. */
  smoothing?: number;
}

export interface Grown {
  /** So many points are as they were the last time; the scan brings only the others. */
  kept: number;
  scan: PackedIntake;
  /** Without its points and trips. */
  grid: DepthGrid | null;
}

/** t, d, la, lo, temp */
const FIELDS = 5;

export function packRows(rows: readonly DepthRow[], from: number): Float64Array<ArrayBuffer> {
  const packed = new Float64Array((rows.length - from) * FIELDS);
  for (let i = from, at = 0; i < rows.length; i++) {
    const { t, d, la, lo, temp } = rows[i];
    packed[at++] = t;
    packed[at++] = d;
    packed[at++] = la;
    packed[at++] = lo;
    packed[at++] = temp;
  }
  return packed;
}

export class GrowingScan {
  private readonly rows: DepthRow[] = [];
  private readonly times: number[] = [];
  private readonly pings: Uint8Array[] = [];
  private scale: Pick<SonarLog, "dec" | "bin" | "max"> | null = null;
  private last: PackedIntake | null = null;

  add(news: News): void {
    if ("rows" in news) this.addRows(news.rows);
    else this.addPings(unpackLog(news.pings));
  }

  make({ messages, smoothing }: Wanted): Grown {
    // The tablet's clock may have been set back on the way.
    const rows = this.rows.toSorted((a, b) => a.t - b.t);
    const intake = makeIntake(rows, null, messages);
    const grid = smoothing === undefined ? null : gridAlone(intake.prep, smoothing);
    if (this.scale) {
      const log = { t: Float64Array.from(this.times), a: this.pings, ...this.scale };
      bottomAttributes(intake.prep, log);
    }
    const scan = packIntake(intake);
    const kept = this.last ? samePoints(this.last, scan) : 0;
    this.last = scan;
    return { kept, scan: withoutPoints(scan, kept), grid };
  }

  private addRows(packed: Float64Array): void {
    for (let at = 0; at < packed.length; at += FIELDS) {
      const [t, d, la, lo, temp] = packed.subarray(at, at + FIELDS);
      this.rows.push({ t, d, la, lo, temp });
    }
  }

  private addPings({ t, a, ...scale }: SonarLog): void {
    for (let i = 0; i < t.length; i++) {
      this.times.push(t[i]);
      this.pings.push(a[i]);
    }
    this.scale = scale;
  }
}

function gridAlone(prep: PreparedScan, smoothing: number): DepthGrid {
  const scan = { name: "", prep, on: true, sonar: null };
  const { job, fin } = mergeScans([scan], Number.POSITIVE_INFINITY);
  return { ...fin(gridsOf({ ...job, smoothing })), pts: [], trips: [] };
}
