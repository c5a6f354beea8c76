/** The head of the page. */

import { html } from "../base/dom";
import { icon } from "../base/icons";
import { liveButton } from "../live/markup";
import { modeChip, themeButton } from "../settings/markup";
import { texts } from "../texts";

/**
 * Builds the bar at the top as a template; nothing appears until a caller renders it. The elements
 * src, fdOpen and menuCnt start empty, the last one also hidden. The buttons written out here bind
 * no click handler, so their ids are what other code can find them by.
 */
export const header = () => html`
  <header class="top">
    <div class="brand">
      <span class="mark">${icon("waves")}</span>
      <div>
        <h1>QLM Rize dur</h1>
        <p id="src"></p>
      </div>
    </div>
    <div class="actions">
      <button id="fdOpen" type="button"></button>
      ${liveButton()}
      <button id="hdrAuto" type="button" aria-label=${texts.panel.autopilot}>${icon("sailboat")} <span>${texts.panel.autopilot}</span></button>
      ${modeChip()}
      ${themeButton()}
      <button id="menuBtn" type="button" aria-controls="drawer" aria-expanded="false">
        ${icon("menu")} ${texts.drawer.menu} <span id="menuCnt" hidden></span>
      </button>
    </div>
  </header>
`;
