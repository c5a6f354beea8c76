/** The 3-D pictures of the bottom: over the map, and of the live survey. */

import "./view3d.css";
import { selectRow, sliderRow, switchRow } from "../base/controls";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

/**
 * Starts with `aria-pressed` at "false", in step with `view3d`, whose box starts hidden; whatever
 * opens the view has to change both.
 */
export const view3dButton = () =>
  html`<button id="b3d" type="button" title=${texts.view3d.tip} aria-pressed="false">${icon("box")}<span>3D</span></button>`;

/**
 * The view starts hidden, and so do the flight button and the row for the cut. The values "x" and
 * "z" of the cut are the scene's axes, east and south, and its slider starts at 50, halfway along
 * its range of 0 to 100. `showInfo` finds `v3info` by its id and hides it again for an empty text,
 * which is also how it starts here.
 */
export const view3d = () => {
  const words = texts.view3d;
  const times = (value: number) => `${value}×`;
  const depths = { min: 1, max: 40, step: 1, value: 12, figure: "o3Exv", show: times };
  return html`
    <div id="v3d" hidden>
      <div class="v3bar">
        ${sliderRow("o3Ex", words.exaggeration, depths)} ${switchRow("o3Water", words.water, true)}
        ${switchRow("o3Mark", words.marks, true)} ${switchRow("o3Follow", words.follow)}
        <button id="o3Reset" type="button">${icon("rotate-ccw")} ${words.reset}</button>
        <button id="o3Fly" type="button" hidden>${icon("video")} <span>${words.fly}</span></button>
        <div id="o3ClipRow" hidden>
          ${selectRow("o3ClipAx", words.cut, [
            ["x", words.westEast],
            ["z", words.northSouth],
          ])}
          <input id="o3Clip" type="range" min="0" max="100" step="0.5" value="50" aria-label=${words.cut} />
        </div>
      </div>
      <p class="v3hint">${words.hint}</p>
      <div id="v3info" class="v3info" role="status" hidden></div>
    </div>
  `;
};

/**
 * Gives two elements side by side: the buttons stand outside `lv3d`, so hiding that box alone
 * doesn't hide them. `lv3dMode` has no label here and needs one before it is shown.
 */
export const live3d = () => html`
  <div id="lv3d" class="dsoff">
    <div id="lv3dCv"></div>
    <p id="lv3dMsg" role="status">${texts.view3d.live.waiting}</p>
    <div class="l3legend" hidden>
      <b id="lv3dLegT"></b>
      <i id="lv3dLegBar"></i>
      <span id="lv3dLegA"></span>
      <span id="lv3dLegZ"></span>
    </div>
  </div>
  <div class="l3buttons">
    <button id="lv3dBtn" class="over" type="button" title=${texts.view3d.live.tip} hidden>3D</button>
    <button id="lv3dMode" class="over" type="button" title=${texts.view3d.live.colourTip} hidden></button>
  </div>
`;
