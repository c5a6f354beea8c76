/** The list of lakes in the shared panel: what each holds, how far away it is, and the way there. */

import { QDlg } from "../app/dialogs";
import { tellUnlessStored } from "../app/not-stored";
import { closePanel, followChanges, openPanel, panelShows } from "../app/panel";
import { countOf } from "../base/counted";
import { html, nothing, query, render } from "../base/dom";
import { icon } from "../base/icons";
import { insertInOrder } from "../base/ordered";
import { menuOpen } from "../map/drawer";
import { texts } from "../texts";
import { openPlace } from "./choose";
import { awayText, LAKE_RADIUS, type Lake, lakeHere, lakeNames, listLakes, nameLake } from "./lakes";

const VIEW = Symbol("lakes");
/**
 * A longer name is cut, not refused: of 60 characters the first 50 are kept.
 */
const NAME_LENGTH = 50;

/** Published for the browser's console. */
export const QLM_LAKES = {
  R: LAKE_RADIUS,
  names: lakeNames,
  setName: nameLake,
  list: listLakes,
  fmtKm: awayText,
  dlg: showLakes,
  current: lakeHere,
};

/** The last of the menu's buttons for help and overviews. */
const ORDER = 90;

/**
 * The template is rendered into a detached fragment, from which the finished button is moved to
 * its place in the menu. The menu must be on the page already, since the query for it has no
 * fallback.
 */
export function addLakesButton(): void {
  const open = () => {
    menuOpen(false);
    showLakes();
  };
  const fragment = document.createDocumentFragment();
  render(
    html`<button id="lakesBtn" type="button" @click=${open}>${icon("waves")} ${texts.places.lakes.title}</button>`,
    fragment,
  );
  insertInOrder(query(".drw-help")!, fragment.querySelector("button")!, ORDER);
  followChanges(VIEW, showLakes);
}

/**
 * Also serves to redraw the open panel, because listLakes groups the places and measures the
 * distances anew at each call.
 */
function showLakes(): void {
  const words = texts.places.lakes;
  const lakes = listLakes();
  openPanel(
    VIEW,
    html`
      <h2>${icon("waves")} ${words.title}</h2>
      <p class="hint">${words.intro}</p>
      ${lakes.length ? html`<div class="pnllist lakes">${lakes.map(row)}</div>` : html`<p><b>${words.none}</b></p>`}
      <div class="pnlbt"><button class="pri" type="button" @click=${closePanel}>${texts.app.dialogs.close}</button></div>
    `,
  );
}

/**
 * Places, spots and scans are told even when a count is 0; zones and the boat's home appear just
 * where there are some. A lake with a home but no zones thus ends in 🏠 right after its scans.
 */
function row(lake: Lake) {
  const words = texts.places.lakes;
  const holds = [
    words.sessions(lake.sess.length),
    countOf(lake.pins, texts.places.spots),
    countOf(lake.scansN, texts.places.scans),
    ...(lake.zones ? [`${lake.zones} ⛔`] : []),
    ...(lake.home ? ["🏠"] : []),
  ];
  // Empty when the angler's position isn't known, as the distance is NaN then; the line with the
  // pin is left out.
  const away = awayText(lake.dist);
  return html`
    <div class="pnlrow">
      ${icon("waves")}
      <div>
        <b>${lake.name}</b>
        <small>${holds.join(" · ")}${away ? html`<br />📍 ${words.away(away)}` : nothing}</small>
      </div>
      <div class="acts">
        <button class="pri" type="button" @click=${() => goTo(lake)}>${icon("folder-open")} ${words.open}</button>
        <button type="button" @click=${() => rename(lake)}>${icon("pencil")} ${words.rename}</button>
      </div>
    </div>
  `;
}

/**
 * A lake can't be opened itself, so its place with the latest t1 is opened, which needn't be the
 * first one that gives the lake its key.
 */
function goTo({ latest }: Lake): void {
  closePanel();
  void openPlace(latest.id);
}

/**
 * The name is stored under the id of the lake's first place. A dismissed dialog and an answer of
 * mere spaces both leave the old name.
 */
async function rename({ key, name }: Lake): Promise<void> {
  const answer = (await QDlg.prompt(texts.places.lakes.nameAsk, name))?.trim();
  if (!answer) return;
  tellUnlessStored(nameLake(key, answer.slice(0, NAME_LENGTH)));
  // While the dialog waited for the answer, the panel may have been closed or given to another
  // view; that must not be replaced by the list.
  if (panelShows(VIEW)) showLakes();
}
