/** The sign-out button in the drawer; inside the native shell only. */

import { QDlg } from "../app/dialogs";
import { mayEnd } from "../app/leave";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { addDrawerItem } from "../map/drawer";
import { texts } from "../texts";

export function addLogout(): void {
  if (!window.QLM_NATIVE) return;
  addDrawerItem({
    group: "smartphone",
    place: 80,
    content: html`<button id="qlmLogout" class="kmzbtn" type="button" @click=${askLogout}>
      ${icon("log-out")} ${texts.start.signOut}
    </button>`,
  });
}

async function askLogout(): Promise<void> {
  const { signOutAsk, signOutOk } = texts.start;
  if (!mayEnd(texts.start.signOutLater)) return;
  if (await QDlg.confirm(signOutAsk, { ok: signOutOk })) window.QLMLogout?.();
}
