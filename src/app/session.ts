/** Who uses the app: the sign-in kept on this device, and the rights of the running page. */

import { idbDo } from "../base/scan-store";
import {
  asList,
  asRecord,
  keepSpare,
  readJson,
  readText,
  removeKey,
  writeJson,
  writeText,
} from "../base/store";

export { jsonHeaders } from "../base/http";

/** The page's session, taken once: new rights come with the next start of the page. */
export const session = {
  QLM_SRV: null as ServerSession | null,
  QLM_GUEST: null as GuestRecord | null,
  test: false,
};

export function takeSession(): void {
  session.QLM_SRV = window.QLM_SRV ?? null;
  session.QLM_GUEST = window.QLM_GUEST ?? null;
  session.test = new URLSearchParams(location.search).has("test");
}

export const testMode = () => session.test;

export const isAdmin = () => session.QLM_SRV?.admin === true;

/** Access to the bottom map and the boat: an approved account, or plain local use without a service. */
export function hasAccess(): boolean {
  const { QLM_SRV, QLM_GUEST, test } = session;
  if (test || (!QLM_SRV && !QLM_GUEST)) return true;
  return QLM_SRV !== null && (QLM_SRV.approved || QLM_SRV.admin);
}

/** The signed-in account as this device remembers it. */
export interface StoredUser {
  meno?: string;
  approved: boolean;
  admin: boolean;
}

/** The member order is that of the stored record. */
export const readUser = (from: Record<string, unknown>): StoredUser => ({
  meno: typeof from.meno === "string" ? from.meno : undefined,
  approved: Boolean(from.approved),
  admin: Boolean(from.admin),
});

/** The kept sign-in; null unless both the token and the user can be read. */
export function storedSignIn(): { token: string; user: StoredUser } | null {
  const token = readText("qlm-token");
  const user = readJson("qlm-user", asRecord, null);
  return token && user ? { token, user: readUser(user) } : null;
}

export async function storeSignIn(email: string, token: string, user: StoredUser): Promise<void> {
  const owner = fingerprint(email.toLowerCase());
  const previous = readText("qlm-owner");
  if (previous !== null && previous !== owner) await clearAccountData();
  writeText("qlm-owner", owner);
  writeText("qlm-token", token);
  writeJson("qlm-user", user);
}

/**
 * Another account signs in on this device: what belongs to the previous one must neither show up in the new account
 * nor be sent to it. The service has the rest; only what never reached it is kept aside.
 */
async function clearAccountData(): Promise<void> {
  if (readText("qlm-pd") === "1") {
    const unsent = readJson("qlm-pins", asList, []);
    writeJson("qlm-spare-pins", [...readJson("qlm-spare-pins", asList, []), ...unsent]);
  }
  if (readText("qlm-swim-pd") === "1") keepSpare("qlm-swim");
  const keys = ["pins", "pd", "swim", "swim-pd", "upd", "sync-base", "srvlist", "shrlist"];
  for (const key of keys) removeKey(`qlm-${key}`);

  await idbDo("readwrite", (store) => {
    // ";" follows ":", so each range holds every key with that prefix.
    store.delete(IDBKeyRange.bound("srv:", "srv;", false, true));
    store.delete(IDBKeyRange.bound("shr:", "shr;", false, true));
  }).catch((error) => console.warn("scans of the previous account:", error));
}

/** Tells accounts apart without keeping the address itself (FNV-1a). */
function fingerprint(text: string): string {
  let hash = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 0x01000193);
  return (hash >>> 0).toString(36);
}
