import { canReadStore } from "../base/store";
import { texts } from "../texts";
import { showMessage } from "./message";

/** What to tell of something that the device didn't keep: it is `full`, unless the browser lets no page store anything. */
export const notStored = (full: string) => (canReadStore() ? full : texts.app.storesNothing);

let endRefusal = () => {};

/** Whoever makes, names or deletes something must know when the device didn't keep that: until it keeps the next change. */
export function tellUnlessStored(stored: boolean): void {
  endRefusal();
  if (!stored) endRefusal = showMessage(notStored(texts.app.notStored), { refusal: true });
}
