/** Who uses the app: the sign-in kept on this device, and the rights of the running page. */

import { withTimeLimit } from "../base/http";
import { news } from "../base/operation";
import { asRecord, readJson, readText } from "../base/store";
import { handOver } from "./owner";
import { serviceBase } from "./settings";

/** The page's session, taken once: new rights come with the next start of the page. */
export const session = {
  QLM_SRV: null as ServerSession | null,
  QLM_GUEST: null as GuestRecord | null,
  /** The service has refused a request of this page because the session has ended. */
  ended: false,
  test: false,
};

/** Something has changed on this device that the account stores as well. */
export const changedForAccount = news();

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

/** Whether a session has ended without a sign-out. */
export const hasSessionEnded = () => session.ended || (!session.QLM_SRV && readText("qlm-user") !== null);

/** False when the device has no space for it: then nobody is signed in. */
export const storeSignIn = (email: string, token: string, user: StoredUser): Promise<boolean> =>
  handOver(fingerprint(email.toLowerCase()), { "qlm-token": token, "qlm-user": JSON.stringify(user) });

/** Signing out waits this many ms for the service: on the boat's own Wi-Fi nothing answers. */
const LOGOUT_LIMIT = 5_000;

/** Tells the service that the session has ended. Never fails: on this device it ends in any case. */
export async function endSession(token: string, request: typeof fetch = fetch): Promise<void> {
  await withTimeLimit(request, LOGOUT_LIMIT)(`${serviceBase()}token?a=logout`, {
    method: "POST",
    headers: { "X-QLM-Token": token },
  }).catch((error) => console.warn("logout:", error));
}

/** Tells accounts apart without keeping the address itself (FNV-1a). */
function fingerprint(text: string): string {
  let hash = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), 0x01000193);
  return (hash >>> 0).toString(36);
}
