/**
 * Copies of the database: one a day, renewed every ten minutes. The scan files never change, so a backup of them together
 * with such a copy is complete.
 */

import { closeSync, openSync, readdirSync, renameSync, rmSync, statfsSync, statSync } from "node:fs";
import { open } from "node:fs/promises";
import { join } from "node:path";
import { damageOf } from "./damage";
import { report } from "./log";
import { DATABASE, flushFolder, type Store } from "./store";

export const KEPT_COPIES = 7;
const NAME = /^\d{4}-\d\d-\d\d\.db$/;
/** A copy takes at most this share of the disk's free space. */
const MOST_SPACE = 1 / 4;
/** Time between two copies, in milliseconds. */
const PAUSE = 600 * 1000;

const nameOfToday = () => `${new Date().toISOString().slice(0, 10)}.db`;

/** The names of the copies, the newest first. A date in the future comes from a wrong clock, and counts as the oldest. */
export function copiesIn(folder: string): string[] {
  const today = nameOfToday();
  const names = readdirSync(folder).filter((name) => NAME.test(name));
  const isAhead = (name: string) => Number(name > today);
  return names.sort((a, b) => isAhead(a) - isAhead(b) || (a < b ? 1 : -1));
}

export function copyDaily(store: Store): void {
  const copy = () =>
    copyToday(store).catch(({ message }: Error) => report("The database could not be copied:", message));
  copy();
  setInterval(copy, PAUSE).unref();
}

/** A copy gets its name once it is complete and on the disk; only then the oldest one is deleted. */
export async function copyToday({ db, folder, copies }: Store): Promise<void> {
  const name = nameOfToday();
  const changed = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
  const database = join(folder, DATABASE);
  const copied = changed(join(copies, name));
  // A time in the future comes from a wrong clock, and doesn't count.
  if (copied <= Date.now() && copied > Math.max(changed(database), changed(`${database}-wal`))) return;

  const { size }: { size: number } = db
    .prepare("SELECT page_count * page_size AS size FROM pragma_page_count, pragma_page_size")
    .get();
  const { bavail, bsize } = statfsSync(copies);
  if (size > bavail * bsize * MOST_SPACE) throw new Error("The disk has too little free space.");

  const part = join(copies, "unfinished");
  try {
    closeSync(openSync(part, "w", 0o600));
    db.prepare("VACUUM INTO ?").run(part);
    const file = await open(part, "r+");
    await file.sync().finally(() => file.close());
    renameSync(part, join(copies, name));
    flushFolder(copies);
  } catch (error) {
    // A copy of a damaged database may fail as if the disk were full.
    const damage = damageOf(database);
    if (!damage) throw error;
    throw new Error(`it is damaged (${damage}). Start the service anew: it keeps what can be read.`);
  } finally {
    rmSync(part, { force: true });
  }
  for (const old of copiesIn(copies).slice(KEPT_COPIES)) rmSync(join(copies, old));
}
