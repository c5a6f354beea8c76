/** A short notice that goes away by itself and takes no touches. */

import "./dialogs.css";
import { keepVisible } from "./dialogs";

/** Shows the text for `duration` milliseconds; the next toast takes the place of the one before. */
export function toast(text: string, duration = 4000): void {
  endLast();
  const element = document.createElement("div");
  element.className = "toast";
  element.setAttribute("role", "status");
  element.textContent = text;
  const unhost = keepVisible(element);
  const end = () => {
    clearTimeout(timer);
    unhost();
    element.remove();
  };
  const timer = setTimeout(end, duration);
  endLast = end;
}

let endLast = () => {};
