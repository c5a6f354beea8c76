/** The loading dialog of every long operation. Only `endLoading` closes it. */

import { openDialog } from "../app/dialogs";
import { byId } from "../base/dom";
import { texts } from "../texts";

const DONE_SHOWN = 1100;
/** The dialog paints between an animation frame and the step that blocks; hidden pages get no frames. */
const AFTER_FRAME = 20;
const WITHOUT_FRAME = 150;

let closing = 0;

const dialog = () => byId<HTMLDialogElement>("loadDlg");

export function setUpLoading(): void {
  dialog().addEventListener("cancel", (event) => event.preventDefault());
}

/**
 * Shows a step; `fraction` from 0 to 1, none while nobody knows how long it takes. With `cancel` the user may end it.
 */
export function showLoading(text = "", fraction?: number, cancel?: () => void): void {
  clearTimeout(closing);
  openDialog(dialog());
  byId("ldHead").textContent = texts.scan.loading;
  const bar = byId("ldBar");
  bar.className = fraction === undefined ? "wait" : "";
  const fill = bar.firstElementChild as HTMLElement;
  fill.style.width = fraction === undefined ? "" : `${Math.round(Math.min(1, fraction) * 100)}%`;
  byId("ldTxt").textContent = text;
  offerCancel(cancel);
}

function offerCancel(cancel: (() => void) | null = null): void {
  const button = byId("ldNo");
  button.hidden = !cancel;
  button.onclick = cancel;
}

export function endLoading(success: boolean): void {
  if (!dialog().open) return;
  clearTimeout(closing);
  if (!success) {
    dialog().close();
    return;
  }
  byId("ldHead").textContent = texts.scan.loaded;
  byId("ldBar").className = "done";
  byId("ldTxt").textContent = "✓";
  offerCancel();
  closing = window.setTimeout(() => dialog().close(), DONE_SHOWN);
}

export function yieldToPaint(): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, WITHOUT_FRAME);
    requestAnimationFrame(() => {
      clearTimeout(timer);
      setTimeout(resolve, AFTER_FRAME);
    });
  });
}

export const megabytes = (bytes: number) => (bytes / 1e6).toFixed(1);
