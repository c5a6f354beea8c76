/**
 * Which scans are of one ride, and which of them has all of it: only that one may take the place of another. Whatever isn't
 * sure stays.
 */

import { isAround } from "../app/place";
import { distKm } from "../base/geo";
import type { ScanMeta } from "../scan/recording-file";
import type { LoadedScan } from "../scan/records";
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

type Extent = Pick<CloudScan, "created_ms" | "dur_ms" | "size" | "file">;

export const endOf = ({ created_ms, dur_ms }: Extent) => (created_ms ?? 0) + (dur_ms ?? 0);
/** Whether `one` begins no later than `other`, and ends no earlier. */
const spans = (one: Extent, other: Extent) =>
  (one.created_ms ?? 0) <= (other.created_ms ?? 0) && endOf(one) >= endOf(other);
const hasSonar = ({ file }: Extent) => /\.zip$/i.test(String(file));

/**
 * Whether `one` begins no later than `other`, ends no earlier, and has sonar if the other has. Of the same kind it is no
 * smaller either: a joined scan has pauses, and another one may have more between them.
 */
export function holdsAll(one: Extent, other: Extent): boolean {
  if (!one.created_ms || !one.dur_ms || !other.created_ms || !other.dur_ms) return false;
  if (!spans(one, other)) return false;
  return hasSonar(one) === hasSonar(other) ? (one.size ?? 0) >= (other.size ?? 0) : hasSonar(one);
}

/** Whether the account's copy has all of a scan on the map. */
export const hasAllOf = (copy: CloudScan, { prep: { start, pts }, sonar }: LoadedScan) =>
  holdsAll(copy, {
    created_ms: start,
    dur_ms: (pts.at(-1)?.t ?? start) - start,
    file: sonar ? ".zip" : ".csv",
  });

/** Whether they lie at the same water; false when that isn't known. */
export const isSameWater = (one: CloudScan, other: CloudScan) =>
  one.lat !== null &&
  one.lon !== null &&
  other.lat !== null &&
  other.lon !== null &&
  isAround([one.lat, one.lon], [other.lat, other.lon]);

/**
 * What is said of a file's start, end and middle depends on the samples that its sender used: its size doesn't. Two parts of a
 * ride may be equally large, but each has a time that the other lacks.
 */
const isSameFile = (one: CloudScan, other: CloudScan) =>
  one.size === other.size &&
  hasSonar(one) === hasSonar(other) &&
  (spans(one, other) || spans(other, one)) &&
  isSameWater(one, other);

/** The account's copies of a scan: one that holds all of this file, and those that this file holds all of. */
export async function copiesOf(
  scans: readonly CloudScan[],
  meta: ScanMeta,
  file: Blob,
): Promise<{ whole: CloudScan | undefined; lesser: CloudScan[] }> {
  const isArchive = (await file.slice(0, 2).text()) === "PK";
  const own: CloudScan = {
    id: "",
    created_ms: meta.created || null,
    dur_ms: meta.dur || null,
    lat: meta.lat || null,
    lon: meta.lon || null,
    size: file.size,
    file: isArchive ? ".zip" : ".csv",
  };
  const there = scans.filter(({ missing }) => missing !== true);
  const copies = there.filter((scan) => isSameScan(scan, meta));
  return {
    whole: there.find((scan) => isSameFile(scan, own)) ?? copies.find((copy) => holdsAll(copy, own)),
    lesser: copies.filter((copy) => holdsAll(own, copy)),
  };
}
