/** Copies the recordings of this tablet into its public Download folder, where they outlive the app. */

import { html } from "../base/dom";
import { inDigits } from "../base/moments";
import { idbDo, timesStored } from "../base/scan-store";
import { giveToShell } from "../base/shell-files";
import { asRecord, isRecord, readJson, writeJson } from "../base/store";
import { Live } from "../boat/live";
import { recordingSaved } from "../live/news";
import { addDrawerItem } from "../map/drawer";
import { loadSonarFile, withSonarZip } from "../scan/recording-file";
import { startOf } from "../scan/recording-store";
import { texts } from "../texts";

const AFTER_START = 20_000;
const AFTER_RECORDING = 3000;
const EVERY = 3 * 60_000;
/** A run stops after this many failures: then the folder is at fault, not a recording. */
const FAILURES = 3;

interface BackedUp {
  /** Sizes of the recording and of its sonar: it is copied again when they change. */
  sig: string;
  name: string;
  t: number;
}

/** Recordings that failed since the start go last: one that can't be copied doesn't hold up the others. */
const failed = new Set<string>();
/** How often each recording had been stored when its copy was up to date. Reading hundreds to compare them would take seconds. */
const upToDate = new Map<string, number>();
const timesChanged = (key: string) => timesStored(key) + timesStored(`son:${key}`);

export const ScanBackup = {
  k: "qlm-bk",
  busy: false,

  ok: () => window.QLM_NATIVE === true && typeof window.AndroidShell?.backupBegin === "function",

  get: () => readJson(ScanBackup.k, asRecord, {}),
  put: (ledger: Record<string, unknown>) => writeJson(ScanBackup.k, ledger),
  count: () => Object.keys(ScanBackup.get()).length,

  send: (name: string, file: Blob): Promise<boolean> =>
    giveToShell(file, {
      begin: () => window.AndroidShell?.backupBegin?.(name),
      chunk: (handle, base64) => window.AndroidShell?.backupChunk?.(handle, base64),
      end: (handle) => window.AndroidShell?.backupEnd?.(handle),
      abort: (handle) => window.AndroidShell?.backupAbort?.(handle),
    }),

  /** The start of a recording in the name of its copy: 20260517-053000. */
  stamp: (key: string) => inDigits(startOf(key) || Date.now()).join("-"),

  label(): void {
    const line = document.getElementById("qlmBkInfo");
    if (line) line.textContent = texts.library.backup(ScanBackup.count());
  },

  /** Copies what is new or has changed, the oldest first. */
  async all(): Promise<void> {
    if (ScanBackup.busy || !ScanBackup.ok()) return;
    ScanBackup.busy = true;
    try {
      await copyRecordings();
    } catch (error) {
      console.warn("backup:", error);
    } finally {
      ScanBackup.busy = false;
    }
  },
};

async function copyRecordings(): Promise<void> {
  const keys = (await idbDo<IDBValidKey[]>("readonly", (store) => store.getAllKeys())) ?? [];
  const recordings = keys
    .map(String)
    .filter((key) => key.startsWith("live:") && upToDate.get(key) !== timesChanged(key));
  recordings.sort((a, b) => Number(failed.has(a)) - Number(failed.has(b)));
  let failures = 0;
  for (const key of recordings) {
    // Copying would slow down a running recording.
    if (Live.recording || failures === FAILURES) return;
    const times = timesChanged(key);
    const done = await copy(key).catch((error) => {
      console.warn(`backup of ${key}:`, error);
      return false;
    });
    if (done) {
      failed.delete(key);
      upToDate.set(key, times);
    } else {
      failed.add(key);
      failures++;
    }
  }
}

/** False when it must be tried again. */
async function copy(key: string): Promise<boolean> {
  const stored = await idbDo<unknown>("readonly", (store) => store.get(key));
  if (!stored) return true;
  const recording = new Blob([stored as BlobPart]);
  const sig = `${recording.size}:${(await loadSonarFile(key))?.size ?? 0}`;
  const last = ScanBackup.get()[key];
  if (isRecord(last) && last.sig === sig) return true;

  const file = await withSonarZip(recording, key);
  const name = `qlm-sken-${ScanBackup.stamp(key)}.${file === recording ? "csv" : "zip"}`;
  if (!(await ScanBackup.send(name, file))) return false;
  const copied: BackedUp = { sig, name, t: Date.now() };
  ScanBackup.put({ ...ScanBackup.get(), [key]: copied });
  ScanBackup.label();
  return true;
}

export function setUpBackup(): void {
  if (!ScanBackup.ok()) return;
  addDrawerItem({
    group: "smartphone",
    order: 85,
    content: html`<p id="qlmBkInfo" class="hint"></p>`,
  });
  ScanBackup.label();
  recordingSaved.also(() => void setTimeout(ScanBackup.all, AFTER_RECORDING));
  setTimeout(ScanBackup.all, AFTER_START);
  setInterval(ScanBackup.all, EVERY);
}
