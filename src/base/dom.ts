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

/** How often the visibility of an element is checked, in ms. */
const LOOK = 500;

/**
 * Calls `done` once the element was visible for `duration` ms in all: an open layer may hide it meanwhile. Returns the function
 * that cancels this. An element that was removed is never seen.
 */
export function whenSeen(element: Element, duration: number, done: () => void): () => void {
  let seen = 0;
  let timer = 0;
  const look = () => {
    if (!element.isConnected) return;
    const isInSight = !document.hidden && getComputedStyle(element).visibility !== "hidden";
    if (isInSight) seen += LOOK;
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
 * For text that is written again and again: changes the page only when the text differs. It keeps the text node, because a new
 * one makes the browser match styles on half of the page.
 */
export function setText(element: Element | null, text: string): void {
  if (!element || element.textContent === text) return;
  const { firstChild, lastChild } = element;
  if (text && firstChild === lastChild && firstChild?.nodeType === Node.TEXT_NODE)
    firstChild.nodeValue = text;
  else element.textContent = text;
}

/**
 * Shows or hides an element. Setting `hidden` once more on a hidden one would make the browser match styles, and paint a frame.
 */
export const setHidden = (element: Element | null, isHidden: boolean) =>
  element?.toggleAttribute("hidden", isHidden);

/** Keeps an event from all other listeners, and prevents its default action. */
export function swallow(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
}
