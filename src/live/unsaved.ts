/** Recordings that don't fit into the full store: the angler is told, can take them as files, and they are saved later. */

import { out } from "../app/hand-over";
import { isUnsaved } from "../app/leave";
import { showMarkup, showMessage } from "../app/message";
import { notStored } from "../app/not-stored";
import { html } from "../base/dom";
import { Live } from "../boat/live";
import { recordingFile } from "../scan/recording-file";
import type { DepthRow, SonarLog } from "../scan/records";
import { texts } from "../texts";
import { queueUpload } from "./entry";
import { recordingSaved } from "./news";
import { finishRecording, type PartStore } from "./recording-store";

/** How often they are tried again, in ms: the angler may have freed space. */
const RETRY_EVERY = 60_000;

interface Unsaved {
  key: string;
  /** Has the samples that aren't stored yet. */
  parts: PartStore;
  rows: DepthRow[];
  sonar: SonarLog | null;
  simulated: boolean;
}

/** The last save of the running recording found no space. */
let isRunningUnsaved = false;
/** Recordings that have ended, and whether the angler has taken their files. */
let ended: Unsaved[] = [];
let areTaken = false;
/** Closes the notice that is shown. */
let endNotice = () => {};
/** Pending while they are tried again. */
let retrying = Promise.resolve();

export function setUpUnsaved(): void {
  // The page asks before it closes.
  isUnsaved.perform(() => isRunningUnsaved || (ended.length > 0 && !areTaken));
  setInterval(() => (retrying = retrying.then(saveLate, saveLate)), RETRY_EVERY);
}

/** Call it after each save of the running recording. */
export function noteSave(isStored: boolean): void {
  if (isStored) endNotice();
  else if (Live.on && !isRunningUnsaved) {
    endNotice = showMessage(notStored(texts.live.notSaved), { refusal: true });
  }
  isRunningUnsaved = !isStored;
}

/** Call it for a recording that has ended and isn't saved. */
export function keepUnsaved(recording: Unsaved): void {
  isRunningUnsaved = false;
  ended.push(recording);
  offerFiles();
}

/** Hands over a recording that waits here, because another one continues it. */
export async function takeUnsaved(key: string): Promise<Unsaved | undefined> {
  await retrying;
  const taken = ended.find((recording) => recording.key === key && recording.simulated === Live.sim);
  if (!taken) return undefined;
  ended = ended.filter((recording) => recording !== taken);
  if (!ended.length) endNotice();
  return taken;
}

function offerFiles(): void {
  areTaken = false;
  const { notSaved, download } = texts.live;
  endNotice();
  endNotice = showMarkup(
    html`${notStored(notSaved)} <button id="lvDl" type="button" @click=${takeFiles}>${download}</button>`,
    { refusal: true },
  );
}

async function takeFiles(): Promise<void> {
  endNotice();
  areTaken = true;
  const files = ended.map(({ rows, simulated }) => recordingFile(rows, simulated, Date.now()));
  try {
    await Promise.all(files.map((file) => out(file, file.name, "")));
  } catch (error) {
    console.warn("recording's file:", error);
    offerFiles();
  }
}

/** Saves also recordings whose file the angler has taken, because the file has only the depths. */
async function saveLate(): Promise<void> {
  for (const recording of [...ended]) {
    const { key, parts, rows, simulated } = recording;
    const isSaved =
      (await parts.store()) &&
      (await finishRecording(key).catch((error) => console.info("recording:", error)));
    if (!isSaved) {
      if (!areTaken) offerFiles();
      return;
    }
    ended = ended.filter((other) => other !== recording);
    if (!ended.length) endNotice();
    recordingSaved();
    if (!simulated) queueUpload(key, rows);
    const { saved, onDevice } = texts.live.recording;
    showMessage(saved(rows.length) + onDevice);
  }
}
