/**
 * The device's databases, each with one store of values under text keys. Every access opens and closes its own connection,
 * because an open one would hold up the deletion of the user's data.
 */

import { isStoreFrozen } from "./store";

// biome-ignore lint/suspicious/noConfusingVoidType: a body that only deletes or puts returns nothing
type Body<T> = (store: IDBObjectStore) => IDBRequest<T> | void;

/**
 * Access to one database: runs `body` on its store in one transaction, and gives the result of the request that it returns
 * once the whole transaction is on the disk; undefined for a missing key.
 */
export const database =
  (name: string, storeName: string) =>
  async <T = undefined>(mode: "readonly" | "readwrite", body: Body<T>): Promise<T | undefined> => {
    const connection = await open(name, storeName);
    try {
      return await new Promise((resolve, reject) => {
        // Written to the disk at once, because a battery may die at any moment.
        const transaction = connection.transaction(storeName, mode, { durability: "strict" });
        let request: IDBRequest<T> | undefined;
        transaction.oncomplete = () => resolve(request?.result);
        transaction.onabort = () =>
          reject(transaction.error ?? new Error(`The database ${name} was interrupted.`));
        try {
          request = body(transaction.objectStore(storeName)) ?? undefined;
        } catch (error) {
          reject(error);
          transaction.abort();
        }
      });
    } finally {
      connection.close();
    }
  };

function open(name: string, storeName: string): Promise<IDBDatabase> {
  if (isStoreFrozen()) return Promise.reject(new Error("The data on this device are being deleted."));
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open(name, 1);
    opening.onupgradeneeded = () => opening.result.createObjectStore(storeName);
    opening.onsuccess = () => resolve(opening.result);
    opening.onerror = () => reject(opening.error);
  });
}
