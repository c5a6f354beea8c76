/** The scans' parts of the page: import, figures, and their list. */

import "./survey.css";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

export const scanImport = () => html`
  <label id="addScans" class="file fdbtn">
    ${icon("upload")} ${texts.survey.addScans}
    <input id="csv" type="file" accept=".csv,.zip,text/csv,application/zip" multiple />
  </label>
`;

/** Filled with six blocks, each a bold figure and its small name; takes no space while it is empty. */
export const statistics = () => html`<div id="stats" role="group" aria-label=${texts.survey.figures}></div>`;

export const scansCard = () => html`
  <div class="card">
    <h2>${icon("scan-line")} ${texts.survey.card}</h2>
    <span class="fws">${texts.survey.short}</span>
    <div id="scans"></div>
    <p id="filt" class="hint"></p>
  </div>
`;
