/** Sharing: who may see all of an account's scans. */

import { accountByEmail, accountById } from "./accounts";
import { type Actions, malformed, numberOf, parseRecord, type ReadBody, Refusal, unknown } from "./requests";
import type { Store } from "./store";

export const mayView = (store: Store, owner: number, viewer: number) =>
  store.db.prepare("SELECT 1 FROM shares WHERE owner = ? AND viewer = ?").get(owner, viewer) !== undefined;

export const sharingActions = (store: Store, readBody: ReadBody): Actions => ({
  "GET share_list": {
    who: "approved",
    run({ account }) {
      const people = (theirs: "owner" | "viewer", mine: "owner" | "viewer") =>
        store.db
          .prepare(
            `SELECT accounts.id, accounts.name AS meno FROM shares JOIN accounts ON accounts.id = ${theirs}
             WHERE ${mine} = ? ORDER BY accounts.name, accounts.id`,
          )
          .all(account.id);
      return { mine: people("viewer", "owner"), withme: people("owner", "viewer") };
    },
  },
  "POST share_add": {
    who: "approved",
    async run({ account, request }) {
      const { who } = parseRecord(await readBody(request, account.id));
      if (typeof who !== "string" && typeof who !== "number") throw malformed();
      const text = String(who).trim();
      // The lists show the number as "#12".
      const number = /^#?(\d+)$/.exec(text)?.[1];
      const viewer = number ? accountById(store, Number(number)) : accountByEmail(store, text);
      if (!viewer) throw new Refusal(404, "noSuchUser");
      if (viewer.id === account.id) throw new Refusal(400, "ownAccount");
      store.db
        .prepare("INSERT OR IGNORE INTO shares (owner, viewer) VALUES (?, ?)")
        .run(account.id, viewer.id);
      return { meno: viewer.name };
    },
  },
  "POST share_del": {
    who: "approved",
    async run({ account, request }) {
      const viewer = numberOf(parseRecord(await readBody(request, account.id)).id);
      const { changes } = store.db
        .prepare("DELETE FROM shares WHERE owner = ? AND viewer = ?")
        .run(account.id, viewer);
      if (!changes) throw unknown();
      return {};
    },
  },
});
