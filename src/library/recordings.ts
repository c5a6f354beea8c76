/** The marks of the recordings on this tablet that the account has too. */

import { loadSonarFile, parseLiveCsv } from "../scan/recording-file";
import { startsOf } from "../scan/recording-starts";
import { readRecording } from "../scan/recording-store";
import type { CloudScan } from "./cloud";
import { holdsAll, isSameScan } from "./same-scan";
import { UpQ } from "./upload-queue";

/** The last position lies within this many bytes of a file's end. */
const END_WITHIN = 20_000;

/**
 * Corrects the upload marks by the account's list: another tablet may have uploaded a scan, or deleted it. A recording that
 * went on, or was joined with another one, isn't marked while the account has only its first part, or lacks its sonar.
 */
export async function updateMarks(
  recordings: ReadonlyMap<string, File>,
  scans: readonly CloudScan[],
  asked: number,
): Promise<void> {
  const marks = UpQ.done();
  for (const [key, { t: created }] of await startsOf(recordings)) {
    const file = recordings.get(key)!;
    const sent = Object.hasOwn(marks, key) ? marks[key] : 0;
    // The list can't know of a later upload.
    if (sent > asked) continue;
    const copies = scans.filter((scan) => scan.missing !== true && isSameScan(scan, { created }));
    if (sent >= file.lastModified) {
      if (!copies.length) UpQ.unmark([key]);
    } else if (copies.length && (await isWholeIn(copies, key, file, created))) UpQ.mark(key);
    else if (sent) UpQ.unmark([key]);
  }
}

async function isWholeIn(copies: readonly CloudScan[], key: string, file: File, created: number) {
  const sonar = await loadSonarFile(key);
  const recording = {
    created_ms: created,
    dur_ms: (await endOf(file)) - created,
    file: sonar ? ".zip" : ".csv",
  };
  return copies.some((copy) => holdsAll(copy, recording));
}

/** When the last position was recorded. Infinite when that can't be read: the recording then doesn't count as uploaded. */
async function endOf(file: File): Promise<number> {
  const reading = file.slice(Math.max(0, file.size - END_WITHIN)).text();
  const text = await reading.catch((error) => console.warn(`${file.name}:`, error));
  return parseLiveCsv(text ?? "").at(-1)?.t ?? Number.POSITIVE_INFINITY;
}

/**
 * Removes the upload marks of recordings whose scans the account no longer has. Returns the recordings' keys by the scans'
 * ids.
 */
export async function forgetUploads(scans: readonly CloudScan[]): Promise<Map<CloudScan["id"], string>> {
  const marked = Object.keys(UpQ.done()).filter((key) => key.startsWith("live:"));
  const files = await Promise.all(marked.map(async (key) => [key, await readRecording(key)] as const));
  const recordings = files.filter((entry): entry is [string, File] => entry[1] !== null);
  const forgotten = new Map<CloudScan["id"], string>();
  for (const [key, { t: created }] of await startsOf(new Map(recordings))) {
    const scan = scans.find((scan) => isSameScan(scan, { created }));
    if (scan) forgotten.set(scan.id, key);
  }
  if (forgotten.size) UpQ.unmark([...forgotten.values()]);
  return forgotten;
}
