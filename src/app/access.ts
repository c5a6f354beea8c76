/** What needs an approved account, and isn't for everybody. */

import { html } from "../base/dom";
import { news } from "../base/operation";
import { texts } from "../texts";
import { showMarkup } from "./message";
import { session } from "./session";

/** Somebody without access was told so: the ways to an account can be shown. */
export const accessRefused = news();

/** Says why something needs an approved account. */
export function showAccessNotice(): void {
  const { guest, guestNext, waiting, waitingNext } = texts.app.account;
  const [what, next] = session.QLM_GUEST ? [guest, guestNext] : [waiting, waitingNext];
  showMarkup(html`<b>${what}</b> ${next}`, { refusal: true });
  accessRefused();
}
