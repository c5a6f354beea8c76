/** The card "Best feeding spots". */

import { app } from "../app/state";
import { byId, html, nothing, render } from "../base/dom";
import { icon } from "../base/icons";
import { figure, U, unitsChanged } from "../base/units";
import { legendDrawn } from "../map/legend";
import { showOnMap } from "../map/show-point";
import { swimVector } from "../map/swim-way";
import type { FeedSpot } from "../scan/feed-score";
import { texts } from "../texts";
import { copyCoordinates } from "./list";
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
  const content = result.top.length ? result.top.map(row) : html`<p>${texts.pins.feed.none}</p>`;
  const fragment = document.createDocumentFragment();
  render(content, fragment);
  byId("feedList").replaceChildren(fragment);
}

const percent = (share: number) => `${Math.round((Number.isFinite(share) ? share : 0) * 100)} %`;

function row(spot: FeedSpot, i: number) {
  const words = texts.pins.feed;
  const way = swimVector(spot);
  const why = `${words.edge} ${percent(spot.e)} (${figure(spot.sl, 1)}°) · ${words.hard} ${percent(spot.h)} · ${words.weed} ${percent(spot.w)}`;
  return html`
    <div class="feedrow">
      <div>
        <b>${icon("star")} ${i + 1}. ${U.d(spot.d, 2)} · ${words.score} ${percent(spot.sc)}</b>
        <span>${why}</span>
        ${way ? html`<span>${way.txt}</span>` : nothing}
        <code>${coordinatesOf(spot)}</code>
      </div>
      <div class="feedbt">
        <button type="button" @click=${() => showOnMap(spot, SHOWN_ZOOM)}>${words.show}</button>
        <button type="button" @click=${(event: Event) => copyCoordinates(spot, event)}>${words.copy}</button>
        <button type="button" @click=${(event: Event) => save(spot, event)}>${words.save}</button>
      </div>
    </div>
  `;
}

function save({ la, lo, d }: FeedSpot, event: Event): void {
  const button = event.currentTarget as HTMLButtonElement;
  const stored = addPin({ la, lo, d, note: "" });
  button.textContent = stored ? texts.pins.feed.saved : texts.pins.feed.notSaved;
  button.disabled = stored;
}
