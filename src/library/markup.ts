/** The dialog of the user's own scans. */

import { html } from "../base/dom";

export const scansDialog = () => html`
  <dialog id="fdDlg" data-later>
    <div class="card">
      <button id="fdClose" type="button"></button>
      <div id="fdBody"></div>
    </div>
  </dialog>
`;
