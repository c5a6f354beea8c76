/** Keys that belong to no field: of all open layers and modes only the one on top hears them, so Escape ends one at a time. */

type KeyListener = (event: KeyboardEvent) => void;

/** The last one is on top. */
const listeners: KeyListener[] = [];

const tellTop = (event: KeyboardEvent) => listeners.at(-1)?.(event);

/** Call it when a layer opens, and what it returns when the layer closes. */
export function takeKeys(onKey: KeyListener): () => void {
  const listener: KeyListener = (event) => onKey(event);
  listeners.push(listener);
  // The same listener is added only once.
  document.addEventListener("keydown", tellTop);
  return () => {
    const at = listeners.indexOf(listener);
    if (at >= 0) listeners.splice(at, 1);
  };
}
