/** Tells of a session that has ended, with the way back to the sign-in. */

import { html, query } from "../base/dom";
import { icon } from "../base/icons";
import { news } from "../base/operation";
import { writeText } from "../base/store";
import { texts } from "../texts";
import { showMarkup } from "./message";
import { hasSessionEnded, session, testMode } from "./session";
import { loginPage } from "./settings";

/** The service has refused a request because the session has ended. */
export const sessionEnded = news();

let isTold = false;

/** Tells it once, however many requests are refused. Before the consent there is no message line, and nothing to lose. */
export function noticeSessionEnd(): void {
  session.ended = true;
  if (isTold || !query("#err")) return;
  tellSessionEnded();
  sessionEnded();
}

/** Call it at the start: the session may have ended since the last visit. */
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
