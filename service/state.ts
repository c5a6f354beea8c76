/**
 * The account's pins, swim spot and settings: one record, kept as the device sent it. Each is read with the name of its
 * version; a device that sends the name back replaces that version only, not one that another device has sent meanwhile.
 */

import { createHash } from "node:crypto";
import { hasMapAccess } from "./accounts";
import { type Actions, isRecord, malformed, parseRecord, type ReadBody, Refusal } from "./requests";
import type { Store } from "./store";

/** The app reads it also where it comes from another origin. */
export const VERSION_HEADER = "X-QLM-Rev";

const versionOf = (record: string) => createHash("sha256").update(record).digest("hex").slice(0, 16);

function recordOf(store: Store, account: number): string {
  const row: { record: string } | undefined = store.db
    .prepare("SELECT record FROM states WHERE account = ?")
    .get(account);
  return row?.record ?? "{}";
}

export const stateActions = (store: Store, readBody: ReadBody, readWaiting: ReadBody): Actions => ({
  "GET state": {
    who: "signed in",
    run({ account, reply }) {
      const record = recordOf(store, account.id);
      reply.type("application/json; charset=utf-8").header(VERSION_HEADER, versionOf(record));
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
      if (query.rev !== undefined && query.rev !== versionOf(recordOf(store, account.id))) {
        throw new Refusal(409, "outdatedState");
      }
      store.db.prepare("INSERT OR REPLACE INTO states (account, record) VALUES (?, ?)").run(account.id, text);
      return {};
    },
  },
});
