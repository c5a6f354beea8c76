/** The service's data folder: one database, the scan files beside it, and a folder for files still arriving. */

import {
  accessSync,
  chmodSync,
  closeSync,
  constants,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
} from "node:fs";
import { join } from "node:path";
import { type DatabaseSyncInstance as Database, DatabaseSync } from "@photostructure/sqlite";
import { report } from "./log";

export interface Folders {
  folder: string;
  /** Complete scan files, each with a row in the database. Their names say the same (`scan-names.ts`). */
  scans: string;
  /** Files that are still being received. */
  incoming: string;
  /** What the service can't use but must not delete: damaged databases, and scan files that the database doesn't list. */
  aside: string;
  /** The daily copies of the database. */
  copies: string;
}

export interface Store extends Folders {
  db: Database;
}

// Numbers of accounts and scans are never used again: devices keep files under them, and anglers share with them.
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
  CREATE TABLE IF NOT EXISTS deleted_scans (
    id INTEGER PRIMARY KEY,
    account INTEGER NOT NULL REFERENCES accounts
  );
  CREATE TABLE IF NOT EXISTS states (account INTEGER PRIMARY KEY REFERENCES accounts, record TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS past_states (
    account INTEGER NOT NULL REFERENCES accounts,
    version TEXT NOT NULL,
    PRIMARY KEY (account, version)
  );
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

export const DATABASE = "service.db";
/** How long a change waits for that of another process, such as the account command, in milliseconds. */
const LONGEST_WAIT = 5000;
/** What the service keeps in its folder, and the rights to it. */
const MODES: Record<string, number> = {
  [DATABASE]: 0o600,
  [`${DATABASE}-wal`]: 0o600,
  [`${DATABASE}-shm`]: 0o600,
  "running.lock": 0o600,
  reserve: 0o600,
  scans: 0o700,
  incoming: 0o700,
  "set-aside": 0o700,
  copies: 0o700,
};

export function makeFolders(folder: string): Folders {
  requireRights(folder);
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 });
  } catch (cause) {
    throw new Error(`The data folder ${folder} can't be made. Choose another one with the setting DATA.`, {
      cause,
    });
  }
  const inside = (name: string) => {
    const path = join(folder, name);
    mkdirSync(path, { recursive: true, mode: 0o700 });
    return path;
  };
  return {
    folder,
    scans: inside("scans"),
    incoming: inside("incoming"),
    aside: inside("set-aside"),
    copies: inside("copies"),
  };
}

/** Refuses files of another user: a copy was put back, or the service started, under the wrong name. */
export function requireRights(folder: string): void {
  if (!existsSync(folder)) return;
  try {
    const own = readdirSync(folder).filter((name) => Object.hasOwn(MODES, name));
    for (const name of ["", ...own]) accessSync(join(folder, name), constants.R_OK | constants.W_OK);
  } catch (cause) {
    const { code, path } = cause as NodeJS.ErrnoException;
    if (code !== "EACCES") throw cause;
    const words =
      `${path} belongs to another user of this machine.\n` +
      `Go on as that user, or make the data yours: sudo chown -R ${process.getuid?.()} ${folder}`;
    throw new Error(words, { cause });
  }
}

export function openStore(folder: string): Store {
  const folders = makeFolders(folder);
  closeToOthers(folder);
  return { db: openDatabase(join(folder, DATABASE)), ...folders };
}

export function openDatabase(path: string): Database {
  // Make the file before the database opens it: those that the database puts beside it get the same rights.
  closeSync(openSync(path, "a", 0o600));
  const db = new DatabaseSync(path, { timeout: LONGEST_WAIT });
  db.exec("PRAGMA journal_mode = WAL");
  // What was answered as stored must survive a power cut.
  db.exec("PRAGMA synchronous = FULL");
  // Keep the log short, so that it is soon written from its start again: on a full disk it couldn't grow.
  db.exec("PRAGMA wal_autocheckpoint = 50");
  db.exec(TABLES);
  return db;
}

export const openToRead = (path: string): Database =>
  new DatabaseSync(path, { readOnly: true, timeout: LONGEST_WAIT });

/** Makes all of these changes, or none when one of them fails. */
export function changeTogether(db: Database, change: () => void): void {
  db.exec("BEGIN IMMEDIATE");
  try {
    change();
    db.exec("COMMIT");
  } catch (error) {
    // Some faults, like a full disk, have already rolled the changes back.
    if (db.isTransaction) db.exec("ROLLBACK");
    throw error;
  }
}

/** Earlier versions and copies put back may have left files that every user of the machine can read. */
function closeToOthers(folder: string): void {
  const names = readdirSync(folder);
  const own = names.filter((name) => Object.hasOwn(MODES, name));
  try {
    for (const name of own) chmodSync(join(folder, name), MODES[name]);
    // A folder that holds other things too isn't the service's to close.
    if (own.length === names.length) chmodSync(folder, 0o700);
  } catch (error) {
    report(`Other users of this machine may be able to read ${folder}.`, error);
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
