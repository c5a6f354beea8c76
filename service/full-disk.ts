/** Recognises a full disk, and keeps a reserve with which people can still sign in, and delete scans to free space. */

import { randomBytes } from "node:crypto";
import { rmSync, statSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { report } from "./log";

/** Many times what one small change of the database needs. */
const RESERVE_BYTES = 1024 * 1024;
const FULL = ["ENOSPC", "EDQUOT"];
/** SQLite's result codes for a full disk, and for one without space for the index of the log. */
const DATABASE_FULL = [13, 4874];

interface Fault extends Error {
  code?: unknown;
  /** Some of SQLite's calls give the primary code here, and the extended one below. */
  errcode?: unknown;
  sqliteExtendedCode?: unknown;
}

export const isDiskFull = (error: unknown): boolean => {
  if (!(error instanceof Error)) return false;
  const { code, errcode, sqliteExtendedCode = errcode }: Fault = error;
  return FULL.includes(String(code)) || DATABASE_FULL.includes(Number(sqliteExtendedCode));
};

/** Opens the database, which needs a little free space even for reading, or tells the operator what to do. */
export function withSpace<Result>(folder: string, open: () => Result): Result {
  try {
    return open();
  } catch (cause) {
    if (!isDiskFull(cause)) throw cause;
    const words =
      `The disk is full, and the database in ${folder} can't be opened without a little room.\n` +
      "Nothing is lost: free a few megabytes by deleting or moving other files, and start again.";
    throw new Error(words, { cause });
  }
}

/** Makes a small change in the data folder. On a full disk the reserve is given up for it. */
export function withReserve<Result>(folder: string, change: () => Result): Result {
  try {
    return change();
  } catch (error) {
    if (!isDiskFull(error)) throw error;
    releaseReserve(folder);
    return change();
  } finally {
    keepReserve(folder);
  }
}

const reserveIn = (folder: string) => join(folder, "reserve");

export const releaseReserve = (folder: string) => rmSync(reserveIn(folder), { force: true });

/** Fills the reserve, as far as the disk allows. With random bytes: some file systems store zeros without using space. */
export function keepReserve(folder: string): void {
  const reserve = reserveIn(folder);
  if (statSync(reserve, { throwIfNoEntry: false })?.size === RESERVE_BYTES) return;
  try {
    writeFileSync(reserve, randomBytes(RESERVE_BYTES), { mode: 0o600 });
  } catch (error) {
    if (!isDiskFull(error)) report("No room could be reserved on the disk.", error);
  }
}
