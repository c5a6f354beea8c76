/** Links to an approved account. */

import { hasSessionEnded, session } from "../app/session";
import { signInLink } from "../app/session-end";
import { operatorEntry } from "../app/settings";
import { html, type TemplateResult } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { texts } from "../texts";

/** In "My scans", in place of an account's scans. */
export function guestBox(): TemplateResult {
  const words = texts.library.access;
  const guest = session.QLM_GUEST;
  if (!guest) return html`<p>${hasSessionEnded() ? texts.app.account.ended : words.local}</p>${signInLink()}`;
  return html`
    <h3>${icon("user")} ${words.approvedOnly}</h3>
    <p>${words.approvedOnlyWhy}</p>
    <a class="button kmzbtn pri" href=${pageAddress(guest.reg)}>${icon("user-plus")} ${words.register}</a>
    <a class="button kmzbtn" href=${pageAddress(guest.login)}>${icon("log-in")} ${texts.app.account.logIn}</a>
  `;
}

/** The site around the app supplies these addresses. One that would run a script is replaced by the operator's page. */
function pageAddress(address: string): string {
  const url = attempt("address of the host", () => new URL(address, location.href));
  return url && /^https?:$/.test(url.protocol) ? url.href : operatorEntry();
}
