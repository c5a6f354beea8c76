/**
 * Sessions: each sign-in gets a secret token, of which only the hash is stored. Tablets send it in a header, browsers as a
 * cookie.
 */

import { createHash, randomBytes, timingSafeEqual } from "node:crypto";
import type { FastifyRequest } from "fastify";
import { type Account, accountById } from "./accounts";
import { withReserve } from "./full-disk";
import { Refusal } from "./requests";
import type { Store } from "./store";

const DAY = 24 * 3600 * 1000;
/** Nobody is signed out during a long stay at the water or over the winter. */
const LIFETIME = 365 * DAY;
/** Browsers keep no cookie longer. */
const COOKIE_SECONDS = 400 * 24 * 3600;
const COOKIE = "qlm-session";

export interface Session {
  account: Account;
  token: string;
  /** Browsers send the cookie also with requests that other sites cause: these need the CSRF token, too. */
  byCookie: boolean;
}

const sha256 = (text: string) => createHash("sha256").update(text).digest("base64url");

/** Made from the session's token, but doesn't give it away. */
export const csrfOf = (session: Session) => sha256(`csrf ${session.token}`);

const starts = new WeakMap<Store, number>();

/**
 * The clock for the age of sessions. While the service runs it goes on from the last stored time, so that a system clock
 * which is wrong for a while ends no session.
 */
function sessionTime(store: Store): number {
  let start = starts.get(store);
  if (start === undefined) {
    const { last }: { last: number | null } = store.db
      .prepare("SELECT max(seen) AS last FROM sessions")
      .get();
    start = (last ?? Date.now()) - performance.now();
    starts.set(store, start);
  }
  return Math.round(start + performance.now());
}

export function openSession(store: Store, account: Account, device: string): string {
  const token = randomBytes(32).toString("base64url");
  const now = sessionTime(store);
  withReserve(store.folder, () => {
    store.db.prepare("DELETE FROM sessions WHERE seen < ?").run(now - LIFETIME);
    store.db
      .prepare("INSERT INTO sessions (hash, account, device, seen) VALUES (?, ?, ?, ?)")
      .run(sha256(token), account.id, device, now);
  });
  return token;
}

export function endSession(store: Store, session: Session): void {
  withReserve(store.folder, () =>
    store.db.prepare("DELETE FROM sessions WHERE hash = ?").run(sha256(session.token)),
  );
}

/** With a token header the cookie is ignored. */
export function sessionOf(store: Store, request: FastifyRequest): Session | null {
  const header = request.headers["x-qlm-token"];
  const token = header === undefined ? cookieOf(request) : String(header);
  if (!token) return null;
  const hash = sha256(token);
  const row: { account: number; seen: number } | undefined = store.db
    .prepare("SELECT account, seen FROM sessions WHERE hash = ?")
    .get(hash);
  const now = sessionTime(store);
  if (!row || row.seen < now - LIFETIME) return null;
  if (row.seen < now - DAY) {
    withReserve(store.folder, () =>
      store.db.prepare("UPDATE sessions SET seen = ? WHERE hash = ?").run(now, hash),
    );
  }
  const account = accountById(store, row.account);
  return account && { account, token, byCookie: header === undefined };
}

export function requireCsrf(session: Session, request: FastifyRequest): void {
  if (!session.byCookie) return;
  const sent = Buffer.from(String(request.headers["x-csrf-token"] ?? ""));
  const expected = Buffer.from(csrfOf(session));
  if (sent.length !== expected.length || !timingSafeEqual(sent, expected)) {
    throw new Refusal(403, "outdatedPage");
  }
}

export function cookieOf(request: FastifyRequest): string | null {
  for (const part of (request.headers.cookie ?? "").split(";")) {
    const [name, value] = part.trim().split("=");
    if (name === COOKIE && value) return value;
  }
  return null;
}

/** The header that sets the session's cookie, or removes it without a token. */
export function sessionCookie(request: FastifyRequest, token: string | null): string {
  const secure = request.protocol === "https" ? "; Secure" : "";
  const age = token ? COOKIE_SECONDS : 0;
  return `${COOKIE}=${token ?? ""}; Path=/; Max-Age=${age}; HttpOnly; SameSite=Lax${secure}`;
}
