/** A short notice that goes away by itself and takes no touches. */

import { byId, whenSeen } from "../base/dom";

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
  if (duration < Number.POSITIVE_INFINITY) whenSeen(element, duration, end);
  return end;
}
