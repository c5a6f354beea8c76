/** The account's pins, swim spot and settings: one record, kept as the device sent it. */

import { type Actions, isRecord, malformed, parseRecord, readBody } from "./requests";
import type { Store } from "./store";

export const stateActions = (store: Store, stateLimit: number): Actions => ({
  "GET state": {
    who: "signed in",
    run({ account, reply }) {
      const record = store.db
        .prepare<[number], string>("SELECT record FROM states WHERE account = ?")
        .pluck()
        .get(account.id);
      reply.type("application/json; charset=utf-8");
      return record ?? "{}";
    },
  },
  "POST state": {
    who: "signed in",
    async run({ account, request }) {
      const text = await readBody(request, stateLimit);
      const { pins, swim, settings } = parseRecord(text);
      if (!Array.isArray(pins)) throw malformed();
      if (swim !== null && swim !== undefined && !isRecord(swim)) throw malformed();
      if (settings !== null && settings !== undefined && !isRecord(settings)) throw malformed();
      store.db.prepare("INSERT OR REPLACE INTO states (account, record) VALUES (?, ?)").run(account.id, text);
      return {};
    },
  },
});
