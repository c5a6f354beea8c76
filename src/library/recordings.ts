/** The recordings of the boat that lie on this tablet, and the marks of those that the account has too. */

import { distKm, type LatLon } from "../base/geo";
import { idbDo } from "../base/scan-store";
import { UpQ } from "../scan/upload-queue";
import type { CloudScan } from "./cloud";
import { inParts } from "./in-parts";

/** The first position comes early in a file, in bytes. */
const FIRST_WITHIN = 20_000;
/** The same scan has its first position at the same time, in ms, and at the same place. */
const SAME_TIME = 4000;
const SAME_PLACE_KM = 0.08;
/**
 * Only the file tells when that was, and reading hundreds takes seconds. So the start of a recording decides where it can:
 * a scan of the account that begins this soon after it is the same, and one so long before or after it is another.
 */
const SOON = 10_000;
const LONG = 3_600_000;

/** Keys of all recordings, the newest first. */
export async function recordingKeys(): Promise<string[]> {
  // ";" follows ":", so the range holds every key with that prefix.
  const range = IDBKeyRange.bound("live:", "live;", false, true);
  const keys = await idbDo<IDBValidKey[]>("readonly", (store) => store.getAllKeys(range));
  return (keys ?? []).map(String).reverse();
}

/** When a recording was begun: its key says so. */
export const startOf = (key: string) => Number(key.slice("live:".length)) || 0;

/** Null when it is gone or can't be read. */
async function readRecording(key: string): Promise<File | null> {
  const stored = await idbDo<unknown>("readonly", (store) => store.get(key)).catch((error) =>
    console.warn(`${key}:`, error),
  );
  return fileOf(key, stored);
}

function fileOf(key: string, stored: unknown): File | null {
  if (!stored) return null;
  if (stored instanceof File) return stored;
  return new File([stored as BlobPart], "live.csv", { lastModified: startOf(key) });
}

/** All recordings, or a stretch of their keys, the newest first. One that can't be read is left out. */
export async function readRecordings(stretch?: readonly string[]): Promise<Map<string, File>> {
  const keys = stretch ?? (await recordingKeys());
  if (!keys.length) return new Map();
  const range = IDBKeyRange.bound(keys[keys.length - 1], keys[0]);
  const stored = await idbDo<unknown[]>("readonly", (store) => store.getAll(range)).catch(() => []);
  stored?.reverse();
  // One that is damaged spoils the reading of all together.
  const files =
    stored?.length === keys.length
      ? keys.map((key, i) => fileOf(key, stored[i]))
      : await Promise.all(keys.map(readRecording));
  const found = keys.map((key, i) => [key, files[i]] as const);
  return new Map(found.filter((entry): entry is [string, File] => entry[1] !== null));
}

/** Sets the marks right by the account's list: another tablet may have put a scan there, or deleted it. */
export async function updateMarks(
  recordings: ReadonlyMap<string, File>,
  scans: readonly CloudScan[],
  asked: number,
): Promise<void> {
  const marks = UpQ.done();
  const compare = async ([key, file]: [string, File]) => {
    const marked = Object.hasOwn(marks, key);
    const possible = scans.filter((scan) => distance(scan, startOf(key)) < LONG);
    // The list can't know of a later upload.
    if (marked && (marks[key] > asked || possible.some((scan) => distance(scan, startOf(key)) < SOON)))
      return;
    const first = possible.length ? await firstPosition(file) : null;
    const same = possible.filter((scan) => first && distance(scan, first.t) < SAME_TIME);
    if (!marked && first && same.some((scan) => isNear(scan, first))) UpQ.mark(key);
    if (marked && !same.length && (first || !possible.length)) UpQ.unmark([key]);
  };
  for (const part of inParts([...recordings])) await Promise.all(part.map(compare));
}

/** A scan was deleted from the account: its recording here isn't saved there any more. */
export async function forgetUpload(scan: CloudScan): Promise<void> {
  for (const key of Object.keys(UpQ.done())) {
    const file = distance(scan, startOf(key)) < LONG ? await readRecording(key) : null;
    const first = file && (await firstPosition(file));
    if (first && distance(scan, first.t) < SAME_TIME) UpQ.unmark([key]);
  }
}

/** In time, in ms. */
const distance = ({ created_ms }: CloudScan, t: number) => Math.abs((created_ms ?? 0) - t);

interface FirstPosition {
  t: number;
  at: LatLon;
}

const isNear = ({ lat, lon }: CloudScan, { at }: FirstPosition) =>
  lat === null || lon === null || distKm([lat, lon], at) < SAME_PLACE_KM;

async function firstPosition(file: File): Promise<FirstPosition | null> {
  const text = await file
    .slice(0, FIRST_WITHIN)
    .text()
    .catch((error) => console.warn(`${file.name}:`, error));
  for (const line of text?.split(/\r?\n/).slice(1) ?? []) {
    const [lat, lon, , , time] = line.split(",").map(Number);
    if (lat && lon && Number.isFinite(time)) return { t: time, at: [lat, lon] };
  }
  return null;
}
