/** A short notice that goes away by itself and takes no touches. */

import { byId } from "../base/dom";

/** Shows the text for `duration` milliseconds, below what else is being told. */
export function toast(text: string, duration = 4000): void {
  const element = document.createElement("div");
  element.className = "toast";
  element.setAttribute("role", "status");
  element.textContent = text;
  byId("notices").append(element);
  setTimeout(() => element.remove(), duration);
}
