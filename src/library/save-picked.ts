/** Brings picked files into the account. The device has them by then, and the queue sends them while the angler goes on. */

import { keepPageFor } from "../app/leave";
import { showMessage, showMessageNext } from "../app/message";
import { hasSessionEnded } from "../app/session";
import { tellSessionEnded } from "../app/session-end";
import { texts } from "../texts";
import { forgetPicked, type Kept, keyOf, type Picked, packPicked } from "./picked-files";
import { isConnectionFailure, srvUpload } from "./upload";
import { endNotice, scansChanged, UpQ } from "./upload-queue";

export async function savePicked(files: readonly Kept[]): Promise<void> {
  const queued: Picked[] = [];
  const homeless: Picked[] = [];
  for (const { picked, isSafe } of files) {
    const isQueued = isSafe && UpQ.add(keyOf(picked), picked.meta);
    (isQueued ? queued : homeless).push(picked);
  }
  if (homeless.length) void keepPageFor(sendFromHere(homeless));
  if (!queued.length) return;
  await runThrough();
  // They go up with the next sign-in.
  if (hasSessionEnded()) tellSessionEnded();
  else tellLeft(queued.filter((picked) => UpQ.has(keyOf(picked))));
}

/** The first refusal ends a run, and the others don't wait for it. */
async function runThrough(): Promise<void> {
  for (const _ of UpQ.get()) {
    const sent = await UpQ.runNext();
    if (sent === undefined || !UpQ.failure || isConnectionFailure(UpQ.failure)) return;
  }
}

/** What isn't in the account yet, and why. */
function tellLeft(files: readonly Picked[]): void {
  const refused: Refused[] = [];
  const waiting: Picked[] = [];
  for (const picked of files) {
    const reason = UpQ.refusals.get(keyOf(picked));
    if (reason) refused.push({ picked, reason });
    else waiting.push(picked);
  }
  tellRefused(refused);
  if (waiting.length) showMessage(`${namesOf(waiting)}: ${texts.library.uploadLater}`);
}

/** Without room on the device they go from where they were picked, and the sending ends with the page. */
async function sendFromHere(files: readonly Picked[]): Promise<void> {
  const endRequest = showMessage(`${namesOf(files)}: ${texts.library.keepOpen}`, { refusal: true });
  const refused: Refused[] = [];
  for (const picked of files) {
    const failure = await srvUpload(await packPicked(picked), picked.meta);
    if (!failure) {
      void forgetPicked(keyOf(picked));
      endNotice(keyOf(picked));
    } else if (isConnectionFailure(failure)) {
      refused.push({ picked, reason: `${failure}. ${texts.library.addAgain}` });
    } else refused.push({ picked, reason: failure });
  }
  endRequest();
  tellRefused(refused);
  const sent = files.length - refused.length;
  if (!sent) return;
  showMessageNext(texts.library.uploaded(sent));
  scansChanged();
}

const namesOf = (files: readonly Picked[]) => files.map(({ file }) => file.name).join(", ");

interface Refused {
  picked: Picked;
  reason: string;
}

/** Each reason once, with the files that it is true for; it goes when the account has them all. */
function tellRefused(refused: readonly Refused[]): void {
  for (const reason of new Set(refused.map((one) => one.reason))) {
    const files = refused.filter((one) => one.reason === reason).map(({ picked }) => picked);
    const end = showMessage(`${namesOf(files)}: ${texts.library.notSaved} ${reason}`, { refusal: true });
    let left = files.length;
    const isSaved = () => {
      if (--left === 0) end();
    };
    for (const picked of files) UpQ.notices.set(keyOf(picked), isSaved);
  }
}
