/** The loading dialog of every long operation. Only `endLoading` closes it. */

import "./loading.css";
import { after } from "../base/beat";
import { byId, html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";
import { openDialog } from "./dialogs";
import { app } from "./state";
import { toast } from "./toast";

/** The dialog paints between an animation frame and the step that blocks; hidden pages get no frames. */
const AFTER_FRAME = 20;
const WITHOUT_FRAME = 150;

/** Takes away what was told of the last success. */
let endNews = () => {};

const dialog = () => byId<HTMLDialogElement>("loadDlg");

/** What is seen until the loaded is there: the steps are told on it, and no dialog covers it. */
interface StandIn {
  tell(step: string): void;
  end(): void;
}

let standIn: StandIn | null = null;

/** Null when nothing stands in any more. */
export function standInForLoaded(next: StandIn | null): void {
  standIn = next;
  if (!next || !dialog().open || !byId("ldNo").hidden) return;
  dialog().close();
  next.tell(byId("ldTxt").textContent);
}

/** Something is on its way that the user waits for. */
export const isLoading = () => standIn !== null || dialog().open;

export function setUpLoading(): void {
  dialog().addEventListener("cancel", (event) => event.preventDefault());
}

/**
 * Shows a step; `fraction` from 0 to 1, none while nobody knows how long it takes. With `cancel` the user may end it.
 */
export function showLoading(text = "", fraction?: number, cancel?: () => void): void {
  endNews();
  if (standIn && !cancel) {
    standIn.tell(text);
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

/** The map is free at once. A success is told beside it, unless the caller says more. */
export function endLoading(success: boolean): void {
  standIn?.end();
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

/** The bar has the class `wait` without a figure, else its fill has the width. */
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
