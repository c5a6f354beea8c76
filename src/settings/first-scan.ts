/** What a map without any scan says: how one comes onto it. */

import "./first-scan.css";
import { session } from "../app/session";
import { byId, html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

/** The buttons press those that know who may do what. Who has an account may have scans there, and adds new ones there too. */
export const firstScan = () => {
  const { title, how } = texts.settings.firstScan;
  const scans = session.QLM_SRV
    ? html`<button type="button" @click=${() => byId("fdOpen").click()}>${icon("hard-drive")} ${texts.library.title}</button>`
    : html`<button type="button" @click=${() => byId("csv").click()}>${icon("upload")} ${texts.survey.addScans}</button>`;
  return html`
    <div class="first-scan">
      <b>${title}</b>
      <p>${how}</p>
      <button type="button" @click=${() => byId("hdrAuto").click()}>${icon("sailboat")} ${texts.settings.home.auto[0]}</button>
      ${scans}
    </div>
  `;
};
