/**
 * The device's scan store: recordings and downloaded scans, each under a text key whose prefix tells what it is.
 * Every access opens and closes its own connection, because an open one would hold up the deletion of the user's data.
 */

import { isStoreFrozen } from "./store";

const STORE = "zip";

export function openScanDb(): Promise<IDBDatabase> {
  if (isStoreFrozen()) return Promise.reject(new Error("The data on this device are being deleted."));
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open("qlm-skeny", 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore(STORE);
    opening.onsuccess = () => resolve(opening.result);
    opening.onerror = () => reject(opening.error);
  });
}

/**
 * Runs `body` on the store in one transaction, and gives the result of the request that it returns once the whole
 * transaction is stored; undefined for a missing key.
 */
export async function idbDo<T = undefined>(
  mode: "readonly" | "readwrite",
  // biome-ignore lint/suspicious/noConfusingVoidType: a body that only deletes or puts returns nothing
  body: (store: IDBObjectStore) => IDBRequest<T> | void,
): Promise<T | undefined> {
  const connection = await openScanDb();
  try {
    return await new Promise((resolve, reject) => {
      const transaction = connection.transaction(STORE, mode);
      let request: IDBRequest<T> | undefined;
      transaction.oncomplete = () => resolve(request?.result);
      transaction.onabort = () => reject(transaction.error ?? new Error("The scan store was interrupted."));
      try {
        request = body(transaction.objectStore(STORE)) ?? undefined;
      } catch (error) {
        reject(error);
        transaction.abort();
      }
    });
  } finally {
    connection.close();
  }
}
