/**
 * The way out of the page, for everything that leaves it or loads it anew. The page stays while the boat needs it, and goes
 * only once what was recorded is safe.
 */

import { sleep } from "../base/breathe";
import { query } from "../base/dom";
import { operation } from "../base/operation";
import { texts } from "../texts";
import { QDlg } from "./dialogs";

/** Whether a boat or a recording needs the page: now, or soon, as a boat does that may be back in reach at any moment. */
export const pageNeed = operation("pageNeed", (): "now" | "soon" | null => null);
/** Keeps what the running recording has brought since the last time. */
export const saveRecording = operation("saveRecording", (): Promise<unknown> => Promise.resolve());
/** A recording had no room in the store, and nobody has taken its file yet: it would end with the page. */
export const isUnsaved = operation("isUnsaved", (): boolean => false);
/** Sends what the account hasn't got yet. */
export const sendUnsent = operation("sendUnsent", (): Promise<void> => Promise.resolve());

/** A store that doesn't answer holds nobody up for longer. */
const PATIENCE = 5000;

const save = () =>
  Promise.race([saveRecording().catch((error) => console.warn("recording:", error)), sleep(PATIENCE)]);

/** The angler is leaving: nothing else may load the page anew meanwhile. */
let isEnding = false;
/** What is under way and would be lost with the page. */
let errands = 0;

export function setUpLeaving(): void {
  document.addEventListener("click", followByHand);
  window.addEventListener("beforeunload", (event) => {
    if (errands) event.preventDefault();
  });
}

/** Until the work has ended nothing loads the page anew by itself, and the browser asks before it closes. */
export function keepPageFor<T>(work: Promise<T>): Promise<T> {
  errands++;
  return work.finally(() => errands--);
}

/** For what nobody has asked for. False while the page is needed, or something isn't saved: the next occasion may try again. */
export async function mayLeaveByItself(): Promise<boolean> {
  if (isNeeded()) return false;
  await save();
  return !isNeeded();
}

/** A question, a scan that is being read, and what the angler is drawing on the boat's map. */
const BEGUN = ".qdlg, #loadDlg[open], #apBar:not([hidden])";

const isNeeded = () => isEnding || errands > 0 || pageNeed() !== null || isUnsaved() || query(BEGUN) !== null;

/** The app is back within seconds, and finds the boat by itself: the angler decides. */
export const mayReload = async () =>
  pageNeed() !== "now" || QDlg.confirm(texts.app.updates.busyAsk, { icon: "sailboat" });

/** The app isn't back before somebody has signed in, or agreed to its terms: until then nobody could stop the boat. */
export function mayEnd(refusal = texts.app.leaveLater): boolean {
  const isNeededNow = pageNeed() === "now";
  if (isNeededNow) void QDlg.alert(refusal);
  return !isNeededNow;
}

/** The session or the data end now, and the page with them. The account gets what it lacks. */
export async function beginEnd(): Promise<void> {
  isEnding = true;
  await sendUnsent();
}

/** Goes as the angler wants it. */
export async function leave(go: () => void): Promise<void> {
  await save();
  go();
}

/** Another language, the sign-in, the site around the app. Downloads, new tabs and windows leave this page where it is. */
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
