/** Makes a scan ready for the list of scans. All slow steps are here, so that a worker can do them. */

import type { LatLonPair } from "../base/geo";
import type { ScanMessages } from "./messages";
import { prepareScan } from "./prepare";
import type { DepthRow, PreparedScan } from "./records";
import { recordedTimes, type Times } from "./times";

export interface Intake {
  prep: PreparedScan;
  /** When and where it was measured, including idle stretches that are dropped later: the rules of the list compare these. */
  times: Times;
  centre: LatLonPair;
  /** Time of the file's first row. */
  first: number;
}

export function makeIntake(rows: readonly DepthRow[], messages: ScanMessages): Intake {
  const prep = prepareScan(rows, messages);
  return { prep, times: recordedTimes(prep), centre: centroid(prep), first: rows[0].t };
}

/** Without points both coordinates are NaN. */
export function centroid({ pts }: PreparedScan): LatLonPair {
  let la = 0;
  let lo = 0;
  for (const point of pts) {
    la += point.la;
    lo += point.lo;
  }
  return [la / pts.length, lo / pts.length];
}
