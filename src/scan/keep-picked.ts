/** Picked files that are to go into the account once somebody has signed in again: until then they wait on this device. */

import { idbDo } from "../base/scan-store";
import { texts } from "../texts";
import type { LoadedScan } from "./records";
import { scanMeta } from "./upload";
import { UpQ } from "./upload-queue";

const PREFIX = "pick:";

/** Gives the failure for the user, empty when it is kept. */
export async function keepPicked(file: File, scan: LoadedScan): Promise<string> {
  const key = PREFIX + scan.prep.start;
  try {
    await idbDo("readwrite", (store) => void store.put(file, key));
    if (UpQ.add(key, scanMeta(scan))) return "";
  } catch (error) {
    console.warn("picked file:", error);
  }
  return `${texts.scan.notSaved} ${texts.library.noRoom}`;
}

/** What the account has takes no room here any more. */
export async function forgetSentPicks(): Promise<void> {
  const sent = Object.keys(UpQ.done()).filter((key) => key.startsWith(PREFIX));
  if (!sent.length) return;
  await idbDo("readwrite", (store) => {
    for (const key of sent) store.delete(key);
  });
  UpQ.unmark(sent);
}
