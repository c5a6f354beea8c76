/** The app loads itself again when something changed that it reads only at its start. */

import { isAtWork } from "../app/at-work";
import { query } from "../base/dom";
import { attempt } from "../base/guard";

/**
 * Reloads at most `times` in one browser session, which are counted under `counter`; never while the boat is at work, under
 * a question or while a scan is loading. False: the page stays, and the next occasion may try again.
 */
export function reloadPage(counter: string, times: number): boolean {
  if (isAtWork() || query(".qdlg, #loadDlg[open]")) return false;
  const done = Number(readSession(counter)) || 0;
  // Without a store nothing would end the reloading.
  if (done >= times || !writeSession(counter, String(done + 1))) return false;
  location.reload();
  return true;
}

/** What is stored until the browser, or the app in the shell, is closed. */
export const readSession = (key: string) =>
  attempt("session store", () => sessionStorage.getItem(key)) ?? null;

export const writeSession = (key: string, value: string | null) =>
  attempt("session store", () => {
    if (value === null) sessionStorage.removeItem(key);
    else sessionStorage.setItem(key, value);
    return true;
  }) ?? false;
