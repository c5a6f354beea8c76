/** Tells the angler when the device doesn't store something, and why. */

import { canReadStore } from "../base/store";
import { texts } from "../texts";
import { showMessage } from "./message";

/** Why something wasn't stored: the storage is `full`, unless the browser lets the page store nothing at all. */
export const notStored = (full: string) => (canReadStore() ? full : texts.app.storesNothing);

let endRefusal = () => {};

/**
 * Call it after each change that the angler makes. If the device didn't store the change, a refusal says so until the next one is
 * stored.
 */
export function tellUnlessStored(stored: boolean): void {
  endRefusal();
  if (!stored) endRefusal = showMessage(notStored(texts.app.notStored), { refusal: true });
}
