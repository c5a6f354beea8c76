/**
 * Copies in the account that a recording of this device replaces, because it was joined with others or went on. They are
 * deleted there once their replacement has arrived.
 */

import { session } from "../app/session";
import { postJson, ServiceError } from "../base/http";
import { idbDo } from "../base/scan-store";
import { asList, readJson, writeJson } from "../base/store";
import { type CloudScan, fetchCloudList, keepList, keptList } from "./cloud";
import { isSameScan } from "./same-scan";

const PENDING = "qlm-srvdel";

const pending = () => readJson<unknown[]>(PENDING, asList, []);
const keepPending = (ids: readonly unknown[]) => writeJson(PENDING, ids);

/** The copy with this id isn't to be deleted any more: what was to replace it is the same. */
export function keepServerCopy(id: unknown): void {
  const ids = pending();
  if (ids.includes(id)) keepPending(ids.filter((other) => other !== id));
}

/** Ids of the copies that the account still has, but not for long. */
export const replacedCopies = () => new Set(pending());

/** Ids of the account's copies of the recordings with these first samples. */
export const serverCopiesOf = (starts: readonly number[]) =>
  keptList("list")
    .filter((scan) => starts.some((created) => isSameScan(scan, { created })))
    .map(({ id }) => id);

export const replaceServerCopies = (starts: readonly number[]) => replaceCopies(serverCopiesOf(starts));

/**
 * Has the copies with these ids deleted, once nothing waits for its upload any more: the caller queues what replaces them
 * first. Gives the number of copies.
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

/** What the account refuses or doesn't hear of stays for the next time; what it doesn't know is gone already. */
export async function deleteReplaced(): Promise<void> {
  const ids = pending();
  if (!ids.length || !session.QLM_SRV || !navigator.onLine) return;
  const gone = new Set<unknown>();
  for (const id of ids) {
    try {
      await postJson("api?a=delete", { id });
    } catch (error) {
      console.info("deletions:", error);
      // Without a connection each of the others would only wait for its time-out.
      if (!(error instanceof ServiceError)) break;
      if (error.status !== 404) continue;
    }
    gone.add(id);
  }
  // More may have come meanwhile.
  keepPending(pending().filter((id) => !gone.has(id)));
}

/** A recording that has just gone up may go on later, by then perhaps without a connection: the list has to know its copy. */
export async function renewList(): Promise<boolean> {
  if (!session.QLM_SRV || !navigator.onLine) return false;
  const { scans } = await fetchCloudList("list");
  const replaced = replacedCopies();
  return keepList(
    "list",
    scans.filter(({ id }) => !replaced.has(id)),
  );
}
