/** The list of places in the shared panel: opened, made, named and deleted. */

import { tellUnlessStored } from "../app/not-stored";
import "./places-dialog.css";
import { QDlg } from "../app/dialogs";
import { showMessage } from "../app/message";
import { closePanel, followChanges, openPanel, panelShows } from "../app/panel";
import type { PlaceSession } from "../app/place";
import { changedForAccount } from "../app/session";
import { app, setCurrentPins } from "../app/state";
import { html } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { writeText } from "../base/store";
import { requestBoatMap } from "../boat/am";
import { addPanelButton } from "../boat/buttons";
import { drawEcho } from "../echo/panes";
import { drawMap } from "../map/drawing";
import { pinsChanged } from "../pins/news";
import { writePins } from "../pins/store";
import { texts } from "../texts";
import { tellOlder } from "./ask-older";
import { openPlace } from "./choose";
import { createPlace } from "./create-place";
import { loadScans } from "./gather";
import { passLakeName } from "./lakes";
import { latestFirst, placeById, Sess, savePlaces } from "./sess";
import { describePlace } from "./summary";

const VIEW = Symbol("places");
const NAME_LENGTH = 60;

export function setUpPlacesDialog(): void {
  const text = texts.places.sessions;
  addPanelButton({ id: "apSess", part: "more", order: 10, icon: "folder-open", text, press: showPlaces });
  followChanges(VIEW, showPlaces);
}

function showPlaces(): void {
  const words = texts.places.dialog;
  const places = Sess.d.list.toSorted(latestFirst);
  openPanel(
    VIEW,
    html`
      <h2>${icon("folder-open")} ${words.title}</h2>
      <p class="hint">${words.intro}</p>
      ${places.length ? html`<div class="pnllist places">${places.map(row)}</div>` : html`<p>${words.none}</p>`}
      <div class="pnlbt">
        <button class="pri" type="button" @click=${makePlace}>${icon("map-pin-plus")} ${words.add}</button>
        <button type="button" @click=${closePanel}>${texts.app.dialogs.close}</button>
      </div>
    `,
  );
}

function row(place: PlaceSession) {
  const words = texts.places.dialog;
  const isCurrent = place.id === Sess.d.cur;
  return html`
    <div class="pnlrow" aria-current=${isCurrent}>
      <button type="button" @click=${() => openPlace(place.id)}><b>${place.name}</b><small>${describePlace(place)}</small></button>
      <div class="acts">
        <button class="icon-only" type="button" title=${words.rename} aria-label=${words.rename} @click=${() => rename(place)}>${icon("pencil")}</button>
        <button class="icon-only" type="button" title=${words.remove} aria-label=${words.remove} @click=${() => remove(place)}>${icon("trash-2")}</button>
      </div>
    </div>
  `;
}

async function makePlace(): Promise<void> {
  const words = texts.places;
  Sess._chosen = true;
  const place = placeById(createPlace())!;
  closePanel();
  showMessage(words.newSession);
  tellUnlessStored(savePlaces());
  const loaded = await loadScans(place, { askOlder: true });
  if (loaded) tellOlder(loaded, Sess._shown);
}

async function rename({ id, name }: PlaceSession): Promise<void> {
  const answer = (await QDlg.prompt(texts.places.nameAsk, name))?.trim();
  // The places may have been loaded anew from the account meanwhile.
  const place = placeById(id);
  if (!answer || !place) return;
  place.name = answer.slice(0, NAME_LENGTH);
  delete place.made;
  tellUnlessStored(savePlaces());
  if (panelShows(VIEW)) showPlaces();
}

/** Deletes a place with its spots. Its scans stay on the device, in the account and on the map. */
async function remove({ id, name }: PlaceSession): Promise<void> {
  if (!(await QDlg.confirm(texts.places.deleteAsk(name), { danger: true }))) return;
  passLakeName(id);
  Sess.d.list = Sess.d.list.filter((place) => place.id !== id);
  app.allPins = app.allPins.filter(({ s }) => s !== id);
  const isCurrent = Sess.d.cur === id;
  if (isCurrent) Sess.d.cur = null;
  setCurrentPins(isCurrent ? [] : app.currentPins.filter(({ s }) => s !== id));
  const arePinsStored = writePins(app.allPins);
  writeText("qlm-pd", "1");
  tellUnlessStored(savePlaces() && arePinsStored);
  changedForAccount();
  for (const show of [pinsChanged, drawMap, drawEcho, requestBoatMap]) attempt("deleted place", show);
  if (panelShows(VIEW)) showPlaces();
}
