/** The recordings of the boat that lie on this tablet, and the marks of those that the account has too. */

import { distKm, type LatLon } from "../base/geo";
import { inParts } from "../base/in-parts";
import { readRecording, startOf } from "../scan/recording-store";
import type { CloudScan } from "./cloud";
import { UpQ } from "./upload-queue";

/** The first position comes early in a file and the last one late, in bytes. */
const WITHIN = 20_000;
/** The same scan has its first position at the same time, in ms, and at the same place. */
const SAME_TIME = 4000;
const SAME_PLACE_KM = 0.08;
/**
 * Only the file tells when that was, and reading hundreds takes seconds. So the start of a recording decides where it can:
 * a scan of the account that begins this soon after it is the same, and one so long before or after it is another.
 */
const SOON = 10_000;
const LONG = 3_600_000;

/**
 * Sets the marks right by the account's list: another tablet may have put a scan there, or deleted it. A recording that went
 * on, or was joined with another one, isn't there as long as the account has its first part only.
 */
export async function updateMarks(
  recordings: ReadonlyMap<string, File>,
  scans: readonly CloudScan[],
  asked: number,
): Promise<void> {
  const marks = UpQ.done();
  const compare = async ([key, file]: [string, File]) => {
    const sent = Object.hasOwn(marks, key) ? marks[key] : 0;
    // The list can't know of a later upload.
    if (sent > asked) return;
    const unchanged = sent >= file.lastModified;
    const possible = scans.filter((scan) => distance(scan, startOf(key)) < LONG);
    if (unchanged && possible.some((scan) => distance(scan, startOf(key)) < SOON)) return;
    const first = possible.length ? await firstPosition(file) : null;
    const same = possible.filter((scan) => first && distance(scan, first.t) < SAME_TIME);
    if (unchanged) {
      if (!same.length && (first || !possible.length)) UpQ.unmark([key]);
      return;
    }
    const end = same.length ? await lastTime(file) : 0;
    if (first && same.some((scan) => isNear(scan, first) && endOf(scan) > end - SAME_TIME)) UpQ.mark(key);
    else if (sent) UpQ.unmark([key]);
  };
  for (const part of inParts([...recordings])) await Promise.all(part.map(compare));
}

/** The account doesn't have a scan any more: its recordings here aren't saved there. Gives their keys. */
export async function forgetUpload(scan: CloudScan): Promise<string[]> {
  const keys: string[] = [];
  for (const key of Object.keys(UpQ.done())) {
    const file = distance(scan, startOf(key)) < LONG ? await readRecording(key) : null;
    const first = file && (await firstPosition(file));
    if (first && distance(scan, first.t) < SAME_TIME) keys.push(key);
  }
  if (keys.length) UpQ.unmark(keys);
  return keys;
}

/** In time, in ms. */
const distance = ({ created_ms }: CloudScan, t: number) => Math.abs((created_ms ?? 0) - t);

/** Nobody knows the length of some scans. */
const endOf = ({ created_ms, dur_ms }: CloudScan) =>
  dur_ms === null ? Number.POSITIVE_INFINITY : (created_ms ?? 0) + dur_ms;

interface Position {
  t: number;
  at: LatLon;
}

const isNear = ({ lat, lon }: CloudScan, { at }: Position) =>
  lat === null || lon === null || distKm([lat, lon], at) < SAME_PLACE_KM;

export async function firstPosition(file: File): Promise<Position | null> {
  const [, ...lines] = await linesOf(file, 0, WITHIN);
  for (const line of lines) {
    const position = positionIn(line);
    if (position) return position;
  }
  return null;
}

/** When its last position was recorded; 0 when that can't be read. */
async function lastTime(file: File): Promise<number> {
  const [, ...lines] = await linesOf(file, Math.max(0, file.size - WITHIN));
  return lines.map(positionIn).findLast((position) => position !== null)?.t ?? 0;
}

/** The first one is the header, or cut off. */
async function linesOf(file: File, from: number, to?: number): Promise<string[]> {
  const reading = file.slice(from, to).text();
  const text = await reading.catch((error) => console.warn(`${file.name}:`, error));
  return text?.split(/\r?\n/) ?? [];
}

function positionIn(line: string): Position | null {
  const [lat, lon, , , time] = line.split(",").map(Number);
  return lat && lon && Number.isFinite(time) ? { t: time, at: [lat, lon] } : null;
}
