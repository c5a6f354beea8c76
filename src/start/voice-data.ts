/** Deletes everything that was made from the user's voice: his words, their log, and what was learned from them. */

import { removeKey, SPARE, storedKeys } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { forgetInAccount } from "../library/forget";
import { deleteDatabase } from "./wipe";

const WORDS = "qlm-voice";
const LOG = "qlm-voice-log";
/** Settings and examples of the neural recogniser, and its database. */
const LEARNED = "qlm-vn";

/** False when the account still has its copy. */
export async function deleteVoiceData(): Promise<boolean> {
  const copies = storedKeys().filter((key) => key.startsWith(`${SPARE}voice`));
  for (const key of [WORDS, LOG, LEARNED, ...copies]) removeKey(key);
  // Whoever holds them in memory would save them again.
  storedChanged([WORDS, LEARNED]);
  await deleteDatabase(LEARNED);
  return forgetInAccount([WORDS, LOG]);
}
