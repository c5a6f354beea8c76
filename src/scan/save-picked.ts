/** Brings picked files into the account. The device has them by then, and the queue sends them while the angler goes on. */

import { showMessage } from "../app/message";
import { hasSessionEnded } from "../app/session";
import { tellSessionEnded } from "../app/session-end";
import { renderMyScans } from "../library/operations";
import { texts } from "../texts";
import { forgetPicked, type Kept, keyOf, type Picked, packPicked } from "./picked-files";
import { isConnectionFailure, srvUpload } from "./upload";
import { UpQ } from "./upload-queue";

export async function savePicked(files: readonly Kept[]): Promise<void> {
  const queued: Picked[] = [];
  for (const { picked, isSafe } of files) {
    if (isSafe && UpQ.add(keyOf(picked), picked.meta)) queued.push(picked);
    else void sendAtOnce(picked);
  }
  if (!queued.length) return;
  // The first refusal ends a run, and the others don't wait for it.
  while ((await UpQ.runNext()) !== undefined && UpQ.failure && !isConnectionFailure(UpQ.failure));
  // They go up with the next sign-in.
  if (hasSessionEnded()) tellSessionEnded();
  else tellLeft(queued.filter((picked) => UpQ.has(keyOf(picked))));
}

/** What isn't in the account yet, and why. */
function tellLeft(files: readonly Picked[]): void {
  const waiting: string[] = [];
  for (const picked of files) {
    const key = keyOf(picked);
    const { name } = picked.file;
    const refusal = UpQ.refusals.get(key);
    if (refusal) UpQ.notices.set(key, tellNotSaved(name, refusal));
    else waiting.push(name);
  }
  if (waiting.length) showMessage(`${waiting.join(", ")}: ${texts.library.uploadLater}`);
}

const tellNotSaved = (name: string, reason: string) =>
  showMessage(`${name}: ${texts.scan.notSaved} ${reason}`, { refusal: true });

/** Without room on the device it goes from where it was picked, and the sending ends with the page. */
async function sendAtOnce(picked: Picked): Promise<void> {
  const { name } = picked.file;
  showMessage(`${name}: ${texts.scan.keepOpen}`);
  const failure = await srvUpload(await packPicked(picked), picked.meta);
  if (failure) {
    tellNotSaved(name, isConnectionFailure(failure) ? `${failure}. ${texts.scan.addAgain}` : failure);
    return;
  }
  void forgetPicked(keyOf(picked));
  showMessage(texts.scan.uploaded(1));
  renderMyScans();
}
