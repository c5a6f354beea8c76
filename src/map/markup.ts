/** The bottom map's card, its settings, the optional features and the drawer that takes them. */

import "./map.css";
import { modeSwitch } from "../app/mode-switch";
import { type Choices, selectRow, sliderRow, switchRow } from "../base/controls";
import { html, nothing, type TemplateResult } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";
import { mapModeNames, mapModes } from "./mode-table";

/**
 * Returns the templates of the map's card, its settings and the drawer. They attach no handlers
 * themselves: ids and `data-mode` are the hooks for other code, as when the legend is painted into
 * the canvas `leg`. The mode buttons follow the order of `mapModes`, whose `offered` field decides
 * how a button starts: "advanced" gives it the class `adv`, and a function, which needs a grid to
 * answer, leaves it hidden. The settings rows set the starting values, and their ids are the names
 * under which `option` and `isOn` read them, such as `optBand` and `optTrack`.
 */
const modeButtons = (button3d: TemplateResult) => html`
  <div class="modes seg" role="group" aria-label=${texts.map.view}>
    ${mapModeNames.map((mode) => {
      const { icon: drawing, offered } = mapModes[mode];
      return html`
        <button
          type="button"
          data-mode=${mode}
          class=${offered === "advanced" ? "adv" : nothing}
          ?hidden=${typeof offered === "function"}
          aria-pressed=${mode === "depth"}
        >${icon(drawing)} ${texts.map.modes[mode]}</button>
      `;
    })}
    ${button3d}
  </div>
`;

/** Parts of the map's card that come from other folders. */
interface Guests {
  lastMap: TemplateResult;
  button3d: TemplateResult;
  view3d: TemplateResult;
  replay: TemplateResult;
}

/** This card goes full screen as a whole. */
export const mapBox = ({ lastMap, button3d, view3d, replay }: Guests) => {
  const { buttons } = texts.map;
  // Mode buttons, replay and legend are inside the box so that they go full screen together with
  // the canvases; a part placed beside it would stay behind.
  return html`
    <div class="mapbox card">
      ${modeButtons(button3d)}
      <div class="canvaswrap">
        <canvas id="bg"></canvas>
        <canvas id="map"></canvas>
        <button id="mapNorth" class="mapnorth over" type="button" title=${buttons.north} aria-label=${buttons.north} hidden>
          <span><svg viewBox="0 0 12 8" aria-hidden="true"><path d="M6 0 12 8H0z" /></svg>${texts.base.compass[0]}</span>
        </button>
        <div id="attr" hidden></div>
        <div id="zoomctl" class="zoomctl"></div>
        ${lastMap} ${view3d}
        <div id="mpop" hidden></div>
      </div>
      ${replay}
      <div class="legend"><canvas id="leg"></canvas></div>
    </div>
  `;
};

/**
 * Steps in metres with labels in centimetres: 0.05 gives "5 cm". The product isn't rounded, which
 * works for these five, but a step of 0.07 would read "7.000000000000001 cm".
 */
const BANDS: Choices = [0.05, 0.1, 0.2, 0.25, 0.5].map((step) => [step, `${100 * step} cm`]);

/**
 * `optBand` is part of the mode layer's key in every mode, `optExag` just in the relief, so moving
 * the exaggeration remakes no other layer. `optInt` gets an empty list of choices here.
 */
export const mapSettingsCard = () => {
  const { options } = texts.map;
  return html`
    <div class="card adv">
      <h2>${icon("sliders-horizontal")} ${texts.map.card}</h2>
      <span class="fws">${texts.map.short}</span>
      ${modeSwitch(texts.app.mode.title)}
      <p class="palettes">${options.colours} <b id="palName"></b></p>
      <div id="palChips"></div>
      ${selectRow(
        "optBase",
        options.base,
        [
          ["sat", options.satellite],
          ["osm", "OpenStreetMap"],
          ["none", options.noBase],
        ],
        "sat",
      )}
      ${sliderRow("optAlpha", options.opacity, {
        min: 0.2,
        max: 1,
        step: 0.05,
        value: 0.85,
        show: (share) => `${Math.round(share * 100)} %`,
      })}
      ${switchRow("optCont", options.contours, true)} ${switchRow("optTrack", options.track, true)}
      ${switchRow("optFish", options.fish, true)} ${switchRow("optSnag", options.snags, true, options.snagsTip)}
      <div class="adv">
        ${switchRow("optProf", options.profile, true, options.profileTip)}
        ${selectRow("optBand", options.bands, [[0, options.smooth], ...BANDS], 0.1)}
        ${selectRow("optInt", options.interval, [])}
        ${sliderRow("optSmooth", options.smoothing, { min: 0, max: 3, step: 0.25, value: 1.25 })}
        ${sliderRow("optExag", options.exaggeration, { min: 2, max: 40, step: 1, value: 15, show: (times) => `${times}×` })}
      </div>
    </div>
  `;
};

/**
 * Starts hidden, with `drwBody`, `drwLang` and `drwVer` as empty containers. The dialog takes its
 * name from the heading through `aria-labelledby`, so the id `drwTitle` must change in both
 * places. The close button has just an icon, hence its `aria-label`.
 */
export const drawer = () => html`
  <div id="drawer" hidden>
    <div id="drwBg"></div>
    <aside class="drw" role="dialog" aria-modal="true" aria-labelledby="drwTitle">
      <div class="drw-head">
        <h2 id="drwTitle">${texts.map.drawer.title}</h2>
        <button id="drwClose" class="icon-only" type="button" title=${texts.map.drawer.close} aria-label=${texts.map.drawer.close}>
          ${icon("x")}
        </button>
      </div>
      <p class="hint">${texts.map.drawer.intro}</p>
      <button id="autoBtn" class="pri" type="button">${icon("sailboat")} ${texts.map.drawer.autopilot}</button>
      <div class="drw-help">
        <button id="helpBtn" type="button">${icon("book-open")} ${texts.map.drawer.guide}</button>
        <button id="tourBtn" type="button">${icon("compass")} ${texts.map.drawer.tour}</button>
      </div>
      <div id="drwBody"></div>
      <nav id="drwLang" class="languages"></nav>
      <p id="drwVer" class="hint"></p>
    </aside>
  </div>
`;
