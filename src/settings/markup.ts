/** The theme button and the mode's chip of the header, and the home screen. */

import { html } from "../base/dom";
import { type IconName, icon } from "../base/icons";
import { texts } from "../texts";

/**
 * Returns templates without behaviour of their own: they carry ids and data attributes, and the
 * set-up functions of this folder find the elements by these and attach the listeners. The theme
 * button, the cards and the checkbox must therefore be in the page before the theme and the home
 * screen are set up.
 */
export const themeButton = () => html`
  <button id="themeBtn" class="icon-only" type="button" title=${texts.panel.themeButton}>${icon("sun")}</button>
`;

export const modeChip = () => html`
  <button id="uiChip" type="button" title=${texts.settings.mode.tip}>${icon("sliders-horizontal")} <span></span></button>
`;

/**
 * The first word of a pair has two uses: it is the key of the card's texts, and it goes through
 * data-go to QLMHome.go. There "map" matches no button and just closes the screen.
 */
const choices: ["map" | "auto" | "live", IconName][] = [
  ["map", "layers"],
  ["auto", "route"],
  ["live", "radio"],
];

const boats = { auto: "Auto", vuzod: "Vuzod", doroz: "Doroz" };

/**
 * The screen starts hidden, and QLMHome.show opens it. The title of the map's card also serves as
 * the second half of the logo.
 */
export const homeScreen = () => {
  const words = texts.settings.home;
  return html`
    <div id="qlmHome" class="qhome" role="dialog" aria-modal="true" aria-label=${texts.settings.home.button} hidden>
      <div class="qhome-in">
        <div class="qhome-logo">QLM <b>${words.map[0]}</b></div>
        <p class="qhome-sub">${words.ask}</p>
        ${choices.map(
          ([go, drawing]) => html`
            <button class="qhc" type="button" data-go=${go}>
              ${icon(drawing)} <span><b>${words[go][0]}</b> ${words[go][1]}</span>
            </button>
          `,
        )}
        <div class="qhome-boat">
          <small>${words.boat}</small>
          <div class="seg" role="group" aria-label=${words.boat}>
            ${Object.entries(boats).map(([type, name]) => html`<button type="button" data-bt=${type}>${name}</button>`)}
          </div>
        </div>
        <label class="qhome-chk"><input id="qhSkip" type="checkbox" /> ${words.skip}</label>
      </div>
    </div>
  `;
};
