/**
 * Makes a growing recording into a scan again and again. The caller passes only new samples, and gets only the points that
 * have changed: after three hours there are 43,000 samples and 77,000 pings.
 */

import { dropIdleStretches, measurePoints } from "../scan/attributes";
import type { DepthGrid } from "../scan/grid";
import { gridsOf } from "../scan/gridding";
import { makeIntake } from "../scan/intake";
import { mergeScans } from "../scan/merge";
import type { ScanMessages } from "../scan/messages";
import { type PackedIntake, packIntake, samePoints, withoutPoints } from "../scan/packed";
import type { DepthRow, PreparedScan, ScanPoint, SonarLog } from "../scan/records";

export interface Wanted {
  messages: ScanMessages;
  /** Asks also for a grid of this recording alone, smoothed over so many metres. */
  smoothing?: number;
}

/** The samples that have come since the last time, as `packRows` makes them, and the whole sonar. */
export interface Growth extends Wanted {
  rows: Float64Array<ArrayBuffer>;
  sonar: SonarLog | null;
}

export interface Grown {
  /** So many points are the same as the last time; the scan has only the others. */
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
  private last: PackedIntake | null = null;
  /** The last points, and the time of the newest ping then: up to there the sonar needn't be read again. */
  private pts: readonly ScanPoint[] = [];
  private heard = Number.NEGATIVE_INFINITY;

  async make({ rows: news, sonar, messages, smoothing }: Growth): Promise<Grown> {
    this.addRows(news);
    // The tablet's clock may have been set back during the recording.
    const rows = this.rows.toSorted((a, b) => a.t - b.t);
    const intake = makeIntake(rows, messages);
    const grid = smoothing === undefined ? null : gridAlone(intake.prep, smoothing);
    if (sonar) await this.measure(intake.prep, sonar);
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

  private async measure(prep: PreparedScan, sonar: SonarLog): Promise<void> {
    dropIdleStretches(prep, sonar.t);
    const { pts } = prep;
    const isKnown = ({ t, d }: ScanPoint, i: number) =>
      t <= this.heard && t === this.pts[i]?.t && d === this.pts[i].d;
    let known = 0;
    for (; known < pts.length && isKnown(pts[known], known); known++) {
      const { h, w, m, e } = this.pts[known];
      Object.assign(pts[known], { h, w, m, e });
    }
    await measurePoints(pts, sonar, known);
    this.pts = pts;
    this.heard = sonar.t[sonar.t.length - 1];
  }
}

function gridAlone(prep: PreparedScan, smoothing: number): DepthGrid {
  const scan = { name: "", prep, on: true, sonar: null };
  const { job, fin } = mergeScans([scan], Number.POSITIVE_INFINITY);
  return { ...fin(gridsOf({ ...job, smoothing })), pts: [], trips: [] };
}
