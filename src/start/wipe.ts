/** Deletes the app's data on this device, all but the sign-in and what the account must still hear of. */

import { freezeStore, readText, removeKey, storedKeys } from "../base/store";

const KEPT = ["qlm-token", "qlm-user", "qlm-consent-q"];
/** The pages of the offline worker: without them the app wouldn't start again at the water. */
const PAGES = "qlm-app";

/**
 * Until the page is reloaded, only the consent's events may still be written: code that saves when the page is left would bring
 * deleted data back. Never fails.
 */
export async function wipe(): Promise<void> {
  freezeStore(["qlm-consent-q"]);
  deleteKeys();
  await Promise.allSettled([deleteDatabases(), deleteCaches()]);
}

/** Keeps the owner, so that new data still belong to the signed-in account. */
function deleteKeys(): void {
  const kept = readText("qlm-token") ? [...KEPT, "qlm-owner"] : KEPT;
  for (const key of storedKeys()) if (!kept.includes(key)) removeKey(key);
}

async function deleteDatabases(): Promise<void> {
  const databases = (await indexedDB.databases?.()) ?? [];
  await Promise.all(databases.map(({ name }) => name && deleteDatabase(name)));
}

const deleteDatabase = (name: string) =>
  new Promise<void>((resolve) => {
    const deletion = indexedDB.deleteDatabase(name);
    deletion.onsuccess = deletion.onerror = deletion.onblocked = () => resolve();
  });

async function deleteCaches(): Promise<void> {
  const names = await caches.keys();
  await Promise.allSettled(
    names.filter((name) => !name.startsWith(PAGES)).map((name) => caches.delete(name)),
  );
}
