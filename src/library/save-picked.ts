/** Brings picked files into the account: through the queue, which sends them while the angler goes on. */

import { keepPageFor } from "../app/leave";
import { showMessage } from "../app/message";
import { hasSessionEnded } from "../app/session";
import { tellSessionEnded } from "../app/session-end";
import { toast } from "../app/toast";
import { texts } from "../texts";
import { keyOf, type Picked, packPicked } from "./picked-files";
import { isConnectionFailure, srvUpload } from "./upload";
import { scansChanged, tellNotSaved, UpQ } from "./upload-queue";

/** `isKept` tells for each file whether it is stored on the device. */
export async function savePicked(files: readonly Picked[], isKept: readonly boolean[]): Promise<void> {
  const isQueued = files.map((picked, i) => isKept[i] && UpQ.add(keyOf(picked), picked.meta));
  const queued = files.filter((_, i) => isQueued[i]);
  await keepPageFor(sendNow(files.filter((_, i) => !isQueued[i])));
  if (!queued.length) return;
  await UpQ.runNext();
  // They go up with the next sign-in.
  if (hasSessionEnded()) tellSessionEnded();
  else if (
    queued.some((picked) => UpQ.has(keyOf(picked))) &&
    (!UpQ.failure || isConnectionFailure(UpQ.failure))
  )
    showMessage(texts.library.uploadLater);
}

/** Uploads files from where they were picked, because the device has no space for them. */
async function sendNow(files: readonly Picked[]): Promise<void> {
  for (const picked of files) {
    const failure = await srvUpload(await packPicked(picked), picked.meta);
    if (failure) {
      tellNotSaved(failure);
      continue;
    }
    toast(texts.library.uploaded(1));
    scansChanged();
  }
}
