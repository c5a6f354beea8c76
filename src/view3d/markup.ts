/** The 3-D pictures of the bottom: over the map, and of the live survey. */

import { html } from "../base/dom";

export const view3d = () => html`
  <div id="v3d" data-later hidden>
    <div class="v3bar">
      <input id="o3Ex" type="range" /><output id="o3Exv"></output>
      <input id="o3Water" type="checkbox" />
      <input id="o3Mark" type="checkbox" />
      <input id="o3Follow" type="checkbox" />
      <button id="o3Reset" type="button"></button>
      <button id="o3Fly" type="button" hidden></button>
      <div id="o3ClipRow" hidden><select id="o3ClipAx"></select><input id="o3Clip" type="range" /></div>
    </div>
    <div id="v3info" class="v3info" hidden></div>
  </div>
`;

export const live3d = () => html`
  <div id="lv3d" class="dsoff">
    <canvas id="lv3dCv"></canvas>
    <p id="lv3dMsg"></p>
    <b id="lv3dLegT"></b>
    <i id="lv3dLegBar"></i>
    <span id="lv3dLegA"></span>
    <span id="lv3dLegZ"></span>
  </div>
  <button id="lv3dBtn" type="button" hidden></button>
  <button id="lv3dMode" type="button" hidden></button>
`;
