/** What is on its way to the account: how far it is, on the button of "My scans", and in that dialog the picked files. */

import { QDlg } from "../app/dialogs";
import { megabytes } from "../app/loading";
import { hasSessionEnded } from "../app/session";
import { byId, html, nothing, render } from "../base/dom";
import { followRows } from "../base/glance";
import { icon } from "../base/icons";
import type { ScanMeta } from "../scan/recording-file";
import { importing } from "../survey/import";
import { texts } from "../texts";
import { onFilesPicked } from "./import-run";
import { asksAbout, iconButton, partOf } from "./markup";
import { forgetPicked, isPicked, keyOf, type Picked, pickedFiles } from "./picked-files";
import { UpQ, uploadsChanged } from "./upload-queue";

/**
 * The dialog body and the picked files as `renderPicked` last got them. The files are a snapshot,
 * so `paint` compares them with the queue each time.
 */
let container: HTMLElement;
let files: Picked[] = [];

export function setUpUploads(): void {
  uploadsChanged.also(() => {
    showOnButton();
    // Without files nothing needs repainting. This also keeps `paint` from running before
    // `container` is set, because `renderPicked` sets that first.
    if (files.length) paint();
  });
  showOnButton();
}

function showOnButton(): void {
  // Recordings of this device aren't counted, but while one of them is sent the badge still shows
  // its percentage.
  const waiting = UpQ.get().filter(({ key }) => isPicked(key)).length;
  const badge = byId("upCnt");
  render(UpQ.sending ? UpQ.percent(UpQ.sending.key) : html`${icon("hourglass")} ${waiting}`, badge);
  badge.hidden = !UpQ.sending && !waiting;
  const { title, picked } = texts.library;
  // Must come after `render`, because the label repeats the text that the badge has just got.
  byId("fdOpen").ariaLabel = badge.hidden ? title : `${title}. ${picked.title}: ${badge.textContent}`;
}

/** The part of the files that were picked here and that the account doesn't have yet; without any there is none. */
export async function renderPicked(body: HTMLElement): Promise<void> {
  container = body;
  files = await pickedFiles().catch((error) => {
    console.warn("picked files:", error);
    return [];
  });
  paint();
}

function paint(): void {
  // A file leaves the list as soon as its job is gone, even while `files` still holds it.
  const left = files.filter((picked) => UpQ.has(keyOf(picked)));
  const part = partOf(container, "picked");
  if (!left.length) {
    part.remove();
    followRows(container);
    return;
  }
  render(
    html`
      <h3>${icon("upload")} ${texts.library.picked.title} <span class="hint">${left.length}</span></h3>
      <div>${left.map(row)}</div>
    `,
    part,
  );
  followRows(container);
}

function row(picked: Picked) {
  const { file, sonar, meta } = picked;
  const key = keyOf(picked);
  // The scan that is being sent has no button for removing it.
  const isSending = UpQ.sending?.key === key;
  const words = texts.library;
  return html`
    <div class="myscan"><div>
      <b>${file.name}</b> <small>· ${megabytes(file.size + (sonar?.size ?? 0))} MB ${stateOf(key)}</small>
    </div>
    <div class="scanbt">
      ${
        UpQ.refusals.has(key)
          ? html`<button type="button" title=${words.uploadTip} @click=${() => sendAgain(key, meta)}>${icon("upload")} ${words.upload}</button>`
          : nothing
      }
      <button type="button" @click=${() => open(picked)}>${words.load}</button>
      ${isSending ? nothing : iconButton("trash-2", words.removeHere, () => remove(key, file.name))}
    </div></div>
  `;
}

function stateOf(key: string) {
  const words = texts.library;
  const refusal = UpQ.refusals.get(key);
  // What they wait for stands below them.
  if (hasSessionEnded()) return nothing;
  if (refusal) return html`<span class="failed">· ${words.notUploaded(refusal)}</span>`;
  if (UpQ.sending?.key === key) return `· ${words.uploading} ${UpQ.percent(key)}`;
  // Another scan is being sent, so this one is in line; when none is, it just waits.
  return html`<span class="warn">· ${UpQ.sending ? words.picked.inLine : words.waiting}</span>`;
}

/**
 * `add` replaces the job by one with `after` 0, so it is due at once and not only when its half
 * hour is over. `runNext` then waits for a run under way, which chose its jobs before this one was
 * renewed.
 */
function sendAgain(key: string, meta: ScanMeta): void {
  UpQ.add(key, meta);
  void UpQ.runNext();
}

/** As if it were picked again: it waits for its upload already. */
function open({ file, sonar }: Picked): void {
  byId<HTMLDialogElement>("fdDlg").close();
  void importing(() => onFilesPicked(sonar ? [file, sonar] : [file]));
}

async function remove(key: string, name: string): Promise<void> {
  if (!(await QDlg.confirm(asksAbout([name], texts.library.picked.forget), { danger: true }))) return;
  // Dropping the job announces the change, and `paint` takes the row away before the file itself
  // is deleted. If the upload has ended while the question was open, there is no job left and
  // `drop` changes nothing.
  UpQ.drop(key);
  await forgetPicked(key);
}
