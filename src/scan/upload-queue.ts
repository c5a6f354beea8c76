/** Recordings of this device that wait for their upload. The queue outlives the app and loses nothing. */

import { showMessage } from "../app/message";
import { session } from "../app/session";
import { idbDo } from "../base/scan-store";
import { asList, asRecord, isRecord, readJson, readText, writeJson } from "../base/store";
import { renderMyScans } from "../library/operations";
import { Live } from "../live/live";
import { flushServerDeletes } from "../live/operations";
import { texts } from "../texts";
import { withSonarZip } from "./recording-file";
import { type ScanMeta, srvUpload } from "./upload";

export interface UploadJob {
  key: string;
  meta: ScanMeta;
  /** Not due before this moment, epoch ms. */
  after: number;
}

/** A recording that is continued within this time goes up once, as a whole. */
const UPLOAD_DELAY_MS = 30 * 60_000;
const AFTER_ADDING = 1500;
const AFTER_START = 8000;
const EVERY = 60_000;
/** A recording of three hours has a hundred megabytes: it may take long, as long as it gets on. */
const TIME_LIMIT = { ms: 30_000, of: "standstill" } as const;

export function setUpUploadQueue(): void {
  setTimeout(UpQ.run, AFTER_START);
  setInterval(UpQ.run, EVERY);
  window.addEventListener("online", UpQ.run);
}

export const UpQ = {
  k: "qlm-upq",
  _t: 0,
  _busy: false,
  /** Why the last run ended before its end, in words for the user; empty when it didn't. */
  failure: "",

  get: (): UploadJob[] => readJson<unknown[]>(UpQ.k, asList, []).filter(isJob),
  put: (jobs: UploadJob[]) => writeJson(UpQ.k, jobs),

  /** False when the device has no room for the job. */
  add(key: string, meta: ScanMeta, delayed = false): boolean {
    const job = { key, meta, after: delayed ? Date.now() + UPLOAD_DELAY_MS : 0 };
    const isStored = UpQ.put([...UpQ.get().filter((other) => other.key !== key), job]);
    clearTimeout(UpQ._t);
    UpQ._t = window.setTimeout(UpQ.run, AFTER_ADDING);
    return isStored;
  },
  drop(key: string): void {
    const jobs = UpQ.get();
    const left = jobs.filter((job) => job.key !== key);
    if (left.length !== jobs.length) UpQ.put(left);
  },

  /** When each key was uploaded last. */
  done: () => readJson("qlm-upd", asRecord, {}) as Record<string, number>,
  mark: (key: string) => writeJson("qlm-upd", { ...UpQ.done(), [key]: Date.now() }),
  /** These have changed since. */
  unmark(keys: readonly string[]): void {
    const others = Object.entries(UpQ.done()).filter(([key]) => !keys.includes(key));
    writeJson("qlm-upd", Object.fromEntries(others));
  },
  /** Whether new recordings go up by themselves. */
  auto: () => readText("qlm-autoup") !== "0",

  /** Uploads what is due, in order, up to the first failure. Gives the number of scans, nothing when it didn't start. */
  async run(): Promise<number | undefined> {
    if (UpQ._busy || !session.QLM_SRV || !navigator.onLine) return undefined;
    UpQ._busy = true;
    UpQ.failure = "";
    try {
      const due = UpQ.get().filter((job) => isDue(job) && !(Live.on && job.key === Live.key));
      if (!due.length) return undefined;
      const sent = await upload(due);
      if (sent) {
        showMessage(texts.scan.uploaded(sent));
        renderMyScans();
      }
      return sent;
    } finally {
      // What has been replaced goes last: until then the account keeps the old copy.
      await flushServerDeletes().catch((error) => console.warn("deletions:", error));
      UpQ._busy = false;
    }
  },
};

/** None is put off for longer: one that seems so was queued by a clock that has been put right since. */
const isDue = ({ after }: UploadJob) => after <= Date.now() || after > Date.now() + UPLOAD_DELAY_MS;

const isJob = (value: unknown): value is UploadJob =>
  isRecord(value) && typeof value.key === "string" && isRecord(value.meta) && typeof value.after === "number";

async function upload(jobs: UploadJob[]): Promise<number> {
  let sent = 0;
  for (const job of jobs) {
    let body: Blob | null;
    try {
      body = await readRecording(job.key);
    } catch (error) {
      // The recording, or its sonar, may well be there: the job waits for a better moment.
      console.warn("scan store:", error);
      continue;
    }
    if (body) {
      UpQ.failure = await srvUpload(body, job.meta, TIME_LIMIT);
      if (UpQ.failure) {
        // One that the account never takes mustn't hold up the others for ever.
        UpQ.put(UpQ.get().sort((a, b) => Number(a.key === job.key) - Number(b.key === job.key)));
        break;
      }
      UpQ.mark(job.key);
      sent++;
    }
    finish(job);
  }
  return sent;
}

/** Null when the device has no such recording. */
async function readRecording(key: string): Promise<Blob | null> {
  const scan = await idbDo<unknown>("readonly", (store) => store.get(key));
  return scan ? withSonarZip(scan instanceof Blob ? scan : new Blob([scan as BlobPart]), key) : null;
}

/** Only the job that was sent: the key may have been queued again meanwhile, for a recording that went on. */
function finish(job: UploadJob): void {
  const same = (other: UploadJob) =>
    other.key === job.key &&
    other.after === job.after &&
    JSON.stringify(other.meta) === JSON.stringify(job.meta);
  UpQ.put(UpQ.get().filter((other) => !same(other)));
}
