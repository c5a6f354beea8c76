/** The card of the angler's own spots. */

import "./pins.css";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

export const spotsCard = () => html`
  <div class="card">
    <h2>${icon("map-pin")} ${texts.pins.card}</h2>
    <span class="fws">${texts.pins.short}</span>
    <p id="swimInfo" class="hint" data-empty=${texts.pins.noSwim}></p>
    <div id="pins"></div>
    <div id="pinAct" hidden>
      <button id="pCoord" type="button" title=${texts.pins.typeCoordinates}>${icon("map-pin-plus")} ${texts.pins.fromCoordinates}</button>
      <button id="pGpx" type="button" title=${texts.pins.gpxTip}>GPX</button>
      <button id="pKml" type="button" title=${texts.pins.kmlTip}>KML</button>
    </div>
  </div>
`;

export const feedingCard = () => html`
  <div id="feedCard" class="card adv" hidden>
    <h2>${icon("target")} ${texts.pins.feed.title}</h2>
    <span class="fws">${texts.pins.feed.short}</span>
    <div id="feedList"></div>
    <p class="hint">${texts.pins.feed.hint}</p>
  </div>
`;
