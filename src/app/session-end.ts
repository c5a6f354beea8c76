/** Tells of a session that has ended, with the way back to the sign-in. */

import { html, query } from "../base/dom";
import { icon } from "../base/icons";
import { news } from "../base/operation";
import { writeText } from "../base/store";
import { texts } from "../texts";
import { showMarkup } from "./message";
import { hasSessionEnded, session, testMode } from "./session";
import { loginPage } from "./settings";

/** The service has refused this page for want of a session. */
export const sessionEnded = news();

let isTold = false;

/** Many requests may be refused: they tell it once. Before the consent there is no place for it, and nothing to lose. */
export function noticeSessionEnd(): void {
  session.ended = true;
  if (isTold || !query("#err")) return;
  tellSessionEnded();
  sessionEnded();
}

/** The page may have begun without the session that its user expects. */
export function tellIfSessionEnded(): void {
  if (hasSessionEnded() && !testMode()) tellSessionEnded();
}

export function tellSessionEnded(): void {
  isTold = true;
  showMarkup(html`${texts.app.account.ended} ${signInLink()}`, { refusal: true });
}

/** The sign-in page opens in the page's language. */
export const signInLink = () => html`
  <a class="button" href=${loginPage()} @click=${() => writeText("qlm-lang", texts.lang)}>
    ${icon("log-in")} ${texts.app.account.logIn}
  </a>
`;
