/** Keys that belong to no field: of all open layers and modes only the one on top hears them, so Escape ends one at a time. */

import { steadyNow } from "./clock";

type KeyListener = (event: KeyboardEvent) => void;

interface Listener {
  onKey: KeyListener;
  /** The boat mode hides some layers and what some modes work on: then they hear nothing. */
  seen: HTMLElement | null;
  /** It lies beside the page: only Escape is meant for it. */
  isBeside: boolean;
}

/** The last one is on top. */
const listeners: Listener[] = [];

function tellTop(event: KeyboardEvent): void {
  if (event.isTrusted) lastKey = steadyNow();
  const hears = ({ seen, isBeside }: Listener) =>
    (!isBeside || event.key === "Escape") && (!seen || getComputedStyle(seen).visibility !== "hidden");
  listeners.findLast(hears)?.onKey(event);
}

/**
 * Call it when a layer opens, and what it returns when the layer closes. One may open under all that are open already. What
 * the boat mode may hide names where it is `seen`.
 */
export function takeKeys(
  onKey: KeyListener,
  { isUnder = false, isBeside = false, seen = null as HTMLElement | null } = {},
): () => void {
  const listener: Listener = { onKey, seen, isBeside };
  if (isUnder) listeners.unshift(listener);
  else listeners.push(listener);
  // The same listener is added only once.
  document.addEventListener("keydown", tellTop);
  watchBack();
  return () => {
    const at = listeners.indexOf(listener);
    if (at >= 0) listeners.splice(at, 1);
    if (listeners.length) return;
    watcher?.destroy();
    watcher = null;
  };
}

/** For a layer beside the page: Escape closes it while it is shown, and all other keys go to what lies under it. */
export function closeByEscape(layer: HTMLElement, close: () => void): void {
  let release = () => {};
  const onKey = () => {
    // A modal dialog has heard it already.
    if (document.querySelector("dialog:modal")) return;
    release();
    close();
  };
  const follow = () => {
    release();
    release = layer.hidden ? () => {} : takeKeys(onKey, { seen: layer, isBeside: true });
  };
  new MutationObserver(follow).observe(layer, { attributeFilter: ["hidden"] });
  // Of several the one that was touched last is in front.
  layer.addEventListener("pointerdown", follow);
  follow();
}

/** Hears the back button of a phone, which would leave the page. */
let watcher: CloseWatcher | null = null;
/** The browser tells the watcher of a real Escape, too, right after the layer that it was meant for. */
const SAME_PRESS = 50;
let lastKey = Number.NEGATIVE_INFINITY;

function watchBack(): void {
  if (watcher || !listeners.length || !window.CloseWatcher || !matchMedia("(pointer: coarse)").matches)
    return;
  watcher = new window.CloseWatcher();
  watcher.onclose = () => {
    watcher = null;
    const open = listeners.length;
    const isKey = steadyNow() - lastKey < SAME_PRESS;
    const press = new KeyboardEvent("keydown", { key: "Escape", bubbles: true, cancelable: true });
    if (!isKey) (document.activeElement ?? document.body).dispatchEvent(press);
    // Where it has ended nothing, the next press of it may leave.
    if (isKey || listeners.length < open) watchBack();
    else document.addEventListener("pointerdown", watchBack, { once: true });
  };
}
