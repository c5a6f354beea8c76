import { canReadStore } from "../base/store";
import { texts } from "../texts";

/** What to tell of something that the device didn't keep: it is `full`, unless the browser lets no page store anything. */
export const notStored = (full: string) => (canReadStore() ? full : texts.dialogs.storesNothing);
