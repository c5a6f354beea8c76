/** An approval that is given or taken back while the app is open: the page starts again with its new rights. */

import { hasAccess, isAdmin, session, testMode } from "../app/session";
import { getJson } from "../base/http";
import { asRecord } from "../base/store";
import { reloadPage, writeSession } from "./reload";

const AFTER_START = 4000;
/** Without a time limit, an answer that never ends would block all later requests. */
const LONGEST_ANSWER = 20_000;
const EVERY = 5 * 60_000;
/** Answers that never match the page's rights must not reload it for ever. */
const RELOADS = 3;
const COUNTER = "qlm-accrl";

let asking = false;

export function followApproval(): void {
  if (!session.QLM_SRV || isAdmin() || testMode()) return;
  setTimeout(pollAccessApproval, AFTER_START);
  setInterval(pollAccessApproval, EVERY);
  document.addEventListener("visibilitychange", pollAccessApproval);
}

async function pollAccessApproval(): Promise<void> {
  if (asking || !navigator.onLine || document.hidden) return;
  asking = true;
  try {
    const signal = AbortSignal.timeout(LONGEST_ANSWER);
    const rights = asRecord(await getJson("api?a=access_me", { cache: "no-store", signal }));
    if (!rights) return;
    if (Boolean(rights.approved) === hasAccess()) writeSession(COUNTER, null);
    else await reloadPage(COUNTER, RELOADS);
  } catch (error) {
    console.info("approval:", error);
  } finally {
    asking = false;
  }
}
