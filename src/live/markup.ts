/** The live survey: its panel with the sonar picture, and the floating depth gauge. */

import { html } from "../base/dom";
import { live3d } from "../view3d/markup";

export const livePanel = () => html`
  <section id="livePanel" data-later hidden>
    <button id="liveX" type="button"></button>
    <b id="lvDepth"></b> <b id="lvTemp"></b> <b id="lvSpd"></b> <b id="lvPts"></b> <b id="lvFix"></b> <b id="lvBeam"></b>
    <div class="lvwrap">
      <canvas id="lvEcho"></canvas>
      <canvas id="lvSc"></canvas>
      <canvas id="lvDs" class="dsoff"></canvas>
      ${live3d()}
      <div id="lvDG"></div>
      <button id="lvNow" type="button" hidden></button>
      <div id="lvMenu" class="menu" hidden></div>
      <div id="lvDsInfo" class="dsoff">
        <button type="button" data-dsm="sonar"></button>
        <button type="button" data-dsm="ds"></button>
        <span class="dstxt"></span>
        <button id="lvDsCopy" type="button"></button>
      </div>
    </div>
    <p class="hint"></p>
    <p id="lvHint" hidden></p>
    <button id="liveStop" class="bad" type="button" data-pass></button>
  </section>
`;

export const depthGauge = () => html`
  <div id="dGauge" data-later hidden><canvas id="dgTr"></canvas><b id="dgD"></b><span id="dgT"></span><span id="dgS"></span></div>
`;
