/** The switch between the simple and the advanced mode, wherever one stands. */

import { html, nothing } from "../base/dom";
import { texts } from "../texts";

/** It needs no handler of its own: one listener of the page handles all buttons with `data-ui`. */
export const modeSwitch = (name: string, id?: string) => html`
  <div id=${id ?? nothing} class="uimode" role="group" aria-label=${name}>
    <button type="button" data-ui="simple">${texts.app.mode.simple}</button>
    <button type="button" data-ui="adv">${texts.app.mode.adv}</button>
  </div>
`;
