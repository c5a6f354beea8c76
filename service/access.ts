/** Approval: what the account may do, and asking the administrator for more. */

import { setRequest } from "./accounts";
import { type Actions, parseRecord, type ReadBody, textOf } from "./requests";
import type { Store } from "./store";

/**
 * Serves two actions to signed-in accounts: one reports the rights of the account it is handed,
 * the other stores a note asking for approval.
 */
const LONGEST_NOTE = 300;

export const accessActions = (store: Store, readBody: ReadBody): Actions => ({
  "GET access_me": {
    who: "signed in",
    run: ({ account }) => ({ approved: account.approved, admin: account.admin }),
  },
  "POST access_req": {
    who: "signed in",
    async run({ account, request }) {
      const { note } = parseRecord(await readBody(request, account.id));
      // A request without a note passes an empty text, since null means that nothing was asked.
      setRequest(store, account, textOf(note ?? "", LONGEST_NOTE));
      return {};
    },
  },
});
