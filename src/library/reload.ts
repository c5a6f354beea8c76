/** The app loads itself again when something changed that it reads only at its start. */

import { mayLeaveByItself } from "../app/leave";
import { attempt } from "../base/guard";

/**
 * Reloads the page, at most `times` in one browser session, which are counted under `counter`. Returns false when the page
 * stays: the caller may try again later.
 */
export async function reloadPage(counter: string, times: number): Promise<boolean> {
  const done = Number(readSession(counter)) || 0;
  if (done >= times || !(await mayLeaveByItself())) return false;
  // If the count can't be stored, nothing would end the reloading.
  if (!writeSession(counter, String(done + 1))) return false;
  location.reload();
  return true;
}

/** What is stored until the browser, or the app in the shell, is closed. */
const readSession = (key: string) => attempt("session store", () => sessionStorage.getItem(key)) ?? null;

export const writeSession = (key: string, value: string | null) =>
  attempt("session store", () => {
    if (value === null) sessionStorage.removeItem(key);
    else sessionStorage.setItem(key, value);
    return true;
  }) ?? false;
