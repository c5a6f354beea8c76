/** The card "My spots", and the way from a pin to the ride that passed it. */

import { hideMessage, showMessage } from "../app/message";
import type { Pin } from "../app/pin";
import { app } from "../app/state";
import { copyText } from "../base/clipboard";
import { byId, html, nothing, render, repeat } from "../base/dom";
import { distKm, type StoredPoint } from "../base/geo";
import { followRows } from "../base/glance";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { fmtShortMoment } from "../base/moments";
import { figure, U, unitsChanged } from "../base/units";
import { rideOfPin } from "../echo/pin-ride";
import { pausePlayback, setPlay } from "../echo/replay";
import { renderEcho } from "../echo/window";
import { isOn } from "../map/option-values";
import { showOnMap } from "../map/show-point";
import { swimVector } from "../map/swim-way";
import type { Ride } from "../scan/trips";
import { importing, isImporting } from "../survey/import";
import { tripsListed } from "../survey/rebuild";
import { texts } from "../texts";
import { FeedDiary } from "./feed-diary";
import { pinsChanged } from "./news";
import { profileToPin } from "./profile";
import { coordinatesOf, deletePin } from "./store";
import { setSwim } from "./swim";

/** A pin farther away than this belongs to another lake. */
const OTHER_LAKE_KM = 3;
const SHOWN_ZOOM = 6;

export function setUpPinList(): void {
  pinsChanged.also(fillWithMap);
  // In the next task, after the map has taken the new unit.
  unitsChanged.also(() => setTimeout(fillCard));
}

/** The rows wait for the first map. */
let isDue = false;
let isFilled = false;

/**
 * Fills the list together with the first map. Its rows depend on that map, and filling hundreds of them before would
 * delay it.
 */
function fillWithMap(): void {
  if (isFilled || !isImporting()) {
    fillCard();
    return;
  }
  if (isDue) return;
  isDue = true;
  // Fill the list here if no map has come.
  void importing(tripsListed).then(() => isDue && fillCard());
}

function fillCard(): void {
  isDue = false;
  isFilled = true;
  const swim = app.swimSpot;
  render(
    swim
      ? html`${icon("flag")} ${texts.pins.swim}: <code>${coordinatesOf(swim)}</code>
          <button id="swimDel" type="button" @click=${() => setSwim(null)}>${texts.pins.remove}</button>`
      : nothing,
    byId("swimInfo"),
  );
  const fed = attempt("last delivery", () => FeedDiary.last2()) ?? [];
  // Keyed by pin, so that a button keeps saying "Copied" when the list changes.
  const rows = repeat(
    app.currentPins,
    (pin) => pin,
    (pin, i) => row(pin, i, fed.find((feeding) => feeding.pin === i)?.t),
  );
  render(rows, byId("pins"));
  byId("pinAct").hidden = !app.currentPins.length;
  followRows(byId("pins").parentElement!);
}

function row(pin: Pin, i: number, lastFed: number | undefined) {
  const words = texts.pins;
  const grid = app.grid;
  const km = grid ? distKm([grid.lat0, grid.lon0], [pin.la, pin.lo]) : 0;
  const elsewhere = km > OTHER_LAKE_KM;
  const way = elsewhere ? null : swimVector(pin);
  return html`
    <div class=${elsewhere ? "pinrow far" : "pinrow"}>
      <div>
        <span><b>${i + 1}.</b> ${pin.d ? U.d(pin.d, 2) : nothing}
          ${elsewhere ? html`<span class="hint">· ${words.otherLake} (${figure(km, km < 100 ? 1 : 0)} km)</span>` : nothing}</span>
        ${pin.note ? html`<span>${pin.note}</span>` : nothing}
        ${way ? html`<span>${way.txt}</span>` : nothing}
        ${lastFed ? html`<span>${words.lastDelivery}: ${texts.base.ago(FeedDiary.ago(lastFed))} · ${fmtShortMoment(lastFed)}</span>` : nothing}
        <code>${coordinatesOf(pin)}</code>
      </div>
      <div class="pinbt">
        ${grid && !elsewhere ? html`<button type="button" @click=${() => showPin(pin)}>${words.show}</button>` : nothing}
        ${
          grid && !elsewhere && app.swimSpot && isOn("xLine")
            ? html`<button type="button" title=${words.cutTip} @click=${() => profileToPin(pin)}>${words.cut}</button>`
            : nothing
        }
        <button type="button" @click=${(event: Event) => copyCoordinates(pin, event)}>${words.copy}</button>
        <button type="button" @click=${() => deletePin(pin)}>${words.delete}</button>
      </div>
    </div>
  `;
}

/** The button says whether it worked. */
export async function copyCoordinates(point: StoredPoint, event: Event): Promise<void> {
  const button = event.currentTarget as HTMLButtonElement;
  const isCopied = await copyText(coordinatesOf(point));
  button.textContent = isCopied ? texts.pins.copied : texts.pins.selectText;
}

/** Zooms to the pin, and takes the sonar to the moment when the boat passed it. */
export function showPin(pin: StoredPoint & { t?: number }): void {
  if (!app.grid) return;
  const ride = rideOfPin(pin);
  if (ride) seekTrip(ride);
  showOnMap(pin, SHOWN_ZOOM);
  if (ride) hideMessage();
  else showMessage(texts.pins.notPassed);
}

/** Selects the trip and moves its cursor to the time. */
export function seekTrip({ ti, t }: Ride): void {
  if (app.sel !== ti) {
    app.sel = ti;
    byId<HTMLSelectElement>("pTrip").value = String(ti);
  }
  pausePlayback();
  setPlay(t);
  renderEcho();
}
