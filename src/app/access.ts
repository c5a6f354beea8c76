/** Tells users why something needs an approved account. */

import { html } from "../base/dom";
import { operation } from "../base/operation";
import { texts } from "../texts";
import { showMarkup } from "./message";
import { session } from "./session";

/** Opens the dialog that leads to an account and says what it is for. False when the page has none. */
export const offerAccount = operation("offer of an account", () => false);

export function showAccessNotice(): void {
  if (offerAccount()) return;
  const { guest, guestNext, waiting, waitingNext } = texts.app.account;
  const [what, next] = session.QLM_GUEST ? [guest, guestNext] : [waiting, waitingNext];
  showMarkup(html`<b>${what}</b> ${next}`, { refusal: true });
}
