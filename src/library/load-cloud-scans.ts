/** Brings scans from the user's account onto the map, one after another, under the loading dialog. */

import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { hideMessage, showMessage } from "../app/message";
import { storedCopy } from "../app/scan-copies";
import { tellSessionEnded } from "../app/session-end";
import { app } from "../app/state";
import { byId } from "../base/dom";
import { ServiceError } from "../base/http";
import { fmtShortMoment } from "../base/moments";
import { bringAgain } from "../places/bring-again";
import { endLastMap } from "../places/last-map";
import { bringBack } from "../places/map-scans";
import { messageOf } from "../scan/messages";
import { importFile, importing } from "../survey/import";
import { rebuildAwaited } from "../survey/rebuild";
import { texts } from "../texts";
import { type CloudScan, cloudKey, fileAddress, importName } from "./cloud";
import { Cancelled, fetchWithProgress } from "./download";
import { drawLoaded } from "./draw-loaded";
import { followLoad, forgetLast, rememberLoaded, takeLastScans } from "./last-view";
import { isGone, isSessionEnd, reasonOf } from "./reason";
import { scanCacheGet, scanCachePut } from "./scan-cache";
import { scansChanged } from "./upload-queue";

/** The scans that were open when the app was used last. */
export function openLastScans(): void {
  const { scans, keys } = takeLastScans();
  if (!scans.length) return;
  // These scans open with their own view, which the picture of the last map doesn't show.
  endLastMap();
  // Copies on this device are used in any case, so that the start needn't wait for a connection.
  void importing(() => loadEach(scans, storedCopy, keys)).then(() => {
    for (const scan of app.scans) bringBack(scan);
  });
}

export const loadServerScans = (scans: readonly CloudScan[]) =>
  importing(() => loadEach(scans, scanCacheGet, [], showLoaded));

type CopyOf = (key: string) => Promise<Blob | null>;

/** A download has timed out. Each further one would keep the user waiting as long. */
let silent = false;

/** Shows the scans loaded so far, while the next ones are being downloaded. */
function showLoaded(): void {
  byId<HTMLDialogElement>("fdDlg").close();
  void rebuildAwaited(() => {});
}

/** The scans with these `keys` lie on this device, and come last. `showSoFar` runs after each of the others but the last. */
async function loadEach(
  scans: readonly CloudScan[],
  copyOf: CopyOf,
  keys: readonly string[],
  showSoFar: () => void = () => {},
): Promise<void> {
  silent = false;
  let loaded = 0;
  const skipped: string[] = [];
  let notice = "";
  let isSignedOut = false;
  let isListOutdated = false;
  for (const [i, scan] of scans.entries()) {
    try {
      notice = (await loadOne(scan, copyOf, i + 1, scans.length)) || notice;
      loaded++;
      if (i + 1 < scans.length) showSoFar();
    } catch (error) {
      if (error instanceof Cancelled) break;
      if (isSessionEnd(error)) {
        isSignedOut = true;
        continue;
      }
      console.warn("cloud scan:", error);
      if (isGone(error)) {
        isListOutdated = true;
        forgetLast(scan);
      }
      const start = scan.created_ms ? fmtShortMoment(scan.created_ms) : texts.places.scans[0];
      skipped.push(`${start} – ${messageOf(error)}`);
    }
  }
  for (const key of keys)
    if (await bringAgain(key).catch((error) => console.warn(`${key}:`, error))) loaded++;
  await finishScanLoad(loaded, skipped.join("; "), notice);
  if (isListOutdated) scansChanged();
  if (isSignedOut) tellSessionEnded();
}

/** Returns a notice for the user, empty for none. */
async function loadOne(scan: CloudScan, copyOf: CopyOf, i: number, n: number): Promise<string> {
  const words = texts.library;
  say(words.loadingFrom(i, n));
  const file = (await copyOf(cloudKey(scan))) ?? (await download(scan, words.downloading(i, n)));
  say(words.processing(i, n, Math.round(file.size / 1e6)));
  await yieldToPaint();
  const imported = await importFile(new File([file], importName(scan)));
  if (imported.scan) rememberLoaded(scan, imported.scan);
  return imported.notice;
}

async function download(scan: CloudScan, label: string): Promise<Blob> {
  if (silent) throw new Error(texts.library.noConnection);
  const file = await fileOf(fetchWithProgress(fileAddress(scan), label)).catch((error) => {
    if (error instanceof Cancelled || error instanceof ServiceError) throw error;
    silent = error instanceof DOMException;
    throw new Error(reasonOf(error), { cause: error });
  });
  void scanCachePut(cloudKey(scan), file);
  return file;
}

export async function fileOf(request: Promise<Response>): Promise<Blob> {
  const answer = await request;
  const { deleted, failure } = texts.library;
  if (!answer.ok) {
    throw new ServiceError(answer.status, answer.status === 404 ? deleted : `${failure} ${answer.status}`);
  }
  return answer.blob();
}

/** Tells it as a message, in "My scans" and in the loading dialog: the user may look at any of them. */
function say(text: string, refusal = false): void {
  showMessage(text, { refusal });
  const sum = document.getElementById("qlmSum");
  if (sum) sum.textContent = text;
  showLoading(text);
}

async function finishScanLoad(loaded: number, skipped: string, notice: string): Promise<void> {
  if (!loaded) {
    if (skipped) say(texts.library.failed(skipped), true);
    else hideMessage();
    endLoading(false);
    if (!skipped) scansChanged();
    return;
  }
  await drawLoaded();
  followLoad();
  // The new map has hidden every message from before.
  const told = [notice, skipped && texts.library.skipped(skipped)].filter(Boolean).join(" ");
  if (told) showMessage(told, { refusal: skipped !== "" });
}
