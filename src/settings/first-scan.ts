/** What an empty map says to somebody who has no scan yet: how the first one comes onto it. */

import "./first-scan.css";
import { byId, html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

/** The buttons press those that know who may do what. */
export const firstScan = () => {
  const { title, how } = texts.settings.firstScan;
  return html`
    <div class="first-scan">
      <b>${title}</b>
      <p>${how}</p>
      <button type="button" @click=${() => byId("hdrAuto").click()}>${icon("sailboat")} ${texts.settings.home.auto[0]}</button>
      <button type="button" @click=${() => byId("csv").click()}>${icon("upload")} ${texts.survey.addScans}</button>
    </div>
  `;
};
