/** The scans' places on the page: import, figures, replay, the lists of scans and feeding spots, the loading dialog. */

import "../app/loading.css";
import "./replay.css";
import "./scan.css";
import { options } from "../base/controls";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

export const scanImport = () => html`
  <label id="addScans" class="file fdbtn">
    ${icon("upload")} ${texts.scan.addScans}
    <input id="csv" type="file" accept=".csv,.zip,text/csv,application/zip" multiple />
  </label>
`;

/** Filled with six blocks, each a bold figure and its small name; takes no room while it is empty. */
export const statistics = () => html`<div id="stats" role="group" aria-label=${texts.scan.figures}></div>`;

const SPEEDS = [1, 2, 5, 10, 30];

export const replayBar = () => html`
  <div class="play">
    <button id="pPlay" class="icon-only" type="button" title=${texts.scan.replay.play} aria-label=${texts.scan.replay.play}>
      ${icon("play")}
    </button>
    <select id="pTrip" aria-label=${texts.scan.replay.run} disabled></select>
    <select id="pSpeed" aria-label=${texts.scan.replay.speed}>
      ${options(
        SPEEDS.map((speed) => [speed, `${speed}×`]),
        10,
      )}
    </select>
    <input id="pSeek" type="range" min="0" max="1000" value="0" aria-label=${texts.scan.replay.position} />
    <p id="pInfo" class="hint" data-empty=${texts.scan.replay.noRuns}></p>
  </div>
`;

export const scansCard = () => html`
  <div class="card">
    <h2>${icon("scan-line")} ${texts.scan.card}</h2>
    <span class="fws">${texts.scan.short}</span>
    <div id="scans"></div>
    <p id="filt" class="hint"></p>
  </div>
`;

export const feedingCard = () => html`
  <div id="feedCard" class="card adv" hidden>
    <h2>${icon("target")} ${texts.scan.feeding}</h2>
    <span class="fws">${texts.scan.feedingShort}</span>
    <div id="feedList"></div>
    <p class="hint">${texts.scan.feedingHint}</p>
  </div>
`;

/** The bar has the class `wait` without a figure, else its fill has the width. */
export const loadingDialog = () => html`
  <dialog id="loadDlg" closedby="none" aria-labelledby="ldHead">
    <div class="card">
      <h2>${icon("loader-circle")} <span id="ldHead">${texts.scan.loading}</span></h2>
      <div id="ldBar" class="wait"><i></i></div>
      <p id="ldTxt" aria-live="polite"></p>
      <button id="ldNo" type="button" hidden>${texts.dialogs.cancel}</button>
    </div>
  </dialog>
`;
