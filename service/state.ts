/**
 * The account's pins, swim spot and settings: one record, kept as the device sent it. Each version of it has a name. A device
 * that sends the name back replaces only that version, not one that another device has sent meanwhile.
 *
 * The names of past versions are kept, too. A device that sends an unknown one has seen a later state of this database, of
 * which an older copy was put back since: what the account lacks then wasn't deleted.
 */

import { createHash } from "node:crypto";
import { hasMapAccess } from "./accounts";
import { type Actions, isRecord, malformed, parseRecord, type ReadBody, Refusal, textOf } from "./requests";
import { changeTogether, type Store } from "./store";

const VERSION_HEADER = "X-QLM-Rev";
/** Whether the version that the device names is this one or a past one: "1" or "0". */
const KNOWN_HEADER = "X-QLM-Known";
/** The same for the name that the device itself gave to its last change, in case the answer to that was lost. */
const ARRIVED_HEADER = "X-QLM-Arrived";
/** Headers that the app may also read from another origin. */
export const STATE_HEADERS = `${VERSION_HEADER}, ${KNOWN_HEADER}, ${ARRIVED_HEADER}`;
const LONGEST_NAME = 20;
/** Past names that are kept for each account; a change adds two or three. A device with an older one deletes nothing. */
const MOST_NAMES = 10_000;

const versionOf = (record: string) => createHash("sha256").update(record).digest("hex").slice(0, 16);

function recordOf(store: Store, account: number): string {
  const row: { record: string } | undefined = store.db
    .prepare("SELECT record FROM states WHERE account = ?")
    .get(account);
  return row?.record ?? "{}";
}

const isPast = (store: Store, account: number, version: unknown) =>
  typeof version === "string" &&
  store.db.prepare("SELECT 1 FROM past_states WHERE account = ? AND version = ?").get(account, version) !==
    undefined;

/** A name that is noted again moves to the end, and is forgotten last. */
function remember(store: Store, account: number, names: string[]): void {
  const insert = store.db.prepare("INSERT OR REPLACE INTO past_states (account, version) VALUES (?, ?)");
  for (const name of names) insert.run(account, name);
  store.db
    .prepare(
      `DELETE FROM past_states WHERE account = ? AND rowid <=
         (SELECT rowid FROM past_states WHERE account = ? ORDER BY rowid DESC LIMIT 1 OFFSET ?)`,
    )
    .run(account, account, MOST_NAMES);
}

/** Notes the names of all stored records: an earlier version of the service, which keeps no names, may have written them. */
export function rememberStates(store: Store): void {
  const accounts: { account: number }[] = store.db.prepare("SELECT account FROM states").all();
  changeTogether(store.db, () => {
    for (const { account } of accounts) {
      const version = versionOf(recordOf(store, account));
      if (!isPast(store, account, version)) remember(store, account, [version]);
    }
  });
}

export const stateActions = (store: Store, readBody: ReadBody, readWaiting: ReadBody): Actions => ({
  "GET state": {
    who: "signed in",
    run({ account, query, reply }) {
      const record = recordOf(store, account.id);
      const version = versionOf(record);
      const isKnown = query.known === version || isPast(store, account.id, query.known);
      reply
        .type("application/json; charset=utf-8")
        .header(VERSION_HEADER, version)
        .header(KNOWN_HEADER, isKnown ? "1" : "0")
        .header(ARRIVED_HEADER, isPast(store, account.id, query.sent) ? "1" : "0");
      return record;
    },
  },
  "POST state": {
    who: "signed in",
    async run({ account, query, request }) {
      const text = await (hasMapAccess(account) ? readBody : readWaiting)(request, account.id);
      const { pins, swim, settings } = parseRecord(text);
      if (!Array.isArray(pins)) throw malformed();
      if (swim !== null && swim !== undefined && !isRecord(swim)) throw malformed();
      if (settings !== null && settings !== undefined && !isRecord(settings)) throw malformed();
      const last = versionOf(recordOf(store, account.id));
      if (query.rev !== undefined && query.rev !== last) throw new Refusal(409, "outdatedState");
      const names = [last, versionOf(text)];
      if (query.as !== undefined) names.push(textOf(query.as, LONGEST_NAME));
      changeTogether(store.db, () => {
        remember(store, account.id, names);
        store.db
          .prepare("INSERT OR REPLACE INTO states (account, record) VALUES (?, ?)")
          .run(account.id, text);
      });
      return {};
    },
  },
});
