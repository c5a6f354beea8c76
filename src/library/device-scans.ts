/** "My scans": the boat's scans that lie on this tablet, and whether the account has them too. */

import { QDlg } from "../app/dialogs";
import { megabytes } from "../app/loading";
import { showMessage } from "../app/message";
import { hasSessionEnded, session } from "../app/session";
import { tellSessionEnded } from "../app/session-end";
import { switchRow } from "../base/controls";
import { byId, guard, html, nothing, render, repeat } from "../base/dom";
import { followRows } from "../base/glance";
import { icon } from "../base/icons";
import { inParts } from "../base/in-parts";
import { fmtDateTime } from "../base/moments";
import { idbDo } from "../base/scan-store";
import { writeFlag } from "../base/store";
import { isBeingRecorded } from "../boat/live";
import { lakeOfScan } from "../places/lakes";
import { metaFromCsv, type ScanMeta } from "../scan/recording-file";
import { startsOf } from "../scan/recording-starts";
import { readRecordings, recordingKeys, startOf } from "../scan/recording-store";
import { dropScan } from "../survey/drop-scan";
import { importing } from "../survey/import";
import { ScanNames } from "../survey/names";
import { ScanNo } from "../survey/numbers";
import { texts } from "../texts";
import type { CloudList } from "./cloud";
import { fetchAccountList } from "./cloud-scans";
import { onFilesPicked } from "./import-run";
import { asksAbout, iconButton, partOf, renameButton } from "./markup";
import { openRecording } from "./open-recording";
import { forgetPicked, isPicked, keyOf, type Picked, pickedFiles } from "./picked-files";
import { updateMarks } from "./recordings";
import { isConnectionFailure } from "./upload";
import { scansChanged, tellUploadLater, UpQ, uploadsChanged } from "./upload-queue";

/** What is known of a recording in the account: it is there, it waits for its upload, or it lies on this tablet only. */
type CloudState = keyof typeof states;

/** Counts the renders: what an earlier one finds out is out of date. */
let begun = 0;
/**
 * Set by `devRender` before its first `paint`, which needs it.
 */
let container: HTMLElement;
/** All keys, the newest first; and the files, as many as were read so far. */
let keys: string[] = [];
/**
 * Kept between renders, so that the rows stay visible while their files are read again.
 */
const files = new Map<string, File>();
let numbers: Record<string, number> = {};
/** Files that the angler picked here, and that the account doesn't have yet. */
let picked: Picked[] = [];
/** Whether the marks of past uploads were compared with the account: until then no state is shown. */
let compared = false;
/** Uploads that the user has asked for: they run, or wait for internet. */
const uploads = new Map<string, "running" | "waiting">();

/**
 * Progress matters only to rows whose upload was asked for here. Such an upload starts from a
 * painted row, so `container` is set by then.
 */
export const followUploads = () =>
  uploadsChanged.also(() => {
    if (uploads.size) paint();
  });

/** Fills the dialog's part with the recordings, and removes it when there are none. */
export async function devRender(
  body: HTMLElement,
  list: Promise<CloudList> | null = session.QLM_SRV && fetchAccountList(),
): Promise<void> {
  // After each wait this is compared with `begun`: a later render has taken over the shared state,
  // and the earlier one must leave it alone.
  const own = ++begun;
  // Taken before the first wait, so that `updateMarks` gets the time when this render began, not
  // when the answer came.
  const asked = Date.now();
  // The failure is handled at once, not at the `await` far below: reading the recordings takes a
  // while, and a rejection in the meantime would count as unhandled. Null stands for no answer.
  const account = list?.then(
    ({ scans }) => scans,
    () => null,
  );
  // A failure is logged and gives undefined, which is taken as an empty list below. So one source
  // that can't be read doesn't hide the other.
  const found = await recordingKeys().catch((error) => console.warn("recordings:", error));
  const waiting = await pickedFiles().catch((error) => console.warn("picked files:", error));
  if (own !== begun) return;
  container = body;
  picked = waiting ?? [];
  // One that is still running can be neither opened nor deleted.
  keys = (found ?? []).filter((key) => !isBeingRecorded(key));
  // An empty part means that no rows are visible which would have to be kept, so everything starts
  // afresh.
  if (!partOf(body, "recordings").hasChildNodes()) {
    files.clear();
    compared = false;
  }
  for (const key of files.keys()) if (!keys.includes(key)) files.delete(key);
  numbers = ScanNo.ensure(keys);
  // A new render lets the button be pressed again for an upload that waited. Running ones stay,
  // because `send` removes them itself when they end.
  for (const [key, upload] of uploads) if (upload === "waiting") uploads.delete(key);
  // Painting after each part shows the first rows before a long list has been read to its end.
  for (const part of inParts(keys)) {
    const read = await readRecordings(part);
    if (own !== begun) return;
    for (const [key, file] of read) files.set(key, file);
    // Drops the keys of this part that gave no file, and keeps those of later parts, which weren't
    // tried yet. With the part [a, b] and only a read, b goes and c stays.
    keys = keys.filter((key) => read.has(key) || !part.includes(key));
    paint();
  }
  if (!account) return;
  // Awaited only now, so that a slow connection doesn't hold up the rows. The marks must be up to
  // date before `compared` lets the states be shown.
  const answer = await account;
  // Without an answer the marks are all that is known.
  if (answer) await updateMarks(files, answer, asked);
  if (own !== begun) return;
  compared = true;
  paint();
}

function paint(): void {
  const part = partOf(container, "recordings");
  const count = keys.length + picked.length;
  if (!count) {
    part.remove();
    followRows(container);
    return;
  }
  const queued = new Map(UpQ.get().map((job) => [job.key, job]));
  const marks = UpQ.done();
  const names = ScanNames.all();
  // The order decides: a mark wins over a job in the queue. While an upload runs, its job is still
  // queued, but the row says "here", as the button already tells the progress.
  const stateOf = (key: string): CloudState | null => {
    if (!compared) return null;
    if (Object.hasOwn(marks, key)) return "saved";
    return queued.has(key) && uploads.get(key) !== "running" ? "queued" : "here";
  };
  const rowOf = (key: string) => {
    // Never undefined, as the list below leaves out keys without a file.
    const file = files.get(key)!;
    const state = stateOf(key);
    const refusal = queued.get(key)?.refusal;
    const { size, lastModified } = file;
    // The row is built again only when one of these values changes. Whatever else `row` comes to
    // show must be added here, or it would stay as it was first painted.
    const facts = [size, lastModified, names[key], state, refusal, uploads.get(key), UpQ.percent(key)];
    return guard(facts, () => row(key, file, state, refusal));
  };
  render(
    html`
      <h3>${icon("smartphone")} ${texts.library.recordings} <span class="hint">${count}</span></h3>
      ${session.QLM_SRV ? autoUpload() : nothing}
      <div>${picked.map((one) => pickedRow(one, queued.get(keyOf(one))?.refusal))}</div>
      <div>${repeat(
        keys.filter((key) => files.has(key)),
        (key) => key,
        rowOf,
      )}</div>
    `,
    part,
  );
  followRows(container);
}

/**
 * The switch's change event bubbles up to this element, so the switch needs no handler of its own.
 */
const autoUpload = () => html`
  <div @change=${(event: Event) => writeFlag("qlm-autoup", (event.target as HTMLInputElement).checked)}>
    ${switchRow("autoUp", texts.library.autoUpload, UpQ.auto())}
  </div>
`;

function row(key: string, file: File, state: CloudState | null, refusal?: string) {
  const words = texts.library;
  const start = startOf(key);
  // From the start in the key to the last change of the file: 5:30:00 to 6:15:20 gives 45. Without
  // a time of change the difference is 0, which is shown as 1.
  const minutes = Math.max(1, Math.round(((file.lastModified || start) - start) / 60_000));
  const name = ScanNames.get(key);
  return html`
    <div class="myscan"><div>
      <b>#${numbers[key]}</b>${name ? html` · <b>${name}</b>` : nothing} · ${fmtDateTime(start)}
      <small>· ${minutes} min · ${Math.round(file.size / 1024)} kB
        ${file.name.startsWith("sim_") ? html`<span class="sim">· ${words.simulated}</span>` : nothing}
        <span class="state">${stateText(state, refusal)}</span></small>
    </div>
    <div class="scanbt">
      ${session.QLM_SRV && state !== "saved" ? uploadButton(key, state, () => metaFromCsv(file)) : nothing}
      <button type="button" @click=${() => openRecording(key, file)}>${words.load}</button>
      ${renameButton(key)}
      ${iconButton("trash-2", words.removeHere, () => remove(key))}
    </div></div>
  `;
}

function pickedRow({ file, sonar, meta }: Picked, refusal?: string) {
  const words = texts.library;
  const key = keyOf({ file, sonar, meta });
  // Picked files are listed only while the account lacks them, so "saved" can't occur. Null also
  // disables the upload button.
  const state = hasSessionEnded() || uploads.get(key) === "running" ? null : "queued";
  const open = () => {
    byId<HTMLDialogElement>("fdDlg").close();
    void importing(() => onFilesPicked(sonar ? [file, sonar] : [file]));
  };
  // The job leaves the queue before the files are forgotten, so that no upload is left without its
  // file.
  const remove = async () => {
    if (!(await QDlg.confirm(asksAbout([file.name], words.deleteHere), { danger: true }))) return;
    UpQ.drop(key);
    await forgetPicked(key);
    scansChanged();
  };
  return html`
    <div class="myscan"><div>
      <b>${file.name}</b>
      <small>· ${megabytes(file.size + (sonar?.size ?? 0))} MB <span class="state">${stateText(state, refusal)}</span></small>
    </div>
    <div class="scanbt">
      ${session.QLM_SRV ? uploadButton(key, state, async () => meta) : nothing}
      <button type="button" @click=${open}>${words.load}</button>
      ${iconButton("trash-2", words.removeHere, remove)}
    </div></div>
  `;
}

/**
 * Functions, so that the texts are looked up at each paint. The keys also make up the type
 * `CloudState`.
 */
const states = {
  saved: () => html`<span class="ok" title=${texts.library.savedTip}>${texts.library.saved}</span>`,
  queued: () => html`<span class="warn">${texts.library.waiting}</span>`,
  here: () => html`<span>${texts.library.onlyHere}</span>`,
};

/**
 * A refusal is told only while the scan is queued; it replaces the word for waiting.
 */
const stateText = (state: CloudState | null, refusal?: string) =>
  state === "queued" && refusal ? html`<span class="failed">${refusal}</span>` : state && states[state]();

/** Shown before the account has answered, so that no other button moves under the angler's finger then. */
function uploadButton(key: string, state: CloudState | null, metaOf: () => Promise<ScanMeta>) {
  const words = texts.library;
  const upload = uploads.get(key);
  const label = { running: words.uploading, waiting: words.waiting };
  return html`
    <button type="button" title=${words.uploadTip} ?disabled=${upload !== undefined || !state} @click=${() => send(key, metaOf)}>
      ${upload ? `${label[upload]} ${UpQ.percent(key)}` : html`${icon("upload")} ${words.upload}`}
    </button>
  `;
}

/** Uploads a scan now, whatever the queue has planned. */
async function send(key: string, metaOf: () => Promise<ScanMeta>): Promise<void> {
  // Painted before the details are read from the file, which takes time: the button is disabled at
  // once and can't start a second upload.
  uploads.set(key, "running");
  paint();
  const job = { key, meta: await metaOf(), after: 0 };
  // Puts the job at the front and removes an older one with the same key, so that a scan is never
  // queued twice. If the queue can't be stored, the upload is given up with a message.
  if (!UpQ.put([job, ...UpQ.get().filter((other) => other.key !== key)])) {
    uploads.delete(key);
    showMessage(texts.library.notUploaded(texts.library.noRoom), { refusal: true });
    paint();
    return;
  }
  const sent = await UpQ.runNext();
  uploads.delete(key);
  // A job still in the queue has failed, for one of three reasons: the session has ended, the
  // service refused it, or there was no connection. Only in the last case does the button go on to
  // say that it waits.
  if (!sent && UpQ.has(key)) {
    if (hasSessionEnded()) tellSessionEnded();
    else if (UpQ.failure && !isConnectionFailure(UpQ.failure)) {
      // The queue itself tells of picked files.
      if (!isPicked(key)) showMessage(texts.library.notUploaded(UpQ.failure), { refusal: true });
    } else {
      uploads.set(key, "waiting");
      tellUploadLater();
    }
  }
  paint();
}

async function remove(key: string): Promise<void> {
  // The position of the recording's start, if known, helps to name the lake in the question.
  const start = (await startsOf(files)).get(key);
  const lake = lakeOfScan(key, start && [start.la, start.lo]);
  const facts = [`#${numbers[key]}`, ScanNames.get(key), fmtDateTime(startOf(key)), lake];
  const question = asksAbout(facts, texts.library.deleteHere);
  // Asked again after the dialog, because the recording may be running by the time the user
  // answers.
  if (!(await QDlg.confirm(question, { danger: true })) || isBeingRecorded(key)) return;
  // The sonar lies under a key of its own and must go with its recording, or it would stay behind
  // with no row to delete it from.
  await idbDo("readwrite", (store) => {
    store.delete(key);
    store.delete(`son:${key}`);
  }).catch((error) => console.warn("scan store:", error));
  dropScan(key);
  scansChanged();
}
