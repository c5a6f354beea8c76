/** "My scans": the scans in the user's account, by lakes. */

import { QDlg } from "../app/dialogs";
import { handOn } from "../app/hand-over";
import { storedCopy } from "../app/scan-copies";
import { hasSessionEnded } from "../app/session";
import { tellSessionEnded } from "../app/session-end";
import { app } from "../app/state";
import { countOf } from "../base/counted";
import { byId, guard, html, nothing, render, repeat } from "../base/dom";
import { distKm } from "../base/geo";
import { followRows } from "../base/glance";
import { postJson } from "../base/http";
import { icon } from "../base/icons";
import { idleMoment } from "../base/idle";
import { inParts } from "../base/in-parts";
import { fmtDateTime, fmtDay } from "../base/moments";
import { figure } from "../base/units";
import { type Lake, lakeOfScan, listLakes } from "../places/lakes";
import { dropScan } from "../survey/drop-scan";
import { ScanNames } from "../survey/names";
import { isAnyShown } from "../survey/scans";
import { texts } from "../texts";
import { type CloudList, type CloudScan, cloudKey, downloadName, fetchCloudList, fileAddress } from "./cloud";
import { type AccountLake, lakesOf, surveysOf } from "./cloud-lakes";
import { forgetLast } from "./last-view";
import { fileOf, loadServerScans } from "./load-cloud-scans";
import { asksAbout, iconButton, partOf, renameButton } from "./markup";
import { isGone, isSessionEnd, reasonOf } from "./reason";
import { forgetUploads } from "./recordings";
import { hasAllOf } from "./same-scan";
import { replacedCopies } from "./server-copies";
import { scansChanged } from "./upload-queue";

/** A lake within this distance of the map's middle counts as being on the map. */
const ON_MAP_KM = 3;

/** The longest wait for an idle moment between two parts of a long list, in ms. */
const LONGEST_PAUSE = 500;

let container: HTMLElement;
/** The account's list, or why it can't be had; null before the first answer. */
let list: CloudList | string | null = null;
/** Ids of the scans that have a row already. */
const shown = new Set<CloudScan["id"]>();
/** Counts the renders: the answer to an earlier one is out of date. */
let begun = 0;

/** Without the copies that a newer recording of this tablet replaces: they are deleted at the next upload. */
export async function fetchAccountList(): Promise<CloudList> {
  const { scans, ...rest } = await fetchCloudList("list");
  const replaced = replacedCopies();
  return { ...rest, scans: scans.filter(({ id }) => !replaced.has(id)) };
}

/** The previous list stays visible until the answer comes. */
export async function renderServerScans(body: HTMLElement, answer: Promise<CloudList>): Promise<void> {
  const own = ++begun;
  container = body;
  if (!partOf(body, "account").hasChildNodes()) {
    list = null;
    shown.clear();
  }
  paint();
  const found = await answer.catch(reasonOf);
  if (own !== begun || hasSessionEnded()) return;
  list = found;
  const scans = typeof found === "string" ? [] : lakesOf(found.scans).flatMap((lake) => lake.scans);
  for (const part of inParts(scans)) {
    for (const { id } of part) shown.add(id);
    paint();
    await idleMoment(LONGEST_PAUSE);
    if (own !== begun) return;
  }
}

function paint(): void {
  const words = texts.library;
  const [before, after] = words.addHint;
  render(
    html`
      <h3>${icon("hard-drive")} ${words.account} <span id="qlmSum" class="hint"></span></h3>
      <div class="addscan">
        <p class="hint">${icon("upload")} ${before} <b>${words.add}</b> ${after}</p>
        <button id="qlmAddNow" type="button" @click=${addScans}>${words.add}</button>
      </div>
      <div id="qlmSaved">${content()}</div>
    `,
    partOf(container, "account"),
  );
  // Not part of the template, because loading scans also writes its progress here.
  byId("qlmSum").textContent = list && typeof list !== "string" ? sumOf(list) : "";
  followRows(container);
}

function addScans(): void {
  byId<HTMLDialogElement>("fdDlg").close();
  byId("csv").click();
}

const sumOf = ({ scans, bytes }: CloudList) =>
  scans.length ? `${countOf(scans.length, texts.places.scans)} · ${sizeOf(bytes)}` : "";

/** In gigabytes, a first scan would read "0.00 GB". */
const sizeOf = (bytes: number) =>
  bytes < 1e8 ? `${figure(bytes / 1e6)} MB` : `${figure(bytes / 1e9, 2)} GB`;

function content() {
  if (list === null) return texts.library.loadingList;
  if (typeof list === "string") return html`<p class="failed">${texts.library.listFailed(list)}</p>`;
  if (!list.scans.length) return html`<p class="hint">${texts.library.empty}</p>`;
  const known = listLakes();
  return html`
    ${list.enc ? html`<p class="hint">${icon("lock")} ${texts.library.encrypted}</p>` : nothing}
    ${lakesOf(list.scans).map((lake) => lakeOf(lake, known))}
  `;
}

function lakeOf(lake: AccountLake, known: Lake[]) {
  const names = ScanNames.all();
  const rows = repeat(
    lake.scans.filter(({ id }) => shown.has(id)),
    ({ id }) => id,
    (scan) =>
      guard([scan.created_ms, scan.dur_ms, scan.size, names[cloudKey(scan)]], () => serverScanRow(scan)),
  );
  return shown.has(lake.scans[0].id) ? html`${headOf(lake, known)} ${rows}` : nothing;
}

function headOf(lake: AccountLake, known: Lake[]) {
  const words = texts.library;
  const { at, scans } = lake;
  // The name under "Lakes" comes first: that of the lake's first named scan may be a mere date.
  const name = (at && lakeOfScan("", at, known)) || lake.name;
  const surveys = surveysOf(lake);
  const bytes = scans.reduce((sum, { size }) => sum + (size ?? 0), 0);
  const last = Math.max(...scans.map(({ created_ms }) => created_ms ?? 0));
  const facts = [
    at?.map((degrees) => figure(degrees, 4)).join(", "),
    countOf(scans.length, texts.places.scans),
    `${figure(bytes / 1e6)} MB`,
    last && words.last(fmtDay(last)),
  ];
  return html`
    <div class="lake">
      <div>
        <b>${name || (at ? words.lake : words.noLocation)}</b>
        <small>${facts.filter(Boolean).join(" · ")} ${isOnMap(lake) ? html`· <b>${words.onMap}</b>` : nothing}</small>
      </div>
      ${
        surveys.length > 1
          ? html`<button type="button" @click=${() => loadServerScans(surveys)}>${words.loadAll(surveys.length)}</button>`
          : nothing
      }
    </div>
  `;
}

const isOnMap = ({ at }: AccountLake) =>
  at !== null && app.grid !== null && isAnyShown() && distKm([app.grid.lat0, app.grid.lon0], at) < ON_MAP_KM;

function serverScanRow(scan: CloudScan) {
  const words = texts.library;
  const { created_ms, dur_ms, size } = scan;
  const name = ScanNames.get(cloudKey(scan));
  return html`
    <div class="myscan"><div>
      ${name ? html`<b>${name}</b> · ` : nothing}${created_ms ? fmtDateTime(created_ms) : texts.places.scans[0]}
      <small>${dur_ms ? `· ${Math.round(dur_ms / 60_000)} min ` : ""}· ${figure((size ?? 0) / 1e6)} MB</small>
    </div>
    <div class="scanbt">
      <button type="button" @click=${() => loadServerScans([scan])}>${words.load}</button>
      ${iconButton("download", words.download, (event) => download(scan, event.currentTarget as HTMLButtonElement))}
      ${renameButton(cloudKey(scan))}
      ${iconButton("trash-2", words.removeThere, () => remove(scan))}
    </div></div>
  `;
}

async function download(scan: CloudScan, button: HTMLButtonElement): Promise<void> {
  button.disabled = true;
  try {
    const file = (await storedCopy(cloudKey(scan))) ?? (await fileOf(fetch(fileAddress(scan))));
    await handOn(downloadName(scan), () => file);
  } catch (error) {
    if (isSessionEnd(error)) tellSessionEnded();
    else void QDlg.alert(texts.library.notDownloaded(reasonOf(error)));
    if (isGone(error)) scansChanged();
  } finally {
    button.disabled = false;
  }
}

async function remove(scan: CloudScan): Promise<void> {
  const { created_ms, lat, lon } = scan;
  const key = cloudKey(scan);
  const date = created_ms ? fmtDateTime(created_ms) : "";
  const lake = lakeOfScan(key, lat === null || lon === null ? null : [lat, lon]) || (scan.name ?? "");
  // The name of an unnamed scan is its date, which needn't be told twice.
  const facts = [ScanNames.get(key), lake.includes(date) ? "" : date, lake];
  if (!(await QDlg.confirm(asksAbout(facts, texts.library.deleteThere), { danger: true }))) return;
  try {
    await postJson("api?a=delete", { id: scan.id });
  } catch (error) {
    if (isSessionEnd(error)) return tellSessionEnded();
    // A scan that is no longer in the account counts as deleted.
    if (!isGone(error)) {
      await QDlg.alert(`${texts.library.notDeleted}: ${reasonOf(error)}`);
      return;
    }
  }
  await forgetUploads([scan]).catch((error) => console.warn("upload mark:", error));
  if (list && typeof list !== "string") {
    list = { ...list, scans: list.scans.filter((other) => other.id !== scan.id) };
    keyOnMap(scan, list.scans);
  }
  dropScan(key);
  forgetLast(scan);
  scansChanged();
}

/**
 * A scan that was loaded here, or picked as a file, is on the map without a key. It stays there if the deleted copy had only a
 * part of it, or the account has another one with all of it.
 */
function keyOnMap(scan: CloudScan, others: readonly CloudScan[]): void {
  for (const shown of app.scans) {
    const isWhole = (copy: CloudScan) => hasAllOf(copy, shown);
    if (!shown.key && !shown.live && isWhole(scan) && !others.some(isWhole)) shown.key = cloudKey(scan);
  }
}
