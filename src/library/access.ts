/** What somebody without access to the map meets: the reason, and the ways to an approved account. */

import { showMarkup } from "../app/message";
import { hasSessionEnded, session, testMode } from "../app/session";
import { signInLink, tellSessionEnded } from "../app/session-end";
import { app } from "../app/state";
import { byId, html, render, type TemplateResult } from "../base/dom";
import { attempt } from "../base/guard";
import { icon } from "../base/icons";
import { texts } from "../texts";
import { openMyScans, showAccessNotice } from "./operations";

export function setUpAccess(): void {
  showAccessNotice.perform(tellWhy);
  if (session.QLM_GUEST) welcomeGuest();
  if (hasSessionEnded() && !testMode()) tellSessionEnded();
}

function tellWhy(): void {
  const { guest, guestNext, waiting, waitingNext } = texts.account;
  const [what, next] = session.QLM_GUEST ? [guest, guestNext] : [waiting, waitingNext];
  showMarkup(html`<b>${what}</b> ${next}`, { refusal: true });
  openMyScans();
}

/** In "My scans", in place of an account's scans. */
export function guestBox(): TemplateResult {
  const words = texts.account;
  const guest = session.QLM_GUEST;
  if (!guest) return html`<p>${hasSessionEnded() ? words.ended : words.local}</p>${signInLink()}`;
  return html`
    <h3>${icon("user")} ${words.approvedOnly}</h3>
    <p>${words.approvedOnlyWhy}</p>
    <a class="button kmzbtn pri" href=${pageAddress(guest.reg)}>${icon("user-plus")} ${words.register}</a>
    <a class="button kmzbtn" href=${pageAddress(guest.login)}>${icon("log-in")} ${words.logIn}</a>
  `;
}

/** The host's addresses lead to pages: one that would run a script leads to the host itself. */
function pageAddress(address: string): string {
  const url = attempt("address of the host", () => new URL(address, location.href));
  return url && /^https?:$/.test(url.protocol) ? url.href : "/app";
}

/** The page offers the way to an account, and back to the site that it was opened from. */
function welcomeGuest(): void {
  render(html`${icon("user-plus")} ${texts.account.signUp}`, byId("fdOpen"));
  const back = document.createDocumentFragment();
  render(html`<a class="button" href="/app">${icon("arrow-left")} Veldorka</a>`, back);
  byId("fdOpen").before(back);
  // The rooms that are set up later have their part in it.
  setTimeout(() => {
    if (!app.scans.length) openMyScans();
  });
}
