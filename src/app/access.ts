/** What needs an approved account, and isn't for everybody. */

import { html } from "../base/dom";
import { operation } from "../base/operation";
import { texts } from "../texts";
import { showMarkup } from "./message";
import { session } from "./session";

/** Opens the ways to an account. They say themselves what it is for: false when they aren't there. */
export const offerAccount = operation("offer of an account", () => false);

/** Says why something needs an approved account. */
export function showAccessNotice(): void {
  if (offerAccount()) return;
  const { guest, guestNext, waiting, waitingNext } = texts.app.account;
  const [what, next] = session.QLM_GUEST ? [guest, guestNext] : [waiting, waitingNext];
  showMarkup(html`<b>${what}</b> ${next}`, { refusal: true });
}
