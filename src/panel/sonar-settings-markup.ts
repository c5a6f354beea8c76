/** The boat mode's settings: how the sonar is shown, and the boat's odometer. */

import "./sonar-settings.css";
import { type Choices, sliderRow, switchRow } from "../base/controls";
import { html, nothing, type TemplateResult } from "../base/dom";
import { icon } from "../base/icons";
import { closeSides } from "../boat/screen";
import { swatchGradient } from "../echo/palette-menu";
import { echoPaletteKeys, echoPalettes } from "../echo/palettes";
import { boatModePalettes } from "../map/palettes";
import { texts } from "../texts";
import { beamChoices } from "./markup";

/**
 * Builds the settings panel as one template: cards with a slider, switches and rows of buttons
 * whose `data-k` holds the value to choose. `setUpSonarSettings` finds the rows by id and reads
 * that key from a click, and `showSonarSettings` compares it with the present value, so ids and
 * keys must agree in both files. The texts are read at each call, not at import. The helpers below
 * are constants, so the function can run only once this module has been evaluated to its end.
 */
export const sonarSettings = () => {
  const words = texts.panel.sonar;
  const { close } = texts.app.dialogs;
  const { tones } = texts.echo.controls;
  // 78 is only what the slider starts with: `showSonarSettings` writes the kept sensitivity over
  // it.
  const sensitivity = { min: 0, max: 100, step: 1, value: 78, figure: "qSensV", show: percent };
  return html`
    <div id="qSettings" class="qside" hidden>
      <div class="qsettings-head">
        <h2>${icon("sliders-horizontal")} ${texts.panel.screen.settings}</h2>
        <button class="icon-only" type="button" title=${close} aria-label=${close} @click=${() => closeSides()}>${icon("x")}</button>
      </div>
      <div class="card">${sliderRow("qSens", words.sensitivity, sensitivity)}</div>
      ${card(
        words.compression,
        html`${segment("qTone", words.compression, Object.entries(tones))} <p class="hint">${words.compressionHint}</p>`,
      )}
      <div class="card">
        <h2>${words.colours}</h2>
        <div id="qPal">${echoPaletteKeys.map(paletteButton)}</div>
      </div>
      ${card(texts.panel.mission.beam, segment("qBeamSeg", texts.panel.mission.beam, beamChoices()))}
      <div class="card">
        ${switchRow("qDsOn", words.downscan)}
        <p class="hint">${words.downscanHint}</p>
        <p id="qDsSt" class="hint"></p>
      </div>
      <div class="card">
        ${switchRow("qFish", words.fish)}
        <p>${words.size} <span class="hint">${words.sizeFrom}</span></p>
        ${segment("qFsz", words.size, Object.entries(words.sizes))}
        <p>${words.label}</p>
        ${segment("qFlab", words.label, Object.entries(words.labels))} ${switchRow("qSnd", words.sound)}
      </div>
      ${card(
        words.odometer,
        html`
          <p id="qMil"></p>
          <p id="qMilT" class="hint"></p>
          <div id="qMilX"></div>
          <button id="qMilB" type="button">${icon("refresh-cw")} ${words.refresh}</button>
        `,
      )}
      ${card(words.mapDepth, mapColours("qMapPalD", "depth"))}
      ${card(words.mapHardness, mapColours("qMapPalH", "hard"))}
    </div>
  `;
};

/**
 * Shared with `showSonarSettings`, so that the figure beside the slider reads the same from both:
 * 78 gives "78 %".
 */
export const percent = (value: number) => `${value} %`;

/**
 * The cards for compression and beam pass the same words to `segment` again, where they name the
 * group for screen readers.
 */
const card = (title: string, content: TemplateResult) =>
  html`<div class="card"><h2>${title}</h2>${content}</div>`;

/** A row of buttons for one of several values. `showSonarSettings` marks the chosen one. */
const segment = (id: string, name: string, choices: Choices) => html`
  <div id=${id} class="seg" role="group" aria-label=${name}>
    ${choices.map(
      ([value, text]) => html`
        <button type="button" data-k=${value}>${id === "qFlab" && value === "side" ? icon("fish") : nothing} ${text}</button>
      `,
    )}
  </div>
`;

/**
 * The keys of the palettes become `data-k`, which `chooseMapColours` hands to `choosePalette`. A
 * new palette needs a name under the same key in the texts; the wide type of `names` doesn't check
 * that here.
 */
const mapColours = (id: string, mode: keyof typeof boatModePalettes) => {
  const names: Record<string, string> = texts.map.palettes[mode];
  return html`
    <div id=${id} class="swatches">
      ${Object.entries(boatModePalettes[mode]).map(
        ([key, palette]) => html`
          <button type="button" data-k=${key}><i style="background:${swatchGradient(palette)}"></i> ${names[key]}</button>
        `,
      )}
    </div>
  `;
};

/**
 * Handed to `map` directly, so a second parameter added here would receive the index.
 */
const paletteButton = (key: (typeof echoPaletteKeys)[number]) => html`
  <button type="button" data-k=${key}>
    <i style="background:${swatchGradient(echoPalettes[key])}"></i> ${texts.echo.palettes[key]}
  </button>
`;
