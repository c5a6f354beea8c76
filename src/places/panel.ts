/** The panel that the dialogs about places, weather, diary and trips share: each shows one view in it. */

import "./panel.css";
import { keepVisible } from "../app/dialogs";
import { byId, render, type TemplateResult } from "../base/dom";
import { Sess } from "./sess";

/** The view that is shown now: a later answer paints only its own. */
let shown: symbol | null = null;
let unhost = () => {};

const panel = () => byId("sessDlg");

export function setUpPanel(): void {
  document.addEventListener("pointerdown", pressOutside, true);
  document.addEventListener("click", clickOutside, true);
}

/** Shows a view. A locked one must be answered; any other closes at a press beside it. */
export function openPanel(view: symbol, content: TemplateResult, locked = false): void {
  const box = panel();
  // Only the map can be full screen, and the panel lies outside it.
  if (document.fullscreenElement) void document.exitFullscreen();
  shown = view;
  box.dataset.lock = locked ? "1" : "";
  render(content, box);
  box.hidden = false;
  unhost();
  unhost = keepVisible(box);
}

export const panelShows = (view: symbol) => shown === view && !panel().hidden;

export function closePanel(): void {
  Sess.hide();
  unhost();
  unhost = () => {};
  shown = null;
}

/** What may be pressed while a panel is open: buttons that stop the boat, and questions over the panel. */
const PASSING = "[data-pass], #qStop, #qRec, #autoStop, #liveStop, .qdlg, .vcd, .vco, .vnov";

/** The last press only closed the panel. */
let pressClosed = false;

/** Neither the press that closes the panel nor the click that follows reaches what lies under it. */
function pressOutside(event: PointerEvent): void {
  pressClosed = false;
  const box = panel();
  const target = event.target as Element;
  if (box.hidden || box.dataset.lock === "1" || box.contains(target) || target.closest(PASSING)) return;
  swallow(event);
  closePanel();
  pressClosed = true;
}

/** A click that counts no presses comes from the keyboard or from the app itself. */
function clickOutside(event: MouseEvent): void {
  if (pressClosed && event.detail) swallow(event);
}

function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
