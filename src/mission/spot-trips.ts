/** The list of trips to saved spots: the spots fed last at the top, with what was dropped there. */

import { QDlg } from "../app/dialogs";
import { yieldToPaint } from "../app/loading";
import { closePanel, openPanel, panelShows } from "../app/panel";
import type { GoPreset, Pin } from "../app/pin";
import { app } from "../app/state";
import { html, nothing, query, render } from "../base/dom";
import { followRows } from "../base/glance";
import { icon } from "../base/icons";
import { inParts } from "../base/in-parts";
import { U } from "../base/units";
import { releases } from "../boat/auto";
import { releaseWords } from "../boat/boat-type";
import { addPanelButton } from "../boat/buttons";
import { distFromDevice } from "../map/popups";
import { FeedDiary, metres } from "../pins/feed-diary";
import { iconSvg } from "../pins/icons";
import { showOnBoatMap } from "../pins/show-on-boat-map";
import { kindOf, pinDepthAt, pinLabel, removePin, savePins } from "../pins/store";
import { texts } from "../texts";
import { openTrip, repeatTrip } from "./trip";

const VIEW = Symbol("trips to spots");
const NEAR = 8;
const RECENT = 2;

interface Row {
  pin: Pin;
  i: number;
  last: number;
}

export const SpotTrips = {
  label: pinLabel,

  what(go: GoPreset | undefined): string {
    const words = texts.mission.spotTrips;
    if (!go) return words.notSet;
    const dropped = releases
      .filter((release) => go[release])
      .map((release) => releaseWords(release, texts.pins.releases));
    return `${dropped.join(" + ") || words.noDrop} → ${go.end === "home" ? words.home : words.stays}`;
  },

  last(pin: Pin): number {
    const times = FeedDiary.get().filter((record) => metres(record, pin) < NEAR);
    return Math.max(pin.go?.t ?? 0, ...times.map(({ t }) => t));
  },

  dlg(): void {
    const words = texts.mission.spotTrips;
    const rows: Row[] = app.currentPins
      .map((pin, i) => ({ pin, i, last: SpotTrips.last(pin) }))
      .sort((a, b) => b.last - a.last || (b.pin.t ?? 0) - (a.pin.t ?? 0));
    const recent = rows.slice(0, RECENT).filter(({ last }) => last > 0);
    const others = rows.slice(recent.length);
    openPanel(
      VIEW,
      html`
        <h2>${icon("map-pinned")} ${words.title}</h2>
        <p class="hint">${words.intro}</p>
        ${rows.length ? html`<div class="pnllist trips"></div>` : html`<p><b>${words.none}</b> ${words.noneHint}</p>`}
        <div class="pnlbt"><button class="pri" type="button" @click=${closePanel}>${texts.app.dialogs.close}</button></div>
      `,
    );
    const titled = recent.length ? [words.recent, ...recent, words.others, ...others] : others;
    if (rows.length) void fillList(others.length ? titled : titled.slice(0, -1));
  },

  /** Deletes a spot's drops from the diary and, after a second question, the spot itself. */
  async del(pin: Pin | undefined): Promise<void> {
    if (!pin) return;
    const words = texts.mission.spotTrips;
    const i = app.currentPins.indexOf(pin);
    const spot = `${i + 1}. ${pinLabel(pin, i)}`;
    if (!(await QDlg.confirm(words.deleteAsk(spot), { danger: true }))) return;
    FeedDiary.put(FeedDiary.get().filter((record) => metres(record, pin) >= NEAR));
    delete pin.go;
    savePins();
    if (await QDlg.confirm(words.deletePinAsk(spot), { danger: true })) removePin(pin);
    if (panelShows(VIEW)) SpotTrips.dlg();
  },
};

export function setUpSpotTrips(): void {
  addPanelButton({
    id: "apTrips",
    part: "header",
    order: 40,
    icon: "map-pinned",
    text: texts.mission.spotTrips.title,
    closesSides: true,
    press: () => SpotTrips.dlg(),
  });
}

/** Counts the calls of `fillList`: a new one ends the one before. */
let begun = 0;

/** Adds the rows and titles in parts, so that a long list doesn't block the page. */
async function fillList(entries: readonly (Row | string)[]): Promise<void> {
  const own = ++begun;
  const list = query("#sessDlg > .trips")!;
  list.replaceChildren();
  for (const part of inParts(entries)) {
    const rows = document.createDocumentFragment();
    render(
      part.map((entry) => (typeof entry === "string" ? html`<h3>${entry}</h3>` : spotRow(entry))),
      rows,
    );
    list.append(rows);
    await yieldToPaint();
    if (own !== begun || !panelShows(VIEW)) return;
  }
  followRows(list);
}

function spotRow({ pin, i, last }: Row) {
  const words = texts.mission.spotTrips;
  const kind = kindOf(pin);
  const kindLabel = kind ? texts.pins.kinds[kind] : "";
  const depth = pinDepthAt(pin.la, pin.lo) || pin.d;
  const away = distFromDevice(pin.la, pin.lo);
  /** Keeps a tap on a button from reaching the row, which would show the spot. */
  const act = (run: () => void) => (event: Event) => {
    event.stopPropagation();
    run();
  };
  const leave = (run: () => void) =>
    act(() => {
      closePanel();
      run();
    });
  return html`
    <div class="pnlrow" @click=${leave(() => showOnBoatMap(pin))}>
      <span class="kind">${kind ? drawing(kind) : nothing}<b>${i + 1}</b></span>
      <div>
        <b>${pinLabel(pin, i)}</b>
        <small>
          ${kindLabel && pin.note && pin.note !== kindLabel ? `${kindLabel} · ` : ""}${SpotTrips.what(pin.go)}${depth ? ` · ${texts.map.depth} ${U.d(depth, 1)}` : ""}
          ${away ? html`<br />📍 ${away}` : nothing}${last ? ` · 🕒 ${words.lastTime} ${FeedDiary.ago(last)}` : ""}
        </small>
      </div>
      <div class="acts">
        <button type="button" @click=${leave(() => showOnBoatMap(pin))}>${icon("eye")} ${words.show}</button>
        <button type="button" @click=${leave(() => openTrip(pin))}>${icon("pencil")} ${words.edit}</button>
        ${pin.go ? html`<button class="pri" type="button" @click=${leave(() => repeatTrip(pin))}>${icon("navigation")} ${words.go}</button>` : nothing}
        <button class="icon-only" type="button" title=${words.deleteTrips} aria-label=${words.deleteTrips} @click=${act(() => void SpotTrips.del(pin))}>${icon("trash-2")}</button>
      </div>
    </div>
  `;
}

const drawing = (kind: string) =>
  html`<img alt="" width="24" height="24" src="data:image/svg+xml;charset=utf-8,${encodeURIComponent(iconSvg(kind, "#e85d04"))}" />`;
