/** Recordings that don't fit into the full store: the angler is told, can take them as files, and they are saved later. */

import { out } from "../app/hand-over";
import { isUnsaved } from "../app/leave";
import { showMarkup, showMessage } from "../app/message";
import { notStored } from "../app/not-stored";
import { html } from "../base/dom";
import type { DepthRow } from "../scan/records";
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
  rows: readonly DepthRow[];
  simulated: boolean;
  /** Offered to the angler; null once he has taken it. */
  file: File | null;
}

let unsaved: Unsaved[] = [];
/** Closes the notice that is shown. */
let endNotice = () => {};

export function setUpUnsaved(): void {
  isUnsaved.perform(() => unsaved.some(({ file }) => file));
  setInterval(() => void saveLate(), RETRY_EVERY);
}

export function tellFull(): void {
  endNotice = showMessage(notStored(texts.live.notSaved), { refusal: true });
}

export const endFullNotice = () => endNotice();

/** Until the angler has taken the file, the page asks before it closes. */
export function keepUnsaved(recording: Unsaved): void {
  unsaved.push(recording);
  offerDownload();
}

function offerDownload(): void {
  const take = () => {
    endNotice();
    for (const recording of unsaved) {
      const { file } = recording;
      if (!file) continue;
      recording.file = null;
      void out(file, file.name, "").catch(() => {
        recording.file = file;
        offerDownload();
      });
    }
  };
  const { notSaved, download } = texts.live;
  const markup = html`${notStored(notSaved)} <button id="lvDl" type="button" @click=${take}>${download}</button>`;
  endNotice();
  endNotice = showMarkup(markup, { refusal: true });
}

/** Saves also recordings whose file the angler has taken, because the file has only the depths. */
async function saveLate(): Promise<void> {
  for (const recording of [...unsaved]) {
    const { key, parts, rows, simulated, file } = recording;
    try {
      if (!(await parts.store()) || !(await finishRecording(key)))
        throw new Error("The store is still full.");
    } catch (error) {
      console.info("recording:", error);
      if (file) offerDownload();
      return;
    }
    unsaved = unsaved.filter((other) => other !== recording);
    if (!unsaved.length) endNotice();
    recordingSaved();
    if (!simulated) queueUpload(key, rows);
    const { saved, onDevice } = texts.live.recording;
    showMessage(saved(rows.length) + onDevice);
  }
}
