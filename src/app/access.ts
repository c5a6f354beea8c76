/** What needs an approved account, and isn't for everybody. */

import { html, query } from "../base/dom";
import { news } from "../base/operation";
import { texts } from "../texts";
import { showMarkup } from "./message";
import { session } from "./session";

/** Somebody without access is told so: the ways to an account open. */
export const accessRefused = news();

/** Says why something needs an approved account. The ways to one say it themselves, and the notice would cover them. */
export function showAccessNotice(): void {
  accessRefused();
  if (query("#fdDlg[open]")) return;
  const { guest, guestNext, waiting, waitingNext } = texts.app.account;
  const [what, next] = session.QLM_GUEST ? [guest, guestNext] : [waiting, waitingNext];
  showMarkup(html`<b>${what}</b> ${next}`, { refusal: true });
}
