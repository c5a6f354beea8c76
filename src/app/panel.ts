/** The panel that the dialogs about places, weather, diary and trips share: each shows one view in it. */

import "./panel.css";
import { byId, render, swallow, type TemplateResult } from "../base/dom";
import { followRows, letRead, uncover } from "../base/glance";
import { takeKeys } from "../base/keys";
import { keepVisible } from "./dialogs";
import { yieldToPaint } from "./loading";
import { hideMessage } from "./message";

/** The view that is shown now: a later answer paints only its own. */
let shown: symbol | null = null;
let unhost = () => {};
/** What a question does when it goes without an answer. */
let unanswered: (() => void) | null = null;
let releaseKeys = () => {};
let focusBefore: Element | null = null;

const panel = () => byId("sessDlg");

export function setUpPanel(): void {
  document.addEventListener("pointerdown", pressOutside, true);
  document.addEventListener("click", clickOutside, true);
}

/**
 * Shows a view, which closes at a press beside it. One that says what happens when it stays unanswered doesn't: only its own
 * buttons or another view end it.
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
  followRows(box);
  if (isNew) letRead(box);
  box.ariaLabel = box.querySelector("h2")?.textContent.trim() ?? null;
  if (box.hidden) {
    hideMessage();
    focusBefore = document.activeElement;
    void takeFocus(box);
  }
  box.hidden = false;
  unhost();
  unhost = keepVisible(box, () => box.focus({ preventScroll: true }));
  releaseKeys();
  releaseKeys = takeKeys(({ key }) => key === "Escape" && !unanswered && closePanel());
}

/** The focus asks for the layout of every row: the first ones are painted before. */
async function takeFocus(box: HTMLElement): Promise<void> {
  await yieldToPaint();
  const { activeElement, body } = box.ownerDocument;
  if (activeElement === focusBefore || activeElement === body) box.focus({ preventScroll: true });
}

export const isPanelOpen = () => !panel().hidden;
export const panelShows = (view: symbol) => shown === view && isPanelOpen();

export function closePanel(): void {
  const box = panel();
  const hadFocus = box.contains(document.activeElement);
  box.hidden = true;
  uncover(box);
  unhost();
  unhost = () => {};
  releaseKeys();
  if (hadFocus && focusBefore instanceof HTMLElement) focusBefore.focus({ preventScroll: true });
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

/** The last press went beside the open panel. */
let pressed = false;

/** Neither a press beside the panel nor the click that follows reaches what lies under it. */
function pressOutside(event: PointerEvent): void {
  pressed = false;
  const box = panel();
  const target = event.target as Element;
  if (box.hidden || box.contains(target) || target.closest(PASSING)) return;
  swallow(event);
  pressed = true;
  if (!unanswered) closePanel();
}

/** A click that counts no presses comes from the keyboard or from the app itself. */
function clickOutside(event: MouseEvent): void {
  if (pressed && event.detail) swallow(event);
}
