/** The computed recording of each scan that has none, made once in the background. */

import type { LoadedScan, SonarLog } from "../scan/records";
import { typedTrack } from "./track";
import { EchoWorkers } from "./workers";

const made = new WeakMap<LoadedScan, Promise<SonarLog | null>>();

export function syntheticLog(scan: LoadedScan): Promise<SonarLog | null> {
  let log = made.get(scan);
  if (!log) {
    log = EchoWorkers.synthesise(typedTrack(scan.prep.pts));
    made.set(scan, log);
  }
  return log;
}
