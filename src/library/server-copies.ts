/**
 * Copies in the account that a scan of this device replaces, because it was joined with others, went on, or has more. They
 * are deleted there once the account has another scan with all of what they hold.
 */

import { session } from "../app/session";
import { postJson, ServiceError } from "../base/http";
import { idbDo } from "../base/scan-store";
import { asList, readJson, writeJson } from "../base/store";
import type { ScanMeta } from "../scan/recording-file";
import { type CloudScan, fetchCloudList, keepList, keptList } from "./cloud";
import { copiesOf, holdsAll, isSameScan, isSameWater } from "./same-scan";

const PENDING = "qlm-srvdel";

const pending = () => readJson<unknown[]>(PENDING, asList, []);
const keepPending = (ids: readonly unknown[]) => writeJson(PENDING, ids);

/**
 * What the account has of a scan. Call it before each upload: an earlier one may have arrived although its answer was lost.
 * Without an answer nothing is known there, and the upload is tried.
 */
export async function copiesInAccount(meta: ScanMeta, file: Blob): ReturnType<typeof copiesOf> {
  const account = await fetchCloudList("list").catch((error) => console.info("account:", error));
  return copiesOf(account?.scans ?? [], meta, file);
}

/** Cancels the deletion of this copy, because the scan that was to replace it is the same. */
export function keepServerCopy(id: unknown): void {
  const ids = pending();
  if (ids.includes(id)) keepPending(ids.filter((other) => other !== id));
}

/** Ids of the account's copies that are to be deleted. */
export const replacedCopies = () => new Set(pending());

/**
 * Ids of the account's copies of the recordings with these first samples. One of unknown length is left out, as nothing tells
 * whether another scan has all of it.
 */
export const serverCopiesOf = (starts: readonly number[]) =>
  keptList("list")
    .filter((scan) => scan.dur_ms && starts.some((created) => isSameScan(scan, { created })))
    .map(({ id }) => id);

export const replaceServerCopies = (starts: readonly number[]) => replaceCopies(serverCopiesOf(starts));

/**
 * Marks copies for their deletion, which waits until the upload queue is empty: the caller must queue the replacement first.
 * Returns the number of copies.
 */
export function replaceCopies(ids: readonly CloudScan["id"][]): number {
  if (!ids.length || !keepPending([...pending(), ...ids])) return 0;
  keepList(
    "list",
    keptList("list").filter(({ id }) => !ids.includes(id)),
  );
  idbDo("readwrite", (store) => {
    for (const id of ids) store.delete(`srv:${id}`);
  }).catch((error) => console.warn("scan store:", error));
  return ids.length;
}

/**
 * Deletes the marked copies. One that can't be deleted stays marked for the next time. One of which no other scan in the
 * account has all stays there for good: what was to replace it was deleted before its upload, or has less.
 */
export async function deleteReplaced(): Promise<void> {
  const ids = pending();
  if (!ids.length || !session.QLM_SRV || !navigator.onLine) return;
  const { scans } = await fetchCloudList("list");
  const others = scans.filter(({ id, missing }) => !ids.includes(id) && missing !== true);
  const isReplaced = (copy: CloudScan) =>
    ids.includes(copy.id) && others.some((other) => holdsAll(other, copy) && isSameWater(other, copy));
  const replaced = new Set(scans.filter(isReplaced).map(({ id }) => id));
  for (const id of [...replaced]) {
    try {
      await postJson("api?a=delete", { id });
    } catch (error) {
      console.info("deletions:", error);
      // Without a connection each of the others would only wait for its time-out.
      if (!(error instanceof ServiceError)) break;
      if (error.status !== 404) continue;
    }
    replaced.delete(id);
  }
  // More copies may have been marked meanwhile.
  keepPending(pending().filter((id) => !ids.includes(id) || replaced.has(id as CloudScan["id"])));
}

/**
 * Stores the account's list again after an upload. If the recording goes on later, perhaps without a connection, the list
 * must name the copy that is to be replaced.
 */
export async function renewList(): Promise<boolean> {
  if (!session.QLM_SRV || !navigator.onLine) return false;
  const { scans } = await fetchCloudList("list");
  const replaced = replacedCopies();
  return keepList(
    "list",
    scans.filter(({ id }) => !replaced.has(id)),
  );
}
