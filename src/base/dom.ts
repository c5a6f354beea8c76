/** Small helpers for the page's elements. */

export { html, nothing, render, svg, type TemplateResult } from "lit-html";
export { guard } from "lit-html/directives/guard.js";
export { live } from "lit-html/directives/live.js";
export { repeat } from "lit-html/directives/repeat.js";

/** The element with this id; it stands in the page's markup, so a missing one is a programming error. */
export function byId<T extends HTMLElement = HTMLElement>(id: string): T {
  const element = document.getElementById(id);
  if (!element) throw new Error(`The page has no element "${id}".`);
  return element as T;
}

export const query = <T extends Element = HTMLElement>(selector: string) =>
  document.querySelector<T>(selector);

/** Between two looks at whether something is in sight, in ms. */
const LOOK = 500;

/**
 * Calls back once somebody could see an element for so many milliseconds, without a break. A layer that needs the room hides
 * it for as long as that is open. Returns the end of the waiting.
 */
export function whenSeen(element: Element, duration: number, done: () => void): () => void {
  let seen = 0;
  let timer = 0;
  const look = () => {
    const isInSight = !document.hidden && getComputedStyle(element).visibility !== "hidden";
    seen = isInSight ? seen + LOOK : 0;
    if (seen < duration) wait();
    else done();
  };
  const wait = () => {
    timer = window.setTimeout(look, LOOK);
  };
  wait();
  return () => clearTimeout(timer);
}

/** The value of a style variable of the page's root: the theme colours that the canvases draw with. */
export const cssVar = (name: string) =>
  getComputedStyle(document.documentElement).getPropertyValue(name).trim();

/**
 * For what is written again and again: the page changes only when the text does. It stays in its node, for a new one makes
 * the browser match styles on half of the page.
 */
export function setText(element: Element | null, text: string): void {
  if (!element || element.textContent === text) return;
  const { firstChild, lastChild } = element;
  if (text && firstChild === lastChild && firstChild?.nodeType === Node.TEXT_NODE)
    firstChild.nodeValue = text;
  else element.textContent = text;
}

/** The same for what comes and goes. To hide it once more would make the browser match styles, and paint a frame. */
export const setHidden = (element: Element | null, isHidden: boolean) =>
  element?.toggleAttribute("hidden", isHidden);

/** Nobody else on the page hears of it, and it does nothing. */
export function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
