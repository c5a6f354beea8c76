/** The loading dialog of every long operation. Only `endLoading` closes it. */

import "./loading.css";
import { after } from "../base/beat";
import { byId, html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";
import { openDialog } from "./dialogs";
import { app } from "./state";
import { toast } from "./toast";

/**
 * How long `yieldToPaint` waits in ms: after an animation frame, until the dialog is painted; and in hidden pages, which get no
 * frames.
 */
const AFTER_FRAME = 20;
const WITHOUT_FRAME = 150;

/** Removes the toast of the last step or success. */
let endNews = () => {};

const dialog = () => byId<HTMLDialogElement>("loadDlg");

/**
 * Something that is shown until the loading has ended, such as a picture of the last map. It shows the steps, and no dialog
 * covers it.
 */
interface StandIn {
  tell(step: string): void;
  end(): void;
}

let standIn: StandIn | null = null;

/** Null when the stand-in has gone. */
export function standInForLoaded(next: StandIn | null): void {
  standIn = next;
  if (!next || !dialog().open || !byId("ldNo").hidden) return;
  dialog().close();
  next.tell(byId("ldTxt").textContent);
}

/** Whether the user is waiting for something to load. */
export const isLoading = () => standIn !== null || dialog().open;

export function setUpLoading(): void {
  dialog().addEventListener("cancel", (event) => event.preventDefault());
}

/**
 * Shows a step; `fraction` goes from 0 to 1, and is missing when nobody knows how long it takes. With `cancel` the user may end
 * it.
 */
export function showLoading(text = "", fraction?: number, cancel?: () => void): void {
  endNews();
  if (standIn && !cancel) {
    standIn.tell(text);
    return;
  }
  // No dialog covers the boat mode: the boat drives on.
  if (app.boatMode && !cancel) {
    dialog().close();
    endNews = toast(text, Number.POSITIVE_INFINITY);
    return;
  }
  openDialog(dialog());
  const bar = byId("ldBar");
  bar.className = fraction === undefined ? "wait" : "";
  const fill = bar.firstElementChild as HTMLElement;
  fill.style.width = fraction === undefined ? "" : `${Math.round(Math.min(1, fraction) * 100)}%`;
  byId("ldTxt").textContent = text;
  const button = byId("ldNo");
  button.hidden = !cancel;
  button.onclick = cancel ?? null;
}

/** Closes the dialog. A success is told by a toast, which leaves the map free. */
export function endLoading(success: boolean): void {
  standIn?.end();
  endNews();
  if (!dialog().open) return;
  dialog().close();
  if (success && !app.boatMode) endNews = toast(`✓ ${texts.app.loaded}`);
}

export function yieldToPaint(): Promise<void> {
  return new Promise((resolve) => {
    const endWaiting = after(WITHOUT_FRAME, resolve);
    requestAnimationFrame(() => {
      endWaiting();
      setTimeout(resolve, AFTER_FRAME);
    });
  });
}

export const megabytes = (bytes: number) => (bytes / 1e6).toFixed(1);

/** The bar has the class `wait` while no fraction is known, else its fill has the width. */
export const loadingDialog = () => html`
  <dialog id="loadDlg" closedby="none" aria-labelledby="ldHead">
    <div class="card">
      <h2>${icon("loader-circle")} <span id="ldHead">${texts.app.loading}</span></h2>
      <div id="ldBar" class="wait"><i></i></div>
      <p id="ldTxt" aria-live="polite"></p>
      <button id="ldNo" type="button" hidden>${texts.app.dialogs.cancel}</button>
    </div>
  </dialog>
`;
