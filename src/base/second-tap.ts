/**
 * A wet thumb taps twice where it means to tap once. A second touch soon after the last one, and near it, counts only on the same
 * control, and only if that may be repeated: however fast a thumb taps a switch, it switches once. STOP takes every tap.
 */

import { swallow } from "./dom";

/** From the end of one touch to the beginning of the next, in ms. */
const SOON = 350;
/** In pixels. */
const NEAR = 40;

const CONTROLS = "button, a, summary, label, input, select, textarea, canvas, [data-repeat]";
/**
 * Controls that may be tapped repeatedly: fields, sliders, canvases, and those with `data-repeat`, such as "+", "Next" or a
 * handle.
 */
const REPEATABLE =
  "[data-repeat], canvas, textarea, input:not([type=checkbox], [type=radio], [type=file], [type=color])";
const STOP = '[data-pass=""]';

interface Touch {
  press: PointerEvent;
  /** The control that the touch began on. The page may have rendered it anew since. */
  control: Element | null;
  /** Missing while the finger is down, and when the browser has taken the touch for scrolling. */
  end?: PointerEvent;
}

/** The latest first. A busy page may get several touches before their clicks. */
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

/** A tap on a label counts as one on its field. */
function controlOf(target: EventTarget | null): Element | null {
  const control = target instanceof Element ? target.closest(CONTROLS) : null;
  return control instanceof HTMLLabelElement ? control.control : control;
}

/** Ignores the click of an ignored press, and a click on a control that has come under the finger since the press. */
function click(event: MouseEvent): void {
  // `detail` is 0 for a click from the keyboard or a screen reader.
  if (!event.detail || !touches.length) return;
  const { pointerId } = event as PointerEvent;
  const touch = touches.find(({ press }) => press.pointerId === pointerId) ?? touches[0];
  if (touch.press.defaultPrevented || touch.control !== controlOf(event.target)) swallow(event);
  // Older touches have had their clicks.
  touches.length = touches.indexOf(touch) + 1;
}
