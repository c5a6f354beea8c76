/** The panel that the dialogs about places, weather, diary and trips share: each shows one view in it. */

import "./panel.css";
import { byId, render, swallow, type TemplateResult } from "../base/dom";
import { followRows, letRead } from "../base/glance";
import { openLayer } from "../base/layer";
import { tellMoreBelow } from "../base/more-below";
import { storedChanged } from "../base/stored-changes";
import { keepTogether } from "../base/unbroken";
import { yieldToPaint } from "./loading";
import { hideMessage } from "./message";

/** The view that is shown now. Late data of another view must not be painted. */
let shown: symbol | null = null;
let closeLayer = () => {};
/** Called when a question closes without an answer. */
let unanswered: (() => void) | null = null;

const panel = () => byId("sessDlg");

export function setUpPanel(): void {
  document.addEventListener("pointerdown", pressOutside, true);
}

/**
 * Shows a view, which closes at a press beside it. With `whenUnanswered` it is a question: only its own buttons or another view
 * close it.
 */
export function openPanel(
  view: symbol,
  content: TemplateResult,
  whenUnanswered: (() => void) | null = null,
): void {
  endQuestion();
  const box = panel();
  const isNew = !panelShows(view);
  // Only the map can be full screen, and the panel lies outside it.
  if (document.fullscreenElement) void document.exitFullscreen();
  shown = view;
  unanswered = whenUnanswered;
  box.dataset.lock = whenUnanswered ? "1" : "";
  render(content, box);
  keepTogether(box);
  followRows(box);
  tellMoreBelow(box);
  if (isNew && whenUnanswered) letRead(box);
  box.ariaLabel = box.querySelector("h2")?.textContent.trim() ?? null;
  if (box.hidden) {
    hideMessage();
    closeLayer = openLayer(box, {
      onEscape: () => !unanswered && closePanel(),
      focus: () => void takeFocus(box),
      staysVisible: true,
    });
  }
  // The panel is still scrolled as it was with the last view.
  if (isNew) box.scrollTop = 0;
}

/**
 * Shows an open list anew when another page or device has changed stored values. It waits a microtask, until the code that holds
 * these values has read them again.
 */
export function followChanges(view: symbol, show: () => void): void {
  storedChanged.also(() => queueMicrotask(() => panelShows(view) && show()));
}

/** Focusing forces the layout of all rows, so the first ones are painted before. */
async function takeFocus(box: HTMLElement): Promise<void> {
  const focusBefore = document.activeElement;
  await yieldToPaint();
  const { activeElement, body } = box.ownerDocument;
  if (activeElement === focusBefore || activeElement === body) box.focus({ preventScroll: true });
}

export const isPanelOpen = () => !panel().hidden;
export const panelShows = (view: symbol) => shown === view && isPanelOpen();

export function closePanel(): void {
  closeLayer();
  shown = null;
  endQuestion();
}

function endQuestion(): void {
  const tell = unanswered;
  unanswered = null;
  tell?.();
}

/** What may be pressed while a panel is open: buttons that stop the boat, and questions over the panel. */
export const PASSING =
  "[data-pass], #qStop, #qRec, #autoStop, #liveStop, .qdlg, .vcd, .vco, .vnov, #sessDlg.guard";

/** A press beside the panel doesn't reach what lies under it. */
function pressOutside(event: PointerEvent): void {
  const box = panel();
  const target = event.target as Element;
  if (box.hidden || box.contains(target) || target.closest(PASSING)) return;
  swallow(event);
  if (!unanswered) closePanel();
}
