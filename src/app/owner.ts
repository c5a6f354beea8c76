/**
 * Whose data the key-value store holds. When another account signs in, what the last one saved here is set aside in a
 * database, and comes back at that account's next sign-in; until then it is neither shown nor sent.
 */

import { database } from "../base/database";
import { readText, removeKey, SPARE, storedKeys, writeText } from "../base/store";
import { deleteCopies } from "./scan-copies";

type Records = Record<string, string>;

const OWNER = "qlm-owner";
/** Stored as the owner while another account's records are put in: the records of both are then in the database. */
const CHANGING = "";

/** These describe the device, its files and its sign-in, whoever uses it. All other keys are the account's. */
const DEVICE = new Set(
  [
    ...["token", "user", "owner", "lang", "consent"],
    ...["mapdl", "mapfull", "bk", "scanpos", "merge1", "echo-fix1", "reading", "toolarge"],
    // The trained voice model lies in a database of the device.
    ...["vn", "voice-log"],
  ].map((name) => `qlm-${name}`),
);
/** Lists that aren't set aside: an old copy would bring back deleted scans, and the service sends them again. */
const RENEWED = new Set(["qlm-srvlist", "qlm-shrlist"]);

/** All records of each account under its owner's name. Those of the current owner are outdated, and never read. */
const accounts = database("qlm-accounts", "records");

/** Whose data the device holds; null before the first sign-in. */
export const storeOwner = () => readText(OWNER);

/**
 * Whether what was saved under `owner` belongs to the present account. Data from before the first sign-in belong to the first
 * account.
 */
export const isOwn = (owner: string | null) => owner === null || owner === storeOwner();

/**
 * Stores a sign-in, and gives the store to its account. False when there is no space for that: then nobody is signed in, and all
 * records are where they were.
 */
export async function handOver(next: string, signIn: Records): Promise<boolean> {
  const last = storeOwner();
  const session = { [OWNER]: next, ...signIn };
  // What was saved before anybody signed in belongs to the first who does.
  if (last === null || last === next) {
    if (fill(session)) return true;
    remove(signIn);
    if (last === null) removeKey(OWNER);
    return false;
  }

  const leaving = accountRecords();
  const returning = await exchange(last, leaving, next).catch((error) =>
    console.warn("records of the last account:", error),
  );
  if (!returning) return false;
  writeText(OWNER, CHANGING);
  clear();
  if (fill({ ...returning, ...session })) {
    // The recordings made here belong to the device and stay.
    await deleteCopies().catch((error) => console.warn("scans of the last account:", error));
    return true;
  }
  writeText(OWNER, CHANGING);
  clear();
  remove(signIn);
  fill({ ...leaving, [OWNER]: last });
  return false;
}

/**
 * Call it at the start: an app that was killed during `handOver` left only part of the records here. The database has all of
 * them.
 */
export function clearHalfChanged(): void {
  if (readText(OWNER) !== CHANGING) return;
  clear();
  writeText(OWNER, "nobody");
}

/** Sets the records of the last account aside, and gives those of the next one. */
async function exchange(last: string, leaving: Records, next: string): Promise<Records> {
  const returning = await accounts<Records>("readwrite", (store) => {
    store.put(leaving, last);
    return store.get(next);
  });
  return returning ?? {};
}

const accountKeys = () => storedKeys().filter((key) => !DEVICE.has(key) && !key.startsWith(SPARE));

function accountRecords(): Records {
  const keys = accountKeys().filter((key) => !RENEWED.has(key));
  return Object.fromEntries(keys.map((key) => [key, readText(key) ?? ""]));
}

const clear = () => accountKeys().forEach(removeKey);
const remove = (records: Records) => Object.keys(records).forEach(removeKey);
const fill = (records: Records) => Object.entries(records).every(([key, text]) => writeText(key, text));
