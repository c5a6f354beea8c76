/** Invites the user of an Android browser to install the app. */

import { ageOf } from "../base/clock";
import { readText, writeText } from "../base/store";
import { texts } from "../texts";
import { QDlg } from "./dialogs";
import { leave, mayEnd } from "./leave";
import { packageOffered } from "./package";
import { testMode } from "./session";

const KEY = "qlm-newapp";
const PAUSE = 3 * 86_400_000;
const FIRST = 12_000;
const AGAIN = 15_000;
const ATTEMPTS = 5;

export function setUpNewApp(): void {
  if (window.QLM_NATIVE || testMode() || !/android/i.test(navigator.userAgent)) return;
  // A missing or unreadable time counts as 0, which is so long ago that the pause is over.
  if (ageOf(Number(readText(KEY)) || 0) < PAUSE) return;
  setTimeout(attemptPrompt, FIRST, 1);
}

/**
 * While something else is open it tries again, at 12, 27, 42, 57 and 72 seconds after the start.
 * The fifth attempt asks even if the page is still busy.
 */
function attemptPrompt(attempt: number): void {
  const busy = document.querySelector(".qdlg, .newsdlg, dialog[open], #wiz, .lgpage");
  if (busy && attempt < ATTEMPTS) setTimeout(attemptPrompt, AGAIN, attempt + 1);
  else void prompt();
}

async function prompt(): Promise<void> {
  if (!(await packageOffered())) return;
  const { title, ok, later, text } = texts.app.updates.newApp;
  const wanted = await QDlg.confirm(text, { title, icon: "smartphone", ok, cancel: later });
  // Stored after either answer, so a refusal also starts the pause of three days. Without an
  // offered package nothing is stored.
  writeText(KEY, String(Date.now()));
  if (wanted && mayEnd()) await leave(() => location.assign("appka"));
}
