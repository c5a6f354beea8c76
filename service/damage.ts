/** Recognises a damaged database, and saves what can be read of it. */

import { existsSync, statSync } from "node:fs";
import { type DatabaseSyncInstance as Database, DatabaseSync } from "@photostructure/sqlite";
import { changeTogether, openDatabase, openToRead } from "./store";

/** SQLite's result codes. */
const CORRUPT = 11;
const NO_DATABASE = 26;

/** Compares SQLite's primary result codes: they are the lowest byte of the extended ones. */
export const isFault = (error: unknown, ...codes: number[]): error is Error =>
  error instanceof Error && "errcode" in error && codes.includes(Number(error.errcode) & 0xff);

export const isMissing = (path: string) => !statSync(path, { throwIfNoEntry: false })?.size;

/** What is wrong with a database, null for a sound or a missing one. Reading alone leaves its files as they are. */
export function damageOf(path: string): string | null {
  if (isMissing(path)) return existsSync(`${path}-wal`) ? "only its log is left" : null;
  try {
    const db = openToRead(path);
    try {
      const { quick_check: found }: { quick_check: string } = db.prepare("PRAGMA quick_check(1)").get();
      return found === "ok" ? null : found.slice(found.lastIndexOf("\n") + 1);
    } finally {
      db.close();
    }
  } catch (error) {
    if (isFault(error, CORRUPT, NO_DATABASE)) return error.message;
    throw error;
  }
}

/**
 * Fills a new database with the rows that can be read of a damaged one. In place of the others it takes those of the copy.
 * Gives the number of accounts that are the copy's, null where nothing can be read.
 */
export function rescue(damagedPath: string, copyPath: string | undefined, path: string): number | null {
  const damaged = openDamaged(damagedPath);
  if (!damaged) return null;
  const db = openDatabase(path);
  db.prepare("ATTACH ? AS copy").run(copyPath ?? ":memory:");
  // Whether a row's account is lost can only be told when all rows are there.
  db.exec("PRAGMA foreign_keys = OFF");
  // The highest numbers given so far come first, so that none is given twice.
  const tables: { name: string }[] = db
    .prepare("SELECT name FROM sqlite_schema WHERE type = 'table' ORDER BY name <> 'sqlite_sequence'")
    .all();
  const lost: Record<string, number[]> = {};
  changeTogether(db, () => {
    for (const { name } of tables) lost[name] = fill(db, name, damaged);
    // No device may take for deleted what an older state lacks.
    db.prepare(
      `DELETE FROM past_states WHERE account NOT IN (SELECT account FROM states)
       OR account IN (SELECT value FROM json_each(?))`,
    ).run(JSON.stringify(lost.states));
    // What was removed since the copy must not come back with it. An account loses its state only when it is removed.
    db.exec("DELETE FROM scans WHERE id IN (SELECT id FROM deleted_scans)");
    if (copyPath) {
      db.exec(`DELETE FROM accounts WHERE id IN (SELECT account FROM copy.states)
               AND id NOT IN (SELECT account FROM main.states)`);
    }
    const orphans: { table: string; rowid: number }[] = db
      .prepare("SELECT * FROM pragma_foreign_key_check")
      .all();
    for (const { table, rowid } of orphans) db.prepare(`DELETE FROM ${table} WHERE rowid = ?`).run(rowid);
  });
  db.close();
  damaged.close();
  return lost.accounts.length;
}

/** Opens a database as far as it can be read; gives null where not even its tables are known. */
function openDamaged(path: string): Database | null {
  const db = new DatabaseSync(path, { readOnly: true, returnArrays: true, defensive: false });
  try {
    // Otherwise SQLite refuses a file that has lost its end.
    db.exec("PRAGMA writable_schema = ON");
    if (db.prepare("SELECT 1 FROM sqlite_schema").get()) return db;
  } catch (error) {
    if (!isFault(error, CORRUPT, NO_DATABASE)) throw error;
  }
  db.close();
  return null;
}

/** Fills one table. Gives the numbers of the rows that come from the copy. */
function fill(db: Database, table: string, damaged: Database): number[] {
  const described: { name: string }[] = db.prepare("SELECT name FROM pragma_table_info(?)").all(table);
  const columns = described.map(({ name }) => name);
  const insert = db.prepare(`INSERT OR IGNORE INTO ${table} (${columns}) VALUES (${columns.map(() => "?")})`);
  // An earlier version may have made the copy, without this table.
  const isCopied = db.prepare("SELECT 1 FROM copy.sqlite_schema WHERE name = ?").get(table);
  const copied: { id: number }[] = isCopied
    ? db.prepare(`SELECT rowid AS id FROM copy.${table} ORDER BY id`).all()
    : [];

  const lost: number[] = [];
  // The indexes may be damaged, too.
  const rows = `SELECT rowid, ${columns} FROM ${table} NOT INDEXED WHERE rowid > ? ORDER BY rowid`;
  for (const row of readableRows(damaged, rows, copied, lost)) insert.run(...row);
  if (lost.length) {
    db.prepare(
      `INSERT OR IGNORE INTO ${table} (${columns}) SELECT ${columns} FROM copy.${table}
       WHERE rowid IN (SELECT value FROM json_each(?))`,
    ).run(JSON.stringify(lost));
  }
  return lost;
}

/**
 * Gives the rows that can be read. Where the damage begins, the copy's next row is noted as lost, and reading goes on behind
 * it; behind the last one it goes on from the end.
 */
function* readableRows(
  db: Database,
  query: string,
  copied: { id: number }[],
  lost: number[],
): Generator<unknown[]> {
  let last = Number.MIN_SAFE_INTEGER;
  for (const id of [last, ...copied.map((row) => row.id)]) {
    if (id < last) continue;
    if (id > last) lost.push(id);
    last = id;
    try {
      for (const [number, ...row] of db.prepare(query).iterate(last)) {
        last = Math.max(last, number);
        yield row;
      }
      return;
    } catch {
      // The damage begins here.
    }
  }
  try {
    for (const [, ...row] of db.prepare(`${query} DESC`).iterate(last)) yield row;
  } catch {
    // The damage ends here.
  }
}
