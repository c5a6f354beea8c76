/** Copies of cloud scans on this device, in its scan store. */

import { hasSpaceFor } from "../base/disk-space";
import { idbDo } from "../base/scan-store";

/** The copy of a scan's file on this device; null when there is none, or it can't be read. */
export async function storedCopy(key: string): Promise<Blob | null> {
  const copy = await idbDo<unknown>("readonly", (store) => store.get(key)).catch((error) =>
    console.warn("copy of a cloud scan:", error),
  );
  return copy instanceof Blob ? copy : null;
}

/** False when the device has no space for it. */
export async function storeCopy(key: string, file: Blob): Promise<boolean> {
  if (!(await hasSpaceFor(file.size))) return false;
  try {
    await idbDo("readwrite", (store) => void store.put(file, key));
    return true;
  } catch (error) {
    console.warn("copy of a cloud scan:", error);
    return false;
  }
}

/** Where the copies lie: ";" follows ":", so each range holds every key with that prefix. */
export const copyRanges = () => [
  IDBKeyRange.bound("srv:", "srv;", false, true),
  IDBKeyRange.bound("shr:", "shr;", false, true),
];

/** Deletes copies of scans that are gone. */
export const deleteCopiesOf = (isGone: (key: string) => boolean) =>
  idbDo("readwrite", (store) => {
    for (const range of copyRanges()) {
      const reading = store.getAllKeys(range);
      reading.onsuccess = () => {
        for (const key of reading.result) if (isGone(String(key))) store.delete(key);
      };
    }
  });

/** Deletes all copies. The recordings made on this device have other keys, and stay. */
export const deleteCopies = () =>
  idbDo("readwrite", (store) => {
    for (const range of copyRanges()) store.delete(range);
  });
