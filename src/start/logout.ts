/** The sign-out button in the drawer; inside the native shell only. */

import { QDlg } from "../app/dialogs";
import { mayEnd } from "../app/leave";
import { html } from "../base/dom";
import { icon } from "../base/icons";
import { readText } from "../base/store";
import { isOnlyHere } from "../library/save-picked";
import { UpQ } from "../library/upload-queue";
import { addDrawerItem } from "../map/drawer";
import { texts } from "../texts";

/**
 * Adds a drawer item whose click runs a guarded sign-out. The item only asks: mayEnd can stop it
 * first, then the user has to confirm, and only then does the shell's QLMLogout run.
 */
export function addLogout(): void {
  if (!window.QLM_NATIVE) return;
  addDrawerItem({
    group: "smartphone",
    order: 80,
    content: html`<button id="qlmLogout" class="kmzbtn" type="button" @click=${askLogout}>
      ${icon("log-out")} ${texts.start.signOut}
    </button>`,
  });
}

async function askLogout(): Promise<void> {
  const { signOutAsk, signOutUnsent, signOutOk } = texts.start;
  if (!mayEnd(texts.start.signOutLater)) return;
  // Data that are only here outrank a waiting upload. With neither, this is false and the plain
  // question is asked.
  const unsent = isOnlyHere() ? texts.library.keepOpen : hasUnsent() && signOutUnsent;
  const question = unsent ? `${signOutAsk} ${unsent}` : signOutAsk;
  // Without QLMLogout on the window, confirming does nothing.
  if (await QDlg.confirm(question, { ok: signOutOk })) window.QLMLogout?.();
}

const hasUnsent = () =>
  UpQ.get().length > 0 || readText("qlm-pd") !== null || readText("qlm-swim-pd") !== null;
