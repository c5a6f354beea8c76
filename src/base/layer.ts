/** Layers over the page: opening and closing them, and keeping them in sight in full screen and over dialogs. */

import { keepFocusInside } from "./focus";
import { takeKeys } from "./keys";

interface LayerOptions {
  /** Without it only the layer's own controls close it. */
  onEscape?: () => void;
  /** Focuses the layer's first control, also after the layer has been moved to another parent. */
  focus?: () => void;
  /** The layer covers the page: Tab stays inside. */
  isModal?: boolean;
  /** See `keepVisible`. */
  staysVisible?: boolean;
  /** Layers that are open already get the keys first. */
  isUnder?: boolean;
}

/** Shows a layer. The returned function hides it and gives the focus back, unless that has gone elsewhere meanwhile. */
export function openLayer(
  layer: HTMLElement,
  { onEscape, focus, isModal = false, staysVisible = false, isUnder = false }: LayerOptions,
): () => void {
  const focusBefore = document.activeElement;
  layer.hidden = false;
  const unhost = staysVisible ? keepVisible(layer, focus) : null;
  const releaseKeys = takeKeys(
    (event) => {
      if (event.key === "Escape") onEscape?.();
      else if (isModal) keepFocusInside(layer, event);
    },
    { isUnder },
  );
  focus?.();
  return () => {
    if (layer.hidden) return;
    const focused = document.activeElement;
    const isFree = !focused || focused === document.body || layer.contains(focused);
    layer.hidden = true;
    releaseKeys();
    unhost?.();
    if (isFree && focusBefore instanceof HTMLElement) focusBefore.focus({ preventScroll: true });
  };
}

/** The parent for layers that must stay visible: the last open dialog, else the full-screen element, else the page. */
export function hostOfLayers(): Element {
  const dialog = [...document.querySelectorAll("dialog[open]")].at(-1);
  const full = document.fullscreenElement;
  return dialog ?? (full && full !== document.documentElement ? full : document.body);
}

/** How far the lists of the page are scrolled: a layer that is moved to another parent loses this. */
const scrolled = new WeakMap<EventTarget, number>();

function noteScroll({ target }: Event): void {
  if (target instanceof Element) scrolled.set(target, target.scrollTop);
}

/** The layers that stay visible, each with the function to call after it has been moved. */
const kept = new Map<HTMLElement, () => void>();

/**
 * Attaches a layer to its host and moves it when the host changes, so that it never vanishes unanswered. Returns the function
 * that ends this.
 */
export function keepVisible(layer: HTMLElement, moved: () => void = () => {}): () => void {
  const host = hostOfLayers();
  if (layer.parentElement !== host) host.append(layer);
  kept.set(layer, moved);
  // The same listener is added only once.
  document.addEventListener("scroll", noteScroll, true);
  // The "close" event doesn't bubble, but a capturing listener gets it.
  document.addEventListener("close", moveLayers, true);
  document.addEventListener("fullscreenchange", moveLayers);
  return () => kept.delete(layer);
}

/** Call it when a dialog has opened, which the browser doesn't tell. */
export function moveLayers(): void {
  const host = hostOfLayers();
  for (const [layer, moved] of kept) {
    if (layer.parentElement === host) continue;
    host.append(layer);
    for (const part of layer.querySelectorAll("*")) {
      const top = scrolled.get(part);
      if (top) part.scrollTop = top;
    }
    moved();
  }
}
