/** Brings picked files into the account. The device has them by then, and the queue sends them while the angler goes on. */

import { keepPageFor } from "../app/leave";
import { showMessage } from "../app/message";
import { storeOwner } from "../app/owner";
import { hasSessionEnded } from "../app/session";
import { tellSessionEnded } from "../app/session-end";
import { toast } from "../app/toast";
import { texts } from "../texts";
import { forgetPicked, type Kept, keyOf, type Picked, packPicked } from "./picked-files";
import { isConnectionFailure, srvUpload } from "./upload";
import { endNotice, scansChanged, UpQ } from "./upload-queue";

/** Not every connection that comes back is noticed, in ms. */
const TRY_AGAIN = 60_000;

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

/** Without room on the device they go from where they were picked, and would be lost with the page: it stays until then. */
async function sendFromHere(files: readonly Picked[]): Promise<void> {
  const endRequest = showMessage(`${namesOf(files)}: ${texts.library.keepOpen}`, { refusal: true });
  const refused: Refused[] = [];
  for (const picked of files) {
    const reason = await sendOnce(picked);
    if (!reason) {
      void forgetPicked(keyOf(picked));
      endNotice(keyOf(picked));
    } else refused.push({ picked, reason });
  }
  endRequest();
  tellRefused(refused);
  const sent = files.length - refused.length;
  if (!sent) return;
  toast(texts.library.uploaded(sent));
  scansChanged();
}

/** Those that are on their way from here, by their keys: the angler may pick them again meanwhile. */
const leaving = new Map<string, Promise<string>>();

/** A file has no room on the device, and isn't in the account yet: it would end with the page. */
export const isOnlyHere = () => leaving.size > 0;

function sendOnce(picked: Picked): Promise<string> {
  const key = keyOf(picked);
  const sending = leaving.get(key) ?? sendPatiently(picked).finally(() => leaving.delete(key));
  leaving.set(key, sending);
  return sending;
}

/** However long there is no connection. Gives the reason when the account doesn't get the file. */
async function sendPatiently(picked: Picked): Promise<string> {
  const owner = storeOwner();
  const body = await packPicked(picked);
  for (;;) {
    const failure = await srvUpload(body, picked.meta);
    if (!isConnectionFailure(failure)) return failure;
    await nextTry();
    // On another page somebody else has signed in.
    if (storeOwner() !== owner) return failure;
  }
}

const nextTry = () =>
  new Promise<void>((resolve) => {
    window.addEventListener("online", () => resolve(), { once: true });
    setTimeout(resolve, TRY_AGAIN);
  });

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
