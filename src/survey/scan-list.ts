/** The card "Scans on the map": show, hide and remove. */

import { app } from "../app/state";
import { byId, html, render } from "../base/dom";
import { followRows } from "../base/glance";
import { icon } from "../base/icons";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";
import { rebuild, rebuildBegins } from "./rebuild";

export const setUpScanList = () => rebuildBegins.also(renderScanList);

export function renderScanList(): void {
  const list = byId("scans");
  render(app.scans.length ? app.scans.map(row) : firstScan(), list);
  followRows(list);
}

/** Offers the import here, because a new user wouldn't look for it in the menu. */
const firstScan = () => html`
  <div>
    <span class="hint">${texts.survey.none}</span>
    <button type="button" @click=${() => byId("csv").click()}>${icon("upload")} ${texts.survey.addScans}</button>
  </div>
`;

const row = (scan: LoadedScan, i: number) => html`
  <div class="scanrow">
    <label><input type="checkbox" id="sc${i}" .checked=${scan.on} @change=${(event: Event) => show(scan, event)} /> <span>${scan.name}</span></label>
    <button type="button" @click=${() => remove(scan)}>${icon("x")} ${texts.survey.remove}</button>
  </div>
`;

function show(scan: LoadedScan, event: Event): void {
  scan.on = (event.currentTarget as HTMLInputElement).checked;
  rebuild();
}

/** Only from the map: the scan stays in its place and on the device. */
function remove(scan: LoadedScan): void {
  const i = app.scans.indexOf(scan);
  if (i >= 0) app.scans.splice(i, 1);
  rebuild();
}
