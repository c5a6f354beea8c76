/** Keys that are pressed outside of fields: only the topmost open layer or mode gets them, so Escape closes one at a time. */

import { steadyNow } from "./clock";

type KeyListener = (event: KeyboardEvent) => void;

interface Listener {
  onKey: KeyListener;
  /** While this element is hidden, as the boat mode hides some layers, the listener gets no keys. */
  seen: HTMLElement | null;
  /** The layer lies beside the page: it gets only Escape. */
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
 * Call it when a layer opens, and the function that it returns when the layer closes. `isUnder` puts the layer below all that are
 * open already. If the boat mode may hide the layer, pass its element as `seen`.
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
    // An open modal dialog has handled the key already.
    if (document.querySelector("dialog:modal")) return;
    release();
    close();
  };
  const follow = () => {
    release();
    release = layer.hidden ? () => {} : takeKeys(onKey, { seen: layer, isBeside: true });
  };
  new MutationObserver(follow).observe(layer, { attributeFilter: ["hidden"] });
  // The layer that was touched last is in front.
  layer.addEventListener("pointerdown", follow);
  follow();
}

/** Catches the back button of a phone, which would leave the page. */
let watcher: CloseWatcher | null = null;
/** A real Escape also closes the watcher, right after the keydown event: within this many ms both are the same press. */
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
    // When the press has closed no layer, the next one may leave the page.
    if (isKey || listeners.length < open) watchBack();
    else document.addEventListener("pointerdown", watchBack, { once: true });
  };
}
