/** The box that the dialogs about places, lakes and trips share. */

import { html } from "../base/dom";

export const placesPanel = () =>
  html`<div id="sessDlg" class="pnlbox" data-lock="" role="dialog" tabindex="-1" hidden></div>`;
