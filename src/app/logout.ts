/** The sign-out button in the drawer; inside the native shell only. */

import { html } from "../base/dom";
import { icon } from "../base/icons";
import { addDrawerItem } from "../map/drawer";
import { QDlg } from "./dialogs";

export function addLogout(): void {
  if (!window.QLM_NATIVE) return;
  addDrawerItem({
    group: "smartphone",
    place: 80,
    content: html`<button id="qlmLogout" class="kmzbtn" type="button" @click=${askLogout}>
      ${icon("log-out")} Odhlásiť sa
    </button>`,
  });
}

/** These texts are Slovak in every edition. */
async function askLogout(): Promise<void> {
  const text = "Odhlásiť sa z QLM Rize dur? Skeny uložené v tablete ostanú.";
  if (await QDlg.confirm(text, { ok: "Odhlásiť" })) window.QLMLogout?.();
}
