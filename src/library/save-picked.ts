/** Brings picked files into the account: through the queue, which sends them while the angler goes on. */

import { keepPageFor } from "../app/leave";
import { showMessage } from "../app/message";
import { isOwn, storeOwner } from "../app/owner";
import { hasSessionEnded } from "../app/session";
import { tellSessionEnded } from "../app/session-end";
import { toast } from "../app/toast";
import { sleep } from "../base/breathe";
import { texts } from "../texts";
import { forgetPicked, keyOf, type Picked, packPicked } from "./picked-files";
import { Report } from "./report";
import { copiesInAccount } from "./server-copies";
import { isConnectionFailure, srvUpload } from "./upload";
import { scansChanged, tellUploadLater, UpQ } from "./upload-queue";

/** The browser doesn't notice every connection that comes back, in ms. */
const TRY_AGAIN = 60_000;

/** `isKept` tells for each file whether it is stored on the device. */
export async function savePicked(files: readonly Picked[], isKept: readonly boolean[]): Promise<void> {
  const isQueued = files.map((picked, i) => isKept[i] && UpQ.add(keyOf(picked), picked.meta));
  const queued = files.filter((_, i) => isQueued[i]);
  if (queued.length < files.length) void keepPageFor(sendFromHere(files.filter((_, i) => !isQueued[i])));
  if (!queued.length) return;
  await UpQ.runNext();
  // They go up with the next sign-in.
  if (hasSessionEnded()) tellSessionEnded();
  else if (
    queued.some((picked) => UpQ.has(keyOf(picked))) &&
    (!UpQ.failure || isConnectionFailure(UpQ.failure))
  )
    tellUploadLater();
}

/** Uploads files from where they were picked, because the device has no space for them. They would be lost with the page. */
async function sendFromHere(files: readonly Picked[]): Promise<void> {
  const names = files.map(({ file }) => file.name).join(", ");
  const endRequest = showMessage(`${names}: ${texts.library.keepOpen}`, { refusal: true });
  const report = new Report(true);
  let sent = 0;
  for (const picked of files) {
    const failure = await sendOnce(picked);
    if (failure) report.add(picked.file, `${texts.library.notSaved} ${failure}`, true);
    else {
      sent++;
      // It may be stored although its job found no space.
      void forgetPicked(keyOf(picked));
    }
  }
  endRequest();
  report.show();
  if (!sent) return;
  toast(texts.library.uploaded(sent));
  scansChanged();
}

/** The files that are on their way from here, by their keys: the angler may pick one again meanwhile. */
const leaving = new Map<string, Promise<string>>();

/** Whether the page has files that neither the device nor the account has. */
export const isOnlyHere = () => leaving.size > 0;

function sendOnce(picked: Picked): Promise<string> {
  const key = keyOf(picked);
  const sending = leaving.get(key) ?? sendPatiently(picked).finally(() => leaving.delete(key));
  leaving.set(key, sending);
  return sending;
}

/** Waits for a connection, however long that takes. Returns the failure in words, empty after a success. */
async function sendPatiently(picked: Picked): Promise<string> {
  const owner = storeOwner();
  const body = await packPicked(picked);
  for (;;) {
    if ((await copiesInAccount(picked.meta, body)).whole) return "";
    const failure = await srvUpload(body, picked.meta);
    if (!isConnectionFailure(failure)) return failure;
    await Promise.race([sleep(TRY_AGAIN), backOnline()]);
    // On another page somebody else may have signed in.
    if (!isOwn(owner)) return failure;
  }
}

const backOnline = () => new Promise((resolve) => window.addEventListener("online", resolve, { once: true }));
