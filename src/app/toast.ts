/** A short notice that goes away by itself and takes no touches. */

import { byId, whenSeen } from "../base/dom";

/** How long it takes to notice a notice, and to read a letter of it, in ms. */
const NOTICING = 3000;
const READING = 50;

/**
 * Shows the text below the other notices, for the time that it takes to read it or for `duration` milliseconds. Returns the
 * function that removes it earlier.
 */
export function toast(text: string, duration = NOTICING + READING * text.length): () => void {
  const notices = byId("notices");
  for (const shown of notices.querySelectorAll(".toast")) if (shown.textContent === text) shown.remove();
  const element = document.createElement("div");
  element.className = "toast";
  element.setAttribute("role", "status");
  element.textContent = text;
  notices.append(element);
  const end = () => element.remove();
  if (duration < Number.POSITIVE_INFINITY) whenSeen(element, duration, end);
  return end;
}
