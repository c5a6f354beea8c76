/** Deletes the words that the angler has recorded, and the log of what was recognised. The trained recogniser stays. */

import { removeKey, SPARE, storedKeys } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { forgetInAccount } from "../library/forget";

const WORDS = "qlm-voice";
const LOG = "qlm-voice-log";

/** False when the account still has its copy. */
export function deleteVoiceData(): Promise<boolean> {
  const copies = storedKeys().filter((key) => key.startsWith(`${SPARE}voice`));
  for (const key of [WORDS, LOG, ...copies]) removeKey(key);
  // Voice control reads them anew, or its next save would bring them back.
  storedChanged([WORDS]);
  return forgetInAccount([WORDS, LOG]);
}
