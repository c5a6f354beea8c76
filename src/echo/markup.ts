/** The recorded sonar: the echogram with its controls, the panes in other colours, the chart of fish depths. */

import { html } from "../base/dom";

export const echogram = () => html`
  <div class="echo" data-later>
    <h2></h2>
    <button id="eSide" type="button"></button>
    <div class="echoctl">
      <input id="eGain" type="range" />
      <select id="eView"></select>
      <select id="eRange"></select>
      <input id="eHardLine" type="checkbox" />
      <input id="eFish" type="checkbox" checked />
      <select id="ePal"></select>
      <select id="eBeam"></select>
      <select id="eTone"></select>
      <div class="adv">
        <input id="eNoise" type="range" />
        <input id="eSmT" type="range" />
        <input id="eSmV" type="range" />
        <input id="eSharp" type="range" />
        <input id="eFishS" type="range" /><output id="eFishSv"></output>
      </div>
    </div>
    <canvas id="echo"></canvas>
    <p id="echoHint" class="hint"></p>
  </div>
`;

export const moreColours = () => html`
  <div class="card echox adv" data-later>
    <select id="ePal2"></select>
    <canvas id="echo2"></canvas>
    <select id="ePal3"></select>
    <canvas id="echo3"></canvas>
  </div>
`;

export const fishDepthCard = () => html`
  <div id="fishDCard" class="card" data-later hidden>
    <h2></h2>
    <canvas id="fishD"></canvas>
    <p id="fishDSum"></p>
  </div>
`;
