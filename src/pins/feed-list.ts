/** The card "Best feeding spots". */

import { app } from "../app/state";
import { copyText } from "../base/clipboard";
import { byId, html, nothing, render } from "../base/dom";
import { icon } from "../base/icons";
import { figure, U, unitsChanged } from "../base/units";
import { legendDrawn } from "../map/legend";
import { showOnMap } from "../map/show-point";
import { swimVector } from "../map/swim-way";
import type { FeedSpot } from "../scan/feed-score";
import { texts } from "../texts";
import { addPin, coordinatesOf } from "./store";

const SHOWN_ZOOM = 4;

export function setUpFeedList(): void {
  legendDrawn.also(() => {
    const isShown = app.mapMode === "feed" && app.grid !== null;
    byId("feedCard").hidden = !isShown;
    if (isShown) fillCard();
  });
  unitsChanged.also(() => {
    app.feedListShown = null;
    fillCard();
  });
}

/** Lists the grid's result, unless it is shown already. */
function fillCard(): void {
  const result = app.grid?._feed;
  // Don't replace unchanged rows: their buttons may say "Copied" or "Saved".
  if (!result || result === app.feedListShown) return;
  app.feedListShown = result;
  const list = byId("feedList");
  list.replaceChildren();
  const content = result.top.length ? result.top.map(row) : html`<p>${texts.pins.feed.none}</p>`;
  const fragment = document.createDocumentFragment();
  render(content, fragment);
  list.append(fragment);
}

const percent = (share: number) => `${Math.round((Number.isFinite(share) ? share : 0) * 100)} %`;

function row(spot: FeedSpot, i: number) {
  const words = texts.pins.feed;
  const coordinates = coordinatesOf(spot);
  const way = swimVector(spot);
  const why = `${words.edge} ${percent(spot.e)} (${figure(spot.sl, 1)}°) · ${words.hard} ${percent(spot.h)} · ${words.weed} ${percent(spot.w)}`;
  return html`
    <div class="feedrow">
      <div>
        <b>${icon("star")} ${i + 1}. ${U.d(spot.d, 2)} · ${words.score} ${percent(spot.sc)}</b>
        <span>${why}</span>
        ${way ? html`<span>${way.txt}</span>` : nothing}
        <code>${coordinates}</code>
      </div>
      <div class="feedbt">
        <button type="button" @click=${() => showOnMap(spot, SHOWN_ZOOM)}>${words.show}</button>
        <button type="button" @click=${(event: Event) => copy(coordinates, event)}>${words.copy}</button>
        <button type="button" @click=${(event: Event) => save(spot, event)}>${words.save}</button>
      </div>
    </div>
  `;
}

async function copy(coordinates: string, event: Event): Promise<void> {
  const button = event.currentTarget as HTMLButtonElement;
  const words = texts.pins.feed;
  button.textContent = (await copyText(coordinates)) ? words.copied : words.select;
}

function save({ la, lo, d }: FeedSpot, event: Event): void {
  const button = event.currentTarget as HTMLButtonElement;
  const stored = addPin({ la, lo, d, note: "" });
  button.textContent = stored ? texts.pins.feed.saved : texts.pins.feed.notSaved;
  button.disabled = stored;
}
