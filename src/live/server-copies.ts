/**
 * Copies in the account that a recording of this device replaces, because it was joined with others or went on. They are
 * deleted there once their replacement has arrived.
 */

import { session } from "../app/session";
import { postJson, ServiceError } from "../base/http";
import { idbDo } from "../base/scan-store";
import { asList, isRecord, readJson, writeJson } from "../base/store";
import { fetchCloudList, shortened } from "../library/cloud";
import { UpQ } from "../library/upload-queue";
import { Live } from "./live";
import { flushServerDeletes, keepServerCopy } from "./operations";

const PENDING = "qlm-srvdel";
/** The account's list as it was last received. */
const LIST = "qlm-srvlist";
/** The account knows a scan's start; a recording's first sample lies this near to it, in ms. */
const SAME_START = 3000;

const listIn = (key: string) => readJson<unknown[]>(key, asList, []);

/** The latest upload that the list knows. */
let listed = 0;
const latestUpload = () => Math.max(0, ...Object.values(UpQ.done()));

export function setUpServerCopies(): void {
  listed = latestUpload();
  flushServerDeletes.perform(async () => {
    await deleteInAccount();
    await renewList();
  });
  keepServerCopy.perform((id) => {
    const ids = listIn(PENDING);
    if (ids.includes(id))
      writeJson(
        PENDING,
        ids.filter((other) => other !== id),
      );
  });
}

/** Ids of the copies that the account still has, but not for long. */
export const replacedCopies = () => new Set(listIn(PENDING));

/** Ids of the account's copies of the recordings with these first samples. */
export const serverCopiesOf = (starts: readonly number[]) =>
  listIn(LIST)
    .filter(isRecord)
    .filter(({ created_ms }) => starts.some((start) => Math.abs(Number(created_ms) - start) < SAME_START))
    .map(({ id }) => id);

/**
 * Has these copies deleted, once nothing waits for its upload any more: the caller queues what replaces them first. Gives the
 * number of copies.
 */
export function replaceServerCopies(starts: readonly number[]): number {
  const ids = serverCopiesOf(starts);
  if (!ids.length || !writeJson(PENDING, [...listIn(PENDING), ...ids])) return 0;
  writeJson(
    LIST,
    listIn(LIST).filter((entry) => !(isRecord(entry) && ids.includes(entry.id))),
  );
  idbDo("readwrite", (store) => {
    for (const id of ids) store.delete(`srv:${id}`);
  }).catch((error) => console.warn("scan store:", error));
  return ids.length;
}

/** What replaces the copies is still being recorded, or on its way. */
const isReplacementDue = () => (Live.on && !Live.preview) || UpQ.get().length > 0;

/** What the account refuses or doesn't hear of stays for the next time; what it doesn't know is gone already. */
async function deleteInAccount(): Promise<void> {
  const ids = listIn(PENDING);
  if (!ids.length || !session.QLM_SRV || !navigator.onLine || isReplacementDue()) return;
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
  writeJson(
    PENDING,
    listIn(PENDING).filter((id) => !gone.has(id)),
  );
}

/** A recording that has just gone up may go on later, by then perhaps without a connection: the list has to know its copy. */
async function renewList(): Promise<void> {
  const latest = latestUpload();
  if (latest <= listed || !session.QLM_SRV || !navigator.onLine) return;
  const { scans } = await fetchCloudList("list");
  const replaced = replacedCopies();
  const entries = scans.map(shortened);
  if (
    writeJson(
      LIST,
      entries.filter(({ id }) => !replaced.has(id)),
    )
  )
    listed = latest;
}
