/**
 * Copies in the account that a recording of this device replaces, because it was joined with others or went on. They are
 * deleted there before the next upload.
 */

import { session } from "../app/session";
import { postJson, ServiceError } from "../base/http";
import { idbDo } from "../base/scan-store";
import { asList, isRecord, readJson, writeJson } from "../base/store";
import { flushServerDeletes } from "./operations";

const PENDING = "qlm-srvdel";
/** The account's list as it was last received. */
const LIST = "qlm-srvlist";
/** The account knows a scan's start; a recording's first sample lies this near to it, in ms. */
const SAME_START = 3000;

const listIn = (key: string) => readJson<unknown[]>(key, asList, []);

export function setUpServerCopies(): void {
  flushServerDeletes.perform(deleteInAccount);
}

/** Ids of the copies that the account still has, but not for long. */
export const replacedCopies = () => new Set(listIn(PENDING));

/** Has the copies of the recordings with these first samples deleted; gives their number. */
export function replaceServerCopies(starts: readonly number[]): number {
  const list = listIn(LIST).filter(isRecord);
  const copies = list.filter(({ created_ms }) =>
    starts.some((start) => Math.abs(Number(created_ms) - start) < SAME_START),
  );
  const ids = copies.map(({ id }) => id);
  if (!ids.length || !writeJson(PENDING, [...listIn(PENDING), ...ids])) return 0;
  writeJson(
    LIST,
    list.filter((entry) => !copies.includes(entry)),
  );
  idbDo("readwrite", (store) => {
    for (const id of ids) store.delete(`srv:${id}`);
  }).catch((error) => console.warn("scan store:", error));
  return ids.length;
}

/** What the account refuses or doesn't hear of stays for the next time; what it doesn't know is gone already. */
async function deleteInAccount(): Promise<void> {
  const ids = listIn(PENDING);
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
  writeJson(
    PENDING,
    listIn(PENDING).filter((id) => !gone.has(id)),
  );
}
