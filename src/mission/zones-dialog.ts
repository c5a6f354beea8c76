/** The list of no-go zones in the shared panel. */

import { tellUnlessStored } from "../app/not-stored";
import "./zones-dialog.css";
import { QDlg } from "../app/dialogs";
import { closePanel, followChanges, openPanel, panelShows } from "../app/panel";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { AM, requestBoatMap } from "../boat/am";
import { addPanelButton } from "../boat/buttons";
import { type NoGoZone, saveZones, Zones } from "../boat/no-go-zones";
import { closeSides } from "../boat/screen";
import { texts } from "../texts";
import { beginEditor } from "./editor";

const VIEW = Symbol("no-go zones");

export function setUpZonesDialog(): void {
  addPanelButton({
    id: "apZone",
    part: "mission",
    order: 40,
    icon: "ban",
    text: texts.mission.zones.title,
    adv: true,
    closesSides: true,
    press: openZones,
  });
  followChanges(VIEW, openZones);
}

export function openZones(): void {
  const words = texts.mission.zones;
  openPanel(
    VIEW,
    html`
      <h2>${icon("ban")} ${words.title}</h2>
      <p class="hint">${words.intro}</p>
      ${Zones.list.length ? html`<div class="pnllist">${Zones.list.map(row)}</div>` : html`<p><b>${words.none}</b></p>`}
      <div class="pnlbt">
        <button class="pri" type="button" @click=${draw}>${icon("pencil")} ${words.draw}</button>
        <button type="button" @click=${closePanel}>${texts.app.dialogs.close}</button>
      </div>
    `,
  );
}

function row(zone: NoGoZone) {
  const words = texts.mission.zones;
  return html`
    <div class="pnlrow">
      <span class="nogo">${icon("ban")}</span>
      <div><b>${zone.name}</b><small>📍 ${zone.pts.length}</small></div>
      <div class="acts">
        <button type="button" @click=${() => show(zone)}>${icon("eye")} ${words.show}</button>
        <button class="icon-only" type="button" title=${words.remove} aria-label=${words.remove} @click=${() => remove(zone)}>${icon("trash-2")}</button>
      </div>
    </div>
  `;
}

function show({ pts }: NoGoZone): void {
  closePanel();
  const mean = (part: 0 | 1) => pts.reduce((sum, corner) => sum + corner[part], 0) / pts.length;
  AM.goTo(mean(0), mean(1));
}

/** Looks the zone up after the question: the account may have replaced the list meanwhile. */
async function remove({ id, name }: NoGoZone): Promise<void> {
  if (!(await QDlg.confirm(texts.mission.zones.removeAsk(name), { danger: true }))) return;
  const at = Zones.list.findIndex((zone) => zone.id === id && zone.name === name);
  if (at >= 0) Zones.list.splice(at, 1);
  tellUnlessStored(saveZones());
  requestBoatMap();
  if (panelShows(VIEW)) openZones();
}

function draw(): void {
  closePanel();
  closeSides();
  beginEditor("zone");
}
