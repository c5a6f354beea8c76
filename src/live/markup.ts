/** The live survey: its panel with the sonar picture, and the floating depth gauge. */

import "./live.css";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";
import { live3d } from "../view3d/markup";

export const liveButton = () => {
  const { open, openTip } = texts.live.panel;
  return html`<button id="hdrLive" type="button" title=${openTip} aria-label=${open}>${icon("radar")} <span>${open}</span></button>`;
};

export const livePanel = () => {
  const words = texts.live.panel;
  const { picture, scale, live } = texts.live.echogram;
  const value = (id: string, name: string) => html`<div><b id=${id}>—</b><small>${name}</small></div>`;
  return html`
    <section id="livePanel" class="card" hidden>
      <h2>
        ${icon("radar")} <span>${words.title}</span>
        <button id="liveX" class="icon-only" type="button" title=${texts.app.dialogs.close} aria-label=${texts.app.dialogs.close}>${icon("x")}</button>
      </h2>
      <div class="lvfigures">
        ${value("lvDepth", words.depth)} ${value("lvTemp", texts.live.temperature)} ${value("lvSpd", words.speed)}
        ${value("lvPts", texts.live.pointsLabel)} ${value("lvFix", words.gps)} ${value("lvBeam", words.beam)}
      </div>
      <div class="lvwrap">
        <div class="lvpicture">
          <canvas id="lvEcho" role="img" aria-label=${picture}></canvas>
          <canvas id="lvDs" class="dsoff" title="Downscan"></canvas>
          ${live3d()}
          <div id="lvDG" aria-hidden="true"><i></i><b></b><span></span></div>
          <button id="lvNow" class="over" type="button" hidden>${icon("play")} ${live}</button>
          <div id="lvMenu" class="menu" hidden></div>
        </div>
        <canvas id="lvSc" title=${scale}></canvas>
        <div id="lvDsInfo" class="dsoff">
          <div class="seg">
            <button type="button" data-dsm="sonar">Sonar</button>
            <button type="button" data-dsm="ds">Downscan</button>
          </div>
          <span class="dstxt hint"></span>
          <button id="lvDsCopy" type="button">${icon("copy")} ${texts.live.downscan.copy}</button>
        </div>
        <div id="lvDiag" class="lvdiag" hidden></div>
      </div>
      <p class="hint">${words.hint}</p>
      <p id="lvHint" hidden>${words.waiting}</p>
    </section>
    <button id="liveStop" class="bad" type="button" data-pass hidden>${icon("square")} ${words.stop}</button>
  `;
};

export const depthGauge = () => html`
  <div id="dGauge" hidden><b id="dgTr"></b><b id="dgD"></b><span id="dgT"></span><span id="dgS"></span></div>
`;
