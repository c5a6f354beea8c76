/** The service's data folder: one database, the scan files beside it, and a place for files still arriving. */

import { closeSync, fsyncSync, mkdirSync, openSync, readdirSync, rmSync } from "node:fs";
import { join } from "node:path";
import Database from "better-sqlite3";

export interface Store {
  db: Database.Database;
  folder: string;
  /** Complete scan files, each with a row in the database. */
  scans: string;
  /** Files that are still being received. */
  incoming: string;
}

// Numbers of accounts and scans are never used again: devices keep files under them.
const TABLES = `
  CREATE TABLE IF NOT EXISTS accounts (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    email TEXT NOT NULL UNIQUE,
    name TEXT NOT NULL,
    password TEXT NOT NULL,
    approved INTEGER NOT NULL,
    admin INTEGER NOT NULL,
    request TEXT
  );
  CREATE TABLE IF NOT EXISTS sessions (
    hash TEXT PRIMARY KEY,
    account INTEGER NOT NULL REFERENCES accounts,
    device TEXT NOT NULL,
    seen INTEGER NOT NULL
  );
  CREATE TABLE IF NOT EXISTS scans (
    id INTEGER PRIMARY KEY AUTOINCREMENT,
    account INTEGER NOT NULL REFERENCES accounts,
    name TEXT NOT NULL,
    created REAL,
    duration REAL,
    lat REAL,
    lon REAL,
    size INTEGER NOT NULL,
    hash TEXT NOT NULL,
    zip INTEGER NOT NULL,
    path TEXT NOT NULL UNIQUE
  );
  CREATE UNIQUE INDEX IF NOT EXISTS same_scan ON scans (account, ifnull(created, ''), hash);
  CREATE TABLE IF NOT EXISTS states (account INTEGER PRIMARY KEY REFERENCES accounts, record TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS shares (
    owner INTEGER NOT NULL REFERENCES accounts,
    viewer INTEGER NOT NULL REFERENCES accounts,
    PRIMARY KEY (owner, viewer)
  );
  CREATE TABLE IF NOT EXISTS consents (
    account INTEGER NOT NULL REFERENCES accounts,
    action TEXT NOT NULL,
    v TEXT NOT NULL,
    t TEXT NOT NULL,
    app TEXT NOT NULL,
    PRIMARY KEY (account, action, v, t)
  );
`;

export function openStore(folder: string): Store {
  const store = { folder, scans: join(folder, "scans"), incoming: join(folder, "incoming") };
  mkdirSync(store.scans, { recursive: true, mode: 0o700 });
  mkdirSync(store.incoming, { recursive: true, mode: 0o700 });
  const db = new Database(join(folder, "service.db"));
  db.pragma("journal_mode = WAL");
  // What was answered as stored must survive a power cut.
  db.pragma("synchronous = FULL");
  db.pragma("foreign_keys = ON");
  db.exec(TABLES);
  return { db, ...store };
}

/**
 * Makes this process the folder's only service, until it ends in whatever way, and removes what an interrupted one
 * left behind. Returns the function that gives the folder back.
 */
export function claimFolder(store: Store): () => void {
  const lock = new Database(join(store.folder, "running.lock"), { timeout: 0 });
  try {
    lock.exec("BEGIN EXCLUSIVE");
  } catch {
    lock.close();
    throw new Error(`Another running service already uses the data folder ${store.folder}.`);
  }
  removeLeftovers(store);
  return () => lock.close();
}

function removeLeftovers({ db, scans, incoming }: Store): void {
  for (const name of readdirSync(incoming)) rmSync(join(incoming, name));
  const listed = new Set(db.prepare<[], string>("SELECT path FROM scans").pluck().all());
  for (const name of readdirSync(scans)) {
    if (!listed.has(name)) rmSync(join(scans, name));
  }
}

/** Makes a rename in the folder durable. Windows can't open folders and needs no such call. */
export function flushFolder(folder: string): void {
  if (process.platform === "win32") return;
  const handle = openSync(folder, "r");
  try {
    fsyncSync(handle);
  } finally {
    closeSync(handle);
  }
}
