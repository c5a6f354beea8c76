/** A short notice that goes away by itself and takes no touches. */

import { byId, isOutOfSight } from "../base/dom";

/** Shows the text for `duration` milliseconds, below what else is being told. Returns what ends it before. */
export function toast(text: string, duration = 4000): () => void {
  const notices = byId("notices");
  for (const shown of notices.querySelectorAll(".toast")) if (shown.textContent === text) shown.remove();
  const element = document.createElement("div");
  element.className = "toast";
  element.setAttribute("role", "status");
  element.textContent = text;
  notices.append(element);
  const end = () => element.remove();
  const wait = () => setTimeout(() => (isOutOfSight(element) ? wait() : end()), duration);
  if (duration < Number.POSITIVE_INFINITY) wait();
  return end;
}
