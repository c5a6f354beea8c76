/** Scans that wait for their upload: recordings of this device, and picked files. The queue outlives the app and loses nothing. */

import { showMessage } from "../app/message";
import { hasSessionEnded, session } from "../app/session";
import { app } from "../app/state";
import { toast } from "../app/toast";
import { sleep } from "../base/breathe";
import { news } from "../base/operation";
import { idbDo } from "../base/scan-store";
import { asList, asRecord, isRecord, readJson, readText, writeJson } from "../base/store";
import { isBeingRecorded, Live } from "../boat/live";
import { type ScanMeta, withSonarZip } from "../scan/recording-file";
import { texts } from "../texts";
import { forgetPicked, isPicked, keyOf, packPicked, pickedFiles, readPicked } from "./picked-files";
import { Report } from "./report";
import { copiesInAccount, deleteReplaced, keepServerCopy, renewList, replaceCopies } from "./server-copies";
import { isConnectionFailure, srvUpload } from "./upload";

export interface UploadJob {
  key: string;
  meta: ScanMeta;
  /** Not due before this moment, epoch ms. */
  after: number;
  /** Why the account has refused it, in words for the user. */
  refusal?: string;
}

/** A recording that is continued within this time goes up once, as a whole. */
const UPLOAD_DELAY_MS = 30 * 60_000;
/** Before a refused scan is sent again: more tries would only burden the tablet's connection. */
const AFTER_REFUSAL = UPLOAD_DELAY_MS;
const AFTER_ADDING = 1500;
const AFTER_START = 8000;
const EVERY = 60_000;
/** How often a waiting run checks whether the one before has ended. */
const RUN_PAUSE = 300;

export function setUpUploadQueue(): void {
  listed = latestUpload();
  setTimeout(begin, AFTER_START);
  setInterval(UpQ.run, EVERY);
  window.addEventListener("online", UpQ.run);
}

/** If the tablet died while a file was being picked, the file may be stored without its job, which is stored last. */
async function begin(): Promise<void> {
  if (!session.QLM_SRV) return;
  const kept = await pickedFiles().catch((error) => console.warn("picked files:", error));
  for (const picked of kept ?? []) {
    const key = keyOf(picked);
    if (!UpQ.has(key)) UpQ.add(key, picked.meta);
  }
  await UpQ.run();
}

/** The queue has changed, or the progress of the running upload. */
export const uploadsChanged = news();
/** The scans on this device or in the account have changed, or their names. */
export const scansChanged = news();

export const UpQ = {
  k: "qlm-upq",
  _t: 0,
  _busy: false,
  /** Why the last run stopped early, in words for the user; empty when it didn't. */
  failure: "",
  /** What is being sent, and the share that has left the page. */
  sending: null as { key: string; share: number } | null,

  /** Never 100 %, because data that was handed to the browser may still be on its way. */
  percent: (key: string) =>
    UpQ.sending?.key === key ? `${Math.min(99, Math.floor(UpQ.sending.share * 100))} %` : "",

  get: (): UploadJob[] => readJson<unknown[]>(UpQ.k, asList, []).filter(isJob),
  put(jobs: UploadJob[]): boolean {
    const isStored = writeJson(UpQ.k, jobs);
    uploadsChanged();
    return isStored;
  },
  has: (key: string) => UpQ.get().some((job) => job.key === key),

  /** False when the device has no space for the job. */
  add(key: string, meta: ScanMeta, delayed = false): boolean {
    const job = { key, meta, after: delayed ? Date.now() + UPLOAD_DELAY_MS : 0 };
    const isStored = UpQ.put([...UpQ.get().filter((other) => other.key !== key), job]);
    UpQ.runSoon();
    return isStored;
  },
  runSoon(): void {
    clearTimeout(UpQ._t);
    UpQ._t = window.setTimeout(UpQ.run, AFTER_ADDING);
  },
  drop(key: string): void {
    const jobs = UpQ.get();
    const left = jobs.filter((job) => job.key !== key);
    if (left.length !== jobs.length) UpQ.put(left);
  },

  /** When each key was uploaded last. */
  done: () => readJson("qlm-upd", asRecord, {}) as Record<string, number>,
  mark: (key: string) => writeJson("qlm-upd", { ...UpQ.done(), [key]: Date.now() }),
  /** For scans that have changed since, or that the account no longer has. */
  unmark(keys: readonly string[]): void {
    const others = Object.entries(UpQ.done()).filter(([key]) => !keys.includes(key));
    writeJson("qlm-upd", Object.fromEntries(others));
  },
  /** Whether new recordings go up by themselves. */
  auto: () => readText("qlm-autoup") !== "0",

  /** Uploads what is due, in order, up to the first failure. Returns the number of scans, undefined when it didn't start. */
  async run(): Promise<number | undefined> {
    if (UpQ._busy) return undefined;
    UpQ.failure = "";
    if (!session.QLM_SRV || hasSessionEnded() || !navigator.onLine) return undefined;
    UpQ._busy = true;
    try {
      const due = UpQ.get().filter((job) => isDue(job) && !isBeingRecorded(job.key));
      if (!due.length) return undefined;
      const sent = await upload(due);
      if (sent) toast(texts.library.uploaded(sent));
      // The account has taken some, had them already, or refuses them.
      const left = UpQ.get();
      if (due.some((job) => !left.some((other) => isSame(other, job)))) scansChanged();
      return sent;
    } finally {
      // Replaced copies are deleted last, so that the account always has one of the two.
      await tidyAccount().catch((error) => console.warn("deletions:", error));
      UpQ._busy = false;
    }
  },

  /** Waits for a run that is under way, which doesn't know of jobs queued since, and starts the next one. */
  async runNext(): Promise<number | undefined> {
    clearTimeout(UpQ._t);
    while (UpQ._busy) await sleep(RUN_PAUSE);
    return UpQ.run();
  },
};

/** When the latest upload was made that the stored list of the account's scans includes. */
let listed = 0;
const latestUpload = () => Math.max(0, ...Object.values(UpQ.done()));

async function tidyAccount(): Promise<void> {
  // The replacement of an old copy may still be recorded, or wait for its upload.
  if (!Live.recording && !UpQ.get().length) await deleteReplaced();
  const latest = latestUpload();
  if (latest > listed && (await renewList())) listed = latest;
}

/** No job is put off for longer than the delay. If one seems to be, the tablet's clock was wrong when it was queued. */
const isDue = ({ after }: UploadJob) => after <= Date.now() || after > Date.now() + UPLOAD_DELAY_MS;

const isJob = (value: unknown): value is UploadJob =>
  isRecord(value) && typeof value.key === "string" && isRecord(value.meta) && typeof value.after === "number";

async function upload(jobs: UploadJob[]): Promise<number> {
  let sent = 0;
  for (const job of jobs) {
    let body: Blob | null;
    try {
      body = await readScan(job.key);
    } catch (error) {
      // The recording and its sonar may still exist although they can't be read now: the job stays queued.
      console.warn("scan store:", error);
      continue;
    }
    if (!body) {
      finish(job);
      continue;
    }
    const { whole, lesser } = await copiesInAccount(job.meta, body);
    if (whole) keepServerCopy(whole.id);
    else {
      UpQ.failure = await send(job, body);
      if (UpQ.failure) {
        await putOff(job);
        break;
      }
      sent++;
      replaceCopies(lesser.map(({ id }) => id));
    }
    UpQ.mark(job.key);
    finish(job);
  }
  return sent;
}

/** Returns the failure in words, empty after a success. */
async function send({ key, meta }: UploadJob, body: Blob): Promise<string> {
  const tell = (share: number) => {
    UpQ.sending = { key, share };
    uploadsChanged();
  };
  tell(0);
  try {
    return await srvUpload(body, meta, tell);
  } finally {
    UpQ.sending = null;
  }
}

/** Null when the device has no such scan. */
async function readScan(key: string): Promise<Blob | null> {
  if (isPicked(key)) {
    const picked = await readPicked(key);
    return picked && packPicked(picked);
  }
  const scan = await idbDo<unknown>("readonly", (store) => store.get(key));
  return scan ? withSonarZip(scan instanceof Blob ? scan : new Blob([scan as BlobPart]), key) : null;
}

/** Puts a failed job last: a scan that the account never takes mustn't block the others. */
async function putOff(job: UploadJob): Promise<void> {
  const isRefused = !isConnectionFailure(UpQ.failure) && !hasSessionEnded();
  const isFirstTry = job.after === 0;
  const after = isRefused ? Date.now() + AFTER_REFUSAL : job.after;
  const refusal = isRefused ? UpQ.failure : undefined;
  const isLast = (other: UploadJob) => Number(other.key === job.key);
  const jobs = UpQ.get().map((other) => (isSame(other, job) ? { ...job, after, refusal } : other));
  const isPutOff = UpQ.put(jobs.sort((a, b) => isLast(a) - isLast(b)));
  if (!isRefused || !isPicked(job.key)) return;
  // The angler waits for the other files of his pick. Without space for its new date this one would be sent again at once.
  if (isPutOff) UpQ.runSoon();
  if (isFirstTry) await tellRefused(job);
}

/** Remove the messages that scans wait for internet, and that the account has refused some. */
let endUploadLater = () => {};
let endRefusals = () => {};

export function tellUploadLater(): void {
  endUploadLater = showMessage(texts.library.uploadLater);
}

/** Picked files that the account has refused, by their keys, and what the angler is told of each. */
const refusals = new Map<string, { file: File; text: string }>();

/** Without this message a picked scan that is on the map would look as if it were saved. It names all that are refused. */
async function tellRefused({ key, meta }: UploadJob): Promise<void> {
  const reason = UpQ.failure;
  const { notSaved, notUploaded } = texts.library;
  // It may have been picked before this start of the app.
  const isShown = app.scans.some(({ prep }) => prep.start === meta.created);
  const text = isShown ? `${notSaved} ${reason}` : notUploaded(reason);
  const picked = await readPicked(key).catch((error) => console.warn("picked file:", error));
  if (picked) refusals.set(key, { file: picked.file, text });
  const report = new Report(true);
  for (const [key, { file, text }] of refusals) if (UpQ.has(key)) report.add(file, text, true);
  endRefusals();
  endRefusals = report.show();
}

function finish(job: UploadJob): void {
  UpQ.put(UpQ.get().filter((other) => !isSame(other, job)));
  if (isPicked(job.key) && !UpQ.has(job.key)) void forgetPicked(job.key);
  endUploadLater();
  if (![...refusals.keys()].some(UpQ.has)) endRefusals();
}

/** The key may have been queued again meanwhile, for a recording that went on. */
const isSame = (one: UploadJob, other: UploadJob) =>
  one.key === other.key &&
  one.after === other.after &&
  JSON.stringify(one.meta) === JSON.stringify(other.meta);
