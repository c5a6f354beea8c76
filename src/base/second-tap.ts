/**
 * A wet thumb taps twice where it means to tap once. A second touch soon after the last one, and near it, counts only on the
 * same control, and only if that may be repeated: however fast a thumb taps a switch, it switches once. STOP always hears.
 */

import { swallow } from "./dom";

/** From the end of one touch to the beginning of the next, in ms. */
const SOON = 350;
/** In pixels. */
const NEAR = 40;

const CONTROLS = "button, a, summary, label, input, select, textarea, canvas, [data-repeat]";
/** Fields, sliders and canvases may be repeated, and what says so in its markup: "+" and "−", "Next", a handle. */
const REPEATABLE =
  "[data-repeat], canvas, textarea, input:not([type=checkbox], [type=radio], [type=file], [type=color])";
const STOP = '[data-pass=""]';

interface Touch {
  press: PointerEvent;
  /** What it began on: the page may draw that anew meanwhile. */
  control: Element | null;
  /** Missing while it lasts, and when the browser has taken it for scrolling. */
  end?: PointerEvent;
}

/** The latest first. A busy page hears of several before it hears their clicks. */
const touches: Touch[] = [];

export function ignoreSecondTaps(): void {
  window.addEventListener("pointerdown", begin, true);
  window.addEventListener("pointerup", end, true);
  for (const type of ["click", "dblclick"] as const) window.addEventListener(type, click, true);
}

function begin(press: PointerEvent): void {
  // A second finger on the glass belongs to the first one's gesture.
  if (!press.isPrimary) return;
  const touch = { press, control: controlOf(press.target) };
  if (!touch.control?.closest(STOP) && isSecond(touch)) swallow(press);
  touches.unshift(touch);
}

function end(event: PointerEvent): void {
  if (event.isPrimary && touches[0]) touches[0].end = event;
}

function isSecond({ press, control }: Touch): boolean {
  const last = touches[0];
  if (!last?.end || press.timeStamp - last.end.timeStamp > SOON) return false;
  if (Math.hypot(press.clientX - last.end.clientX, press.clientY - last.end.clientY) > NEAR) return false;
  // A mouse button doesn't bounce as a wet thumb does: pressed twice, it is meant twice.
  return control !== last.control || !(press.pointerType === "mouse" || control?.matches(REPEATABLE));
}

/** A label stands for its field. */
function controlOf(target: EventTarget | null): Element | null {
  const control = target instanceof Element ? target.closest(CONTROLS) : null;
  return control instanceof HTMLLabelElement ? control.control : control;
}

/** The click of a press that was kept from the page does nothing, nor does one on what has come under the finger since. */
function click(event: MouseEvent): void {
  // It counts no presses when it comes from the keyboard or from a screen reader.
  if (!event.detail || !touches.length) return;
  const { pointerId } = event as PointerEvent;
  const touch = touches.find(({ press }) => press.pointerId === pointerId) ?? touches[0];
  if (touch.press.defaultPrevented || touch.control !== controlOf(event.target)) swallow(event);
  // The older ones have had theirs.
  touches.length = touches.indexOf(touch) + 1;
}
