/** The accounts: who may sign in, with which rights. */

import { randomBytes, scrypt, timingSafeEqual } from "node:crypto";
import { readdirSync, rmSync } from "node:fs";
import { join } from "node:path";
import { withReserve } from "./full-disk";
import { factsIn } from "./scan-names";
import { changeTogether, type Store } from "./store";

export interface Account {
  id: number;
  email: string;
  name: string;
  approved: boolean;
  admin: boolean;
  /** The note with which approval was asked for. */
  request: string | null;
}

type AccountRow = Omit<Account, "approved" | "admin"> & {
  approved: number;
  admin: number;
  password: string;
};

/** Work of one password check: 2^15 rounds take about 0.1 s and 32 MB. */
const COST = { N: 2 ** 15, r: 8, p: 1, maxmem: 64 * 1024 * 1024 };
const HASH_BYTES = 32;
export const SHORTEST_PASSWORD = 8;

/** Map, scans and sharing are for accounts that an administrator has approved. */
export const hasMapAccess = (account: Account) => account.approved || account.admin;

const accountOf = ({ password: _, ...row }: AccountRow): Account => ({
  ...row,
  approved: row.approved === 1,
  admin: row.admin === 1,
});

const rowByEmail = (store: Store, email: string): AccountRow | undefined =>
  store.db.prepare("SELECT * FROM accounts WHERE email = ?").get(email.trim().toLowerCase());

export function accountByEmail(store: Store, email: string): Account | null {
  const row = rowByEmail(store, email);
  return row ? accountOf(row) : null;
}

export function accountById(store: Store, id: number): Account | null {
  const row: AccountRow | undefined = store.db.prepare("SELECT * FROM accounts WHERE id = ?").get(id);
  return row ? accountOf(row) : null;
}

export const allAccounts = (store: Store): Account[] =>
  store.db.prepare("SELECT * FROM accounts ORDER BY id").all().map(accountOf);

/** Administrators who can sign in: earlier versions made some without a valid e-mail. */
export const administrators = (store: Store): Account[] =>
  allAccounts(store).filter(({ admin, email }) => admin && isEmail(email));

export interface NewAccount {
  email: string;
  name?: string;
  password: string;
  approved?: boolean;
  admin?: boolean;
}

/** Accepts what a browser's e-mail field accepts: nobody could sign in with anything else. */
export const isEmail = (text: string) => /^[\w.!#$%&'*+/=?^`{|}~-]+@[a-z\d]+((\.|-+)[a-z\d]+)*$/i.test(text);

const MINUTE = 60_000;
const FIRST_DAY = Date.UTC(2026, 0);

/**
 * Anglers share their scans with an account's number, so none may be given twice, even when an older copy of the database
 * is put back, which doesn't know the last ones. New numbers are therefore never below the current minute's.
 */
const NEW_NUMBER = "SELECT max(ifnull(max(seq), 0) + 1, ?) FROM sqlite_sequence WHERE name = 'accounts'";

/** Null when the e-mail has an account already. */
export async function addAccount(store: Store, account: NewAccount): Promise<Account | null> {
  const email = account.email.trim().toLowerCase();
  const name = account.name?.trim() || email.split("@")[0];
  const password = await hashPassword(account.password);
  const { changes } = store.db
    .prepare(
      `INSERT OR IGNORE INTO accounts (id, email, name, password, approved, admin)
       VALUES ((${NEW_NUMBER}), ?, ?, ?, ?, ?)`,
    )
    .run(
      Math.floor((Date.now() - FIRST_DAY) / MINUTE),
      email,
      name,
      password,
      account.approved ? 1 : 0,
      account.admin ? 1 : 0,
    );
  return changes ? accountByEmail(store, email) : null;
}

export function setRights(
  store: Store,
  account: Account,
  rights: { approved: boolean; admin: boolean },
): void {
  store.db
    .prepare("UPDATE accounts SET approved = ?, admin = ? WHERE id = ?")
    .run(rights.approved ? 1 : 0, rights.admin ? 1 : 0, account.id);
}

export function setRequest(store: Store, account: Account, note: string): void {
  store.db.prepare("UPDATE accounts SET request = ? WHERE id = ?").run(note, account.id);
}

/** A new password ends all sessions of the account. */
export async function setPassword(store: Store, account: Account, password: string): Promise<void> {
  const hash = await hashPassword(password);
  changeTogether(store.db, () => {
    store.db.prepare("UPDATE accounts SET password = ? WHERE id = ?").run(hash, account.id);
    store.db.prepare("DELETE FROM sessions WHERE account = ?").run(account.id);
  });
}

/** SQLite's result code for a row that refers to nothing. */
const NO_SUCH_REFERENCE = 787;

/** Whether a change failed because its account was removed meanwhile. */
export const isAccountGone = (error: unknown) =>
  error instanceof Error && "errcode" in error && error.errcode === NO_SUCH_REFERENCE;

/** Removes an account with everything that belongs to it. Files first: on a full disk the database needs their space. */
export function removeAccount({ db, folder, scans, aside }: Store, { id }: Account): void {
  const references: { owned: string; by: string }[] = db
    .prepare(
      `SELECT tables.name AS owned, "from" AS by FROM sqlite_schema AS tables, pragma_foreign_key_list(tables.name)
       WHERE "table" = 'accounts'`,
    )
    .all();
  const remove = () => {
    const files: { path: string }[] = db.prepare("SELECT path FROM scans WHERE account = ?").all(id);
    for (const { path } of files) rmSync(join(scans, path), { force: true });
    for (const name of readdirSync(aside)) if (factsIn(name)?.account === id) rmSync(join(aside, name));
    for (const { owned, by } of references) db.prepare(`DELETE FROM ${owned} WHERE ${by} = ?`).run(id);
    db.prepare("DELETE FROM accounts WHERE id = ?").run(id);
  };
  withReserve(folder, () => changeTogether(db, remove));
}

export const randomPassword = () => randomBytes(12).toString("base64url");

/** An unknown e-mail is checked against this (32 zero bytes), so that it takes as long as a known one. */
const NOBODY = `nobody:${"A".repeat(43)}`;

/** The account, when both e-mail and password are right. */
export async function checkPassword(store: Store, email: string, password: string): Promise<Account | null> {
  const row = rowByEmail(store, email);
  const [salt, hash] = (row?.password ?? NOBODY).split(":");
  const same = timingSafeEqual(Buffer.from(hash, "base64url"), await derive(password, salt));
  return row && same ? accountOf(row) : null;
}

async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16).toString("base64url");
  return `${salt}:${(await derive(password, salt)).toString("base64url")}`;
}

const derive = (password: string, salt: string) =>
  new Promise<Buffer>((resolve, reject) => {
    scrypt(password, salt, HASH_BYTES, COST, (error, hash) => (error ? reject(error) : resolve(hash)));
  });
