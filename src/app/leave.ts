/**
 * Everything that leaves the page or reloads it asks here. The page stays while the boat needs it, and goes only once the
 * recording is saved.
 */

import { sleep } from "../base/breathe";
import { query } from "../base/dom";
import { operation } from "../base/operation";
import { texts } from "../texts";
import { QDlg } from "./dialogs";

/** Whether a boat or a recording needs the page: "now", or "soon" while a lost boat may be back in reach at any moment. */
export const pageNeed = operation("pageNeed", (): "now" | "soon" | null => null);
/** Saves what was recorded since the last save. */
export const saveRecording = operation("saveRecording", (): Promise<unknown> => Promise.resolve());
/** Whether a recording found no space in the store and its file wasn't handed on yet: it would be lost with the page. */
export const isUnsaved = operation("isUnsaved", (): boolean => false);
/** Sends what the account hasn't got yet. */
export const sendUnsent = operation("sendUnsent", (): Promise<void> => Promise.resolve());

/** If the store doesn't answer, the page is left after this many ms. */
const PATIENCE = 5000;

const save = () =>
  Promise.race([saveRecording().catch((error) => console.warn("recording:", error)), sleep(PATIENCE)]);

/** The angler is leaving: nothing else may load the page anew meanwhile. */
let isEnding = false;
/** The number of running tasks that would be lost with the page. */
let errands = 0;

export function setUpLeaving(): void {
  document.addEventListener("click", followByHand);
  window.addEventListener("beforeunload", (event) => {
    if (errands) event.preventDefault();
  });
}

/** Until the work has ended the page doesn't reload by itself, and the browser asks before it closes it. */
export function keepPageFor<T>(work: Promise<T>): Promise<T> {
  errands++;
  return work.finally(() => errands--);
}

/**
 * Call it before a reload that the user hasn't asked for. False while the page is needed or something isn't saved; the caller may
 * try again later.
 */
export async function mayLeaveByItself(): Promise<boolean> {
  if (isNeeded()) return false;
  await save();
  return !isNeeded();
}

/** What the angler may be in the middle of: a question, a scan that is being read, a drawing on the boat's map. */
const BEGUN = ".qdlg, #loadDlg[open], #apBar:not([hidden])";

const isNeeded = () => isEnding || errands > 0 || pageNeed() !== null || isUnsaved() || query(BEGUN) !== null;

/**
 * Call it before a reload that the angler has asked for. The app is back within seconds and finds the boat by itself, so he may
 * decide.
 */
export const mayReload = async () =>
  pageNeed() !== "now" || QDlg.confirm(texts.app.updates.busyAsk, { icon: "sailboat" });

/**
 * Call it before a sign-out or the end of the consent. Refused while the boat needs the page: nobody could stop the boat until
 * the angler has signed in again, or agreed to the terms.
 */
export function mayEnd(refusal = texts.app.leaveLater): boolean {
  if (pageNeed() !== "now") return true;
  void QDlg.alert(refusal);
  return false;
}

/**
 * Call it when the session or the data are about to end: nothing else reloads the page from now on, and the account gets what it
 * lacks.
 */
export async function beginEnd(): Promise<void> {
  isEnding = true;
  await sendUnsent();
}

/** Saves the recording, then leaves the page by `go`. */
export async function leave(go: () => void): Promise<void> {
  await save();
  go();
}

/**
 * Follows links that leave the page: to another language, the sign-in, the site around the app. Downloads, new tabs and windows
 * don't leave it.
 */
function followByHand(event: MouseEvent): void {
  const { target, ctrlKey, metaKey, shiftKey } = event;
  const link =
    target instanceof Element && target.closest<HTMLAnchorElement>("a[href]:not([target], [download])");
  if (!link || ctrlKey || metaKey || shiftKey) return;
  event.preventDefault();
  void followLinkTo(link);
}

async function followLinkTo({ href, dataset }: HTMLAnchorElement): Promise<void> {
  if (dataset.lang ? await mayReload() : mayEnd()) await leave(() => location.assign(href));
}
