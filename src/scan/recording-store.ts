/** The recordings of the boat that lie on this device, each under a key that tells when it was begun. */

import { idbDo } from "../base/scan-store";

/** ";" follows ":", so the range holds every key with that prefix. */
const ofRecordings = () => IDBKeyRange.bound("live:", "live;", false, true);

/** Keys of all recordings, the newest first. */
export async function recordingKeys(): Promise<string[]> {
  const keys = await idbDo<IDBValidKey[]>("readonly", (store) => store.getAllKeys(ofRecordings()));
  return (keys ?? []).map(String).reverse();
}

/** When a recording was begun: its key says so. */
export const startOf = (key: string) => Number(key.slice("live:".length)) || 0;

/** Null when it is gone or can't be read. */
export async function readRecording(key: string): Promise<File | null> {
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
  if (stretch?.length === 0) return new Map();
  const range = stretch ? IDBKeyRange.bound(stretch[stretch.length - 1], stretch[0]) : ofRecordings();
  // The first map waits for this: keys and files are requested in one transaction.
  let listing: IDBRequest<IDBValidKey[]> | undefined;
  const stored = await idbDo<unknown[]>("readonly", (store) => {
    if (!stretch) listing = store.getAllKeys(range);
    return store.getAll(range);
  }).catch(() => null);
  const keys = stretch ?? (stored && listing?.result.map(String).reverse()) ?? (await recordingKeys());
  stored?.reverse();
  // One damaged recording makes `getAll` fail: then each is read by itself.
  const files =
    stored?.length === keys.length
      ? keys.map((key, i) => fileOf(key, stored[i]))
      : await Promise.all(keys.map(readRecording));
  const found = keys.map((key, i) => [key, files[i]] as const);
  return new Map(found.filter((entry): entry is [string, File] => entry[1] !== null));
}
