/** When an account agreed to the terms, or withdrew that. */

import { type Actions, malformed, parseRecord, type ReadBody, Refusal, textOf } from "./requests";
import type { Store } from "./store";

const LONGEST_TEXT = 100;
/** Nobody changes their mind this often. */
const MOST_EVENTS = 1000;

export const consentActions = (store: Store, readBody: ReadBody): Actions => ({
  "POST consent": {
    who: "signed in",
    async run({ account, request }) {
      const { app, action, v, t } = parseRecord(await readBody(request, account.id));
      if (action !== "grant" && action !== "withdraw") throw malformed();
      const { events }: { events: number } = store.db
        .prepare("SELECT count(*) AS events FROM consents WHERE account = ?")
        .get(account.id);
      if (events >= MOST_EVENTS) throw new Refusal(413, "full");
      // A device sends an event again when it didn't get the answer.
      store.db
        .prepare("INSERT OR IGNORE INTO consents (account, action, v, t, app) VALUES (?, ?, ?, ?, ?)")
        .run(account.id, action, textOf(v, LONGEST_TEXT), textOf(t, LONGEST_TEXT), textOf(app, LONGEST_TEXT));
      return {};
    },
  },
});
