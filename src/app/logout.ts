/** The sign-out button in the drawer; inside the native shell only. */

import { html } from "../base/dom";
import { icon } from "../base/icons";
import { addDrawerItem } from "../map/drawer";
import { slovak } from "../texts/shared";
import { isAtWork } from "./at-work";
import { QDlg } from "./dialogs";

export function addLogout(): void {
  if (!window.QLM_NATIVE) return;
  addDrawerItem({
    group: "smartphone",
    place: 80,
    content: html`<button id="qlmLogout" class="kmzbtn" type="button" @click=${askLogout}>
      ${icon("log-out")} ${slovak.app.signOut}
    </button>`,
  });
}

async function askLogout(): Promise<void> {
  const { signOutAsk, signOutOk } = slovak.app;
  // While the boat is at work the sign-out itself says why it can't be: nothing to ask then.
  if (isAtWork() || (await QDlg.confirm(signOutAsk, { ok: signOutOk }))) window.QLMLogout?.();
}
