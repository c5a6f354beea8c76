/** The scans on the map, in the shared panel: switched on and off, told about, named, shown and joined. */

import "./scans-dialog.css";
import { QDlg } from "../app/dialogs";
import { yieldToPaint } from "../app/loading";
import { closePanel, openPanel, panelShows } from "../app/panel";
import { app } from "../app/state";
import { countOf } from "../base/counted";
import { html, live, nothing, query } from "../base/dom";
import { icon } from "../base/icons";
import { addPanelButton } from "../boat/buttons";
import { Live } from "../boat/live";
import { buildLiveMap } from "../live/build";
import type { LoadedScan } from "../scan/records";
import { ScanNames } from "../survey/names";
import { rebuild } from "../survey/rebuild";
import { renderScanList } from "../survey/scan-list";
import { texts } from "../texts";
import { isRecording, openPicker } from "./join-scans";
import { scanInfo } from "./scan-details";
import { showScan } from "./show-scan";

/**
 * A symbol equals nothing but itself, so panelShows(VIEW) can't take another view of the shared
 * panel for this one.
 */
const VIEW = Symbol("scans on the map");

/** The scan that is being recorded stays as it is. */
const listed = () => app.scans.filter((scan) => !scan.live);

export function setUpScansDialog(): void {
  addPanelButton({
    id: "apScans",
    part: "more",
    order: 20,
    icon: "layers",
    text: texts.survey.card,
    closesSides: true,
    press: openScans,
  });
}

/**
 * Builds the whole list anew from app.scans on each call, so it serves for refreshing as well as
 * for opening: switchAll and rename call it after their changes. Joining is offered from two
 * recordings on, the buttons for all scans from one scan on.
 */
export function openScans(): void {
  // Asked before openPanel puts this view there. A refresh finds the view already shown and skips
  // the staged layout below.
  const isOpening = !panelShows(VIEW);
  const words = texts.places.onMap;
  const scans = listed();
  openPanel(
    VIEW,
    html`
      <h2>${icon("layers")} ${words.title}</h2>
      <p class="hint">${words.intro}</p>
      ${
        scans.length
          ? html`<div class="pnllist scans">${scans.map(row)}</div>`
          : html`<p><b>${words.none}</b> ${words.noneNext}</p>`
      }
      <div class="pnlbt">
        ${
          scans.filter(isRecording).length > 1
            ? html`<button type="button" @click=${joinScans}>${icon("combine")} ${words.join}</button>`
            : nothing
        }
        ${
          scans.length
            ? html`
              <button type="button" @click=${() => switchAll(true)}>${icon("eye")} ${words.showAll}</button>
              <button type="button" @click=${() => switchAll(false)}>${icon("eye-off")} ${words.hideAll}</button>
            `
            : nothing
        }
        <button class="pri" type="button" @click=${closePanel}>${words.done}</button>
      </div>
    `,
  );
  if (isOpening) void seeFirstRows();
}

/** The rows that are out of sight are laid out once the others have been painted. */
async function seeFirstRows(): Promise<void> {
  // Without scans there is no list, hence the optional calls. The element is kept across the wait,
  // so the class is taken from the same one that got it.
  const list = query("#sessDlg .pnllist");
  list?.classList.add("opening");
  await yieldToPaint();
  list?.classList.remove("opening");
}

const joinScans = () => openPicker(listed(), openScans);

/**
 * The checkbox is compared with its real state through live, as a click changes it behind the
 * template's back. Say a box was rendered ticked and the user unticks it: switchOne doesn't render
 * the list. When all are then switched on, the template's value is true as before, and without
 * live the box would stay unticked.
 */
function row(scan: LoadedScan) {
  const words = texts.places.onMap;
  return html`
    <div class="pnlrow">
      <label>
        <input type="checkbox" .checked=${live(scan.on)} @change=${(event: Event) => switchOne(scan, event)} />
        <span>
          <b>${scan.name}</b>
          <small>${countOf(scan.prep.pts.length, texts.places.points)}<span class="off"> · ${words.hidden}</span></small>
        </span>
      </label>
      <div class="acts">
        <button class="icon-only" type="button" title=${words.details} aria-label=${words.details} @click=${() => QDlg.alert(scanInfo(scan))}>${icon("info")}</button>
        <button class="icon-only" type="button" title=${texts.library.rename} aria-label=${texts.library.rename} @click=${() => rename(scan)}>${icon("pencil")}</button>
        <button type="button" @click=${() => show(scan)}>${words.show}</button>
      </div>
    </div>
  `;
}

function switchOne(scan: LoadedScan, event: Event): void {
  scan.on = (event.currentTarget as HTMLInputElement).checked;
  redraw();
}

/**
 * Sets all flags first and draws once at the end, not once for each scan. The list is rendered
 * again because its checkboxes have to follow the flags.
 */
function switchAll(on: boolean): void {
  for (const scan of listed()) scan.on = on;
  openScans();
  redraw();
}

function redraw(): void {
  rebuild();
  // The boat's map may show the recording alone.
  if (Live.on) buildLiveMap(true);
}

/**
 * The panel is closed first so that it doesn't lie over the map. A hidden scan is switched on by
 * showScan, so this button works for it too.
 */
function show(scan: LoadedScan): void {
  closePanel();
  void showScan(scan);
}

async function rename(scan: LoadedScan): Promise<void> {
  // A falsy result ends it here, with the name and both lists left as they are.
  if (!(await ScanNames.rename(ScanNames.key(scan)))) return;
  ScanNames.apply(scan);
  renderScanList();
  // The user may have closed the panel or opened another view while the renaming was awaited; the
  // list must not come back then.
  if (panelShows(VIEW)) openScans();
}
