/** The recorded sonar: its picture with the settings, the two panes in other colours, the chart of fish depths. */

import "./echo.css";
import "./replay.css";
import { type Choices, options, selectRow, sliderRow, switchRow } from "../base/controls";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";
import { type EchoPaletteKey, echoPaletteKeys } from "./palettes";
import { usualSmoothing } from "./smoothing";

/**
 * Pairs of value and text in the order of `echoPaletteKeys`, used by the colour selects of all
 * three panes. The key is what `echoPaletteMenu` reads back from `ePal`.
 */
const paletteChoices = (): Choices => echoPaletteKeys.map((key) => [key, texts.echo.palettes[key]]);

/** The start-up moves them into the card of the sonar's settings. */
const settings = () => {
  // The ids tie these controls to code elsewhere: `drawEcho` asks `isOn` for `eHardLine` and
  // `eFish`, and `echoPaletteMenu` looks up `ePal`. An id renamed here must change there too.
  const words = texts.echo.controls;
  const { views, ranges, beams, tones } = words;
  // Each `show` only words a value; the slider keeps its number. A sharpening of 0.55 reads 55 %,
  // rounded because 100 * 0.55 gives 55.00000000000001 in floating point. A depth smoothing of 2
  // reads 2.0 cm. The starting values of smoothing and sharpening come from `usualSmoothing`, so
  // change them there.
  return html`
    <div class="echoctl">
      ${sliderRow("eGain", words.gain, { min: 0.3, max: 3, step: 0.1, value: 1, show: (times) => `${times}×` })}
      ${selectRow("eView", words.view, [
        ["live", views.live],
        ["m10", views.m10],
        ["trip", views.trip],
      ])}
      ${selectRow("eRange", words.range, [
        ["auto", ranges.auto],
        ["lock", ranges.lock],
        ["full", ranges.full],
      ])}
      ${switchRow("eHardLine", words.hardness)} ${switchRow("eFish", words.fish, true)}
      ${selectRow("ePal", words.colours, paletteChoices())}
      ${selectRow("eBeam", words.beam, [
        [47, beams[47]],
        [20, beams[20]],
        [7, beams[7]],
      ])}
      ${selectRow("eTone", texts.echo.compression, [
        ["pow", tones.pow],
        ["atan", tones.atan],
      ])}
      <div class="adv">
        ${sliderRow("eNoise", words.noise, { min: 0, max: 800, step: 10, value: 40 })}
        ${sliderRow("eSmT", words.smoothTime, { min: 0, max: 400, step: 10, value: usualSmoothing.t, show: (ms) => `${ms} ms` })}
        ${sliderRow("eSmV", words.smoothDepth, {
          min: 0,
          max: 5,
          step: 0.1,
          value: usualSmoothing.v,
          show: (cm) => `${cm.toFixed(1)} cm`,
        })}
        ${sliderRow("eSharp", words.sharpen, {
          min: 0,
          max: 1.5,
          step: 0.05,
          value: usualSmoothing.s,
          show: (share) => `${Math.round(100 * share)} %`,
        })}
        <div title=${words.sensitivityTip}>
          ${sliderRow("eFishS", words.sensitivity, { min: 1, max: 10, step: 1, value: 3, figure: "eFishSv" })}
        </div>
      </div>
    </div>
  `;
};

/** The head of that card. */
export const settingsHead = () => html`
  <h2>${icon("radar")} ${texts.echo.settings}</h2>
  <span class="fws">${texts.echo.controls.short}</span>
`;

/** Beside the map, with a splitter between the two. The hint has a row under both. */
export const echogram = () => html`
  <div class="echosplit" data-repeat title=${texts.echo.controls.splitter}></div>
  <div class="echo card">
    ${settings()}
    <div class="epane"><canvas id="echo"></canvas></div>
  </div>
  <p id="echoHint" class="hint" data-without></p>
`;

/**
 * Both ids must be unique in the page. `colours` is the palette chosen at the start.
 */
const otherPane = (select: string, canvas: string, colours: EchoPaletteKey) => html`
  <div>
    ${selectRow(select, texts.echo.controls.colours, paletteChoices(), colours)}
    <canvas id=${canvas}></canvas>
  </div>
`;

/**
 * The two panes start in different palettes and have selects of their own, apart from `ePal`.
 */
export const moreColours = () => html`
  <div class="card echox adv">
    <h2>${icon("palette")} ${texts.echo.controls.more}</h2>
    <p class="hint">${texts.echo.controls.moreHint}</p>
    ${otherPane("ePal2", "echo2", "downvision")} ${otherPane("ePal3", "echo3", "undervision")}
  </div>
`;

/**
 * Starts hidden, with its canvas and sum still empty, so whatever reveals the card must fill them
 * too. The heading borrows the label of the map feature `xFishD`: new wording there appears here
 * as well.
 */
export const fishDepthCard = () => html`
  <div id="fishDCard" class="card adv" hidden>
    <h2>${icon("fish")} ${texts.map.features.xFishD.label}</h2>
    <span class="fws">${texts.echo.controls.fish}</span>
    <canvas id="fishD"></canvas>
    <p id="fishDSum"></p>
    <p class="hint">${texts.echo.fishDepths.hint}</p>
  </div>
`;

/**
 * `replayBar` passes 10 to `options` as the speed to start with, so that number has to stay in
 * this list.
 */
const SPEEDS = [1, 2, 5, 10, 30];

/**
 * The list of runs starts empty and disabled until there is something to choose. `pSeek` moves in
 * whole steps, the default of a range input, which gives 1001 positions: spread evenly over 50
 * minutes, neighbours are 3 seconds apart.
 */
export const replayBar = () => html`
  <div class="play">
    <button id="pPlay" class="icon-only" type="button" title=${texts.echo.replay.play} aria-label=${texts.echo.replay.play}>
      ${icon("play")}
    </button>
    <select id="pTrip" aria-label=${texts.echo.replay.run} disabled></select>
    <select id="pSpeed" aria-label=${texts.echo.replay.speed}>
      ${options(
        SPEEDS.map((speed) => [speed, `${speed}×`]),
        10,
      )}
    </select>
    <input id="pSeek" type="range" min="0" max="1000" value="0" aria-label=${texts.echo.replay.position} />
    <p id="pInfo" class="hint" data-empty=${texts.echo.replay.noRuns}></p>
  </div>
`;
