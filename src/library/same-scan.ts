/** Whether the account has a scan already: it needn't go over a weak signal again, and two copies would lie on one map. */

import { distKm } from "../base/geo";
import type { ScanMeta } from "../scan/recording-file";
import type { CloudScan } from "./cloud";

/** Two copies of the same scan begin within this time, in ms, and lie within this distance. */
const SAME_TIME = 4000;
const SAME_POSITION_KM = 0.08;

/** A caller that knows only the beginning of a scan leaves out `lat` and `lon`, the position of its middle. */
export function isSameScan(
  { created_ms, lat, lon }: CloudScan,
  scan: Pick<ScanMeta, "created" | "lat" | "lon">,
): boolean {
  if (!created_ms || !scan.created || Math.abs(created_ms - scan.created) >= SAME_TIME) return false;
  return (
    lat === null ||
    lon === null ||
    !scan.lat ||
    !scan.lon ||
    distKm([lat, lon], [scan.lat, scan.lon]) < SAME_POSITION_KM
  );
}

/** The account's copies of a scan: one that holds all of this file, and those that hold less. */
export async function copiesOf(
  scans: readonly CloudScan[],
  meta: ScanMeta,
  file: Blob,
): Promise<{ whole: CloudScan | undefined; lesser: CloudScan[] }> {
  const isArchive = (await file.slice(0, 2).text()) === "PK";
  const copies = scans.filter((scan) => scan.missing !== true && isSameScan(scan, meta));
  // An archive also has the sonar, so it holds all of a plain file.
  const holdsAll = ({ file: name, size = 0 }: CloudScan) => {
    const isCopyArchive = /\.zip$/i.test(String(name));
    return isCopyArchive === isArchive ? size >= file.size : isCopyArchive;
  };
  return { whole: copies.find(holdsAll), lesser: copies.filter((copy) => !holdsAll(copy)) };
}
