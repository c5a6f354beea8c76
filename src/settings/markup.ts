/** The theme button of the header and the home screen. */

import { html } from "../base/dom";
import { icon } from "../base/icons";
import { texts } from "../texts";

export const themeButton = () => html`
  <button id="themeBtn" class="icon-only" type="button" title=${texts.settings.themeButton}>${icon("sun")}</button>
`;

export const homeScreen = () => html`
  <div id="qlmHome" class="qhome" data-later hidden>
    <div class="qhome-in">
      <div class="qhome-logo"></div>
      <p class="qhome-sub"></p>
      <button class="qhc" type="button" data-go="map"></button>
      <button class="qhc" type="button" data-go="auto"></button>
      <button class="qhc" type="button" data-go="live"></button>
      <div class="qhome-boat"></div>
      <label class="qhome-chk"><input id="qhSkip" type="checkbox" /></label>
    </div>
  </div>
`;
