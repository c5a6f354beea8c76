/**
 * The service's start on its data folder: takes it for itself alone and sees to what a fault left there. Only unfinished
 * uploads are deleted. A damaged database and files that the database doesn't know are set aside.
 */

import { copyFileSync, existsSync, readdirSync, renameSync, rmSync, statSync } from "node:fs";
import { join } from "node:path";
import { DatabaseSync } from "@photostructure/sqlite";
import { copiesIn } from "./copies";
import { damageOf, isFault, isMissing, rescue } from "./damage";
import { keepReserve, releaseReserve } from "./full-disk";
import { factsIn } from "./scan-names";
import { rememberStates } from "./state";
import { changeTogether, DATABASE, type Folders, makeFolders, openStore, type Store } from "./store";

export interface Claim {
  store: Store;
  /** What the operator must know. */
  notices: string[];
  /** Unlocks the folder. */
  release(): void;
}

/** Locks the folder for this process. The lock ends with the process, even when it is killed. */
export function claimFolder(folder: string): Claim {
  const folders = makeFolders(folder);
  const lock = new DatabaseSync(join(folder, "running.lock"), { timeout: 0 });
  try {
    // Nothing is ever written there, so it needs no journal on the disk.
    lock.exec("PRAGMA journal_mode = MEMORY");
    lock.exec("BEGIN EXCLUSIVE");
  } catch (error) {
    lock.close();
    if (!isFault(error, BUSY)) throw error;
    throw new Error(`Another running service already uses the data folder ${folder}.`);
  }

  for (const name of filesIn(folders.incoming)) rmSync(join(folders.incoming, name));
  // Give up the reserve first: on a full disk the database couldn't even be opened.
  releaseReserve(folder);
  const path = join(folder, DATABASE);
  const damage = damageOf(path);
  const notices = damage ? replaceDatabase(folders, damage) : isMissing(path) ? takeCopy(folders) : [];
  const store = openStore(folder);
  notices.push(...sortScans(store));
  rememberStates(store);
  keepReserve(folder);
  return { store, notices, release: () => lock.close() };
}

/** SQLite's result code for a database that another process uses. */
const BUSY = 5;

const filesIn = (folder: string) =>
  readdirSync(folder, { withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => entry.name);

/** Scan files without a row are set aside, not deleted: their row may be in the lost database, or in a newer one. */
function sortScans(store: Store): string[] {
  const { db, scans, aside } = store;
  const taken = takeOverScans(store);
  const rows: { path: string }[] = db.prepare("SELECT path FROM scans").all();
  const listed = new Set(rows.map(({ path }) => path));
  const unknown = filesIn(scans).filter((name) => !listed.has(name));
  const known = filesIn(aside).filter((name) => listed.has(name) && !existsSync(join(scans, name)));
  for (const name of unknown) renameSync(join(scans, name), join(aside, name));
  for (const name of known) renameSync(join(aside, name), join(scans, name));
  const missing = rows.filter(({ path }) => !existsSync(join(scans, path)));

  const notices = [];
  if (taken)
    notices.push(`Scans that are newer than the database: ${taken}. They are in their accounts again.`);
  if (missing.length) {
    notices.push(
      `Scans whose file is missing: ${missing.length}. Put the files into ${scans} if you have a copy.`,
    );
  }
  if (known.length) notices.push(`Scan files that the database lists again: ${known.length}. They are back.`);
  if (unknown.length) {
    notices.push(
      `Scan files that the database doesn't list: ${unknown.length}. They now lie in ${aside},\n` +
        "and come back by themselves when the service starts with a database that lists them.",
    );
  }
  return notices;
}

/** Adds rows for scan files that the database doesn't know, except for deleted scans and removed accounts. Gives how many. */
function takeOverScans({ db, scans, aside }: Store): number {
  const insert = db.prepare(
    `INSERT OR IGNORE INTO scans (id, account, name, created, duration, lat, lon, size, hash, zip, path)
     SELECT ?, accounts.id, '', ?, ?, ?, ?, ?, ?, ?, ? FROM accounts
     WHERE accounts.id = ? AND NOT EXISTS (SELECT 1 FROM deleted_scans WHERE id = ?)`,
  );
  let taken = 0;
  changeTogether(db, () => {
    for (const folder of [scans, aside]) {
      for (const path of filesIn(folder)) {
        const facts = factsIn(path);
        if (!facts) continue;
        const { id, account, created, duration, lat, lon, hash, zip } = facts;
        const { size } = statSync(join(folder, path));
        const row = [id, created, duration, lat, lon, size, hash, zip ? 1 : 0, path, account, id];
        taken += insert.run(...row).changes;
      }
    }
  });
  return taken;
}

/** Puts a new database in the place of the damaged one, which is set aside. Gives the notices. */
function replaceDatabase(folders: Folders, damage: string): string[] {
  const { folder, incoming, aside, copies } = folders;
  const path = join(folder, DATABASE);
  const damaged = join(aside, `${new Date().toISOString().replace(/\W/g, "-")}-${DATABASE}`);
  if (!isMissing(path) && existsSync(`${path}-wal`)) {
    renameSync(`${path}-wal`, `${damaged}-wal`);
    // The database itself is sound: a copy was put back, beside the log of the one that had crashed.
    if (!damageOf(path))
      return [`The log beside ${path} belonged to another database. It now lies in ${aside}.`];
    renameSync(`${damaged}-wal`, `${path}-wal`);
  }

  const fresh = join(incoming, DATABASE);
  const newest = newestCopy(copies);
  const old = isMissing(path) ? null : rescue(path, newest && join(copies, newest), fresh);
  for (const part of ["-wal", "-shm", ""]) {
    if (existsSync(path + part)) renameSync(path + part, damaged + part);
  }
  const notice = `The database was damaged (${damage}). Its files now lie in ${damaged}*.`;
  const missing = `There is no copy of it. If you have one elsewhere, stop the service and put it in place of ${path}.`;
  if (old === null) return [notice, ...(newest ? takeCopy(folders) : [missing])];

  renameSync(fresh, path);
  const kept = "What can be read of it was kept.";
  if (!newest) return [notice, kept, missing];
  // Today's next copy would replace it.
  renameSync(join(copies, newest), `${damaged}-copy`);
  const rest = `The rest is from its copy ${newest}, also accounts with the passwords of that day: ${old}.`;
  return [notice, kept, rest];
}

const newestCopy = (copies: string) => copiesIn(copies).find((name) => !damageOf(join(copies, name)));

/** Puts the newest sound copy in the place of a lost database. Gives the notice. */
function takeCopy({ folder, incoming, copies }: Folders): string[] {
  const newest = newestCopy(copies);
  if (!newest) return [];
  const arriving = join(incoming, DATABASE);
  copyFileSync(join(copies, newest), arriving);
  renameSync(arriving, join(folder, DATABASE));
  return [`The database is now its copy ${newest}: the one before was lost.`];
}
