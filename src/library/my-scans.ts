/** The dialog "My scans": what it shows depends on whose page it is, and whether the account is approved. */

import { offerAccount } from "../app/access";
import { openDialog } from "../app/dialogs";
import { hasAccess, hasSessionEnded, session } from "../app/session";
import { sessionEnded, tellSessionEnded } from "../app/session-end";
import { operatorEntry } from "../app/settings";
import { app } from "../app/state";
import { byId, html, render } from "../base/dom";
import { postJson } from "../base/http";
import { icon } from "../base/icons";
import { idleMoment } from "../base/idle";
import { fmtDateTime } from "../base/moments";
import { boatModeOpens } from "../boat/screen";
import { texts } from "../texts";
import { guestBox } from "./access";
import { fetchAccountList, renderServerScans } from "./cloud-scans";
import { devRender, followUploads } from "./device-scans";
import { partOf } from "./markup";
import { isSessionEnd, reasonOf } from "./reason";
import { renderScanSharing } from "./sharing";
import { scansChanged } from "./upload-queue";

const LONGEST_NOTE = 300;

const dialog = () => byId<HTMLDialogElement>("fdDlg");

function openMyScans(): void {
  // A long list from the last time would slow down the opening.
  if (!dialog().open) byId("fdBody").replaceChildren();
  openDialog(dialog());
  showAnew();
}

function showAnew(): void {
  if (dialog().open) fill(byId("fdBody"));
}

export function setUpMyScans(): void {
  scansChanged.also(showAnew);
  sessionEnded.also(showAnew);
  offerAccount.perform(() => {
    openMyScans();
    return true;
  });
  byId("fdOpen").addEventListener("click", openMyScans);
  byId("fdClose").addEventListener("click", () => dialog().close());
  // The dialog would cover the boat's map.
  boatModeOpens.also(() => dialog().close());
  // The lists couldn't be fetched before. A user who waits for approval may be writing to the administrator, and isn't disturbed.
  if (hasAccess()) window.addEventListener("online", showAnew);
  // The search for the last map begins first.
  setTimeout(() => void idleMoment().then(prepare));
  if (session.QLM_GUEST) {
    welcomeGuest();
    return;
  }
  render(html`${icon("hard-drive")} <span>${texts.library.title}</span>`, byId("fdOpen"));
  byId("fdOpen").ariaLabel = texts.library.title;
  followUploads();
}

/** The page offers the way to an account, and back to the site that it was opened from. */
function welcomeGuest(): void {
  render(html`${icon("user-plus")} ${texts.library.access.signUp}`, byId("fdOpen"));
  const back = document.createDocumentFragment();
  render(html`<a class="button" href=${operatorEntry()}>${icon("arrow-left")} Veldorka</a>`, back);
  byId("fdOpen").before(back);
  // Deferred, because parts of the app that are set up later add to the dialog.
  setTimeout(() => {
    if (!app.scans.length) openMyScans();
  });
}

/** Formats a first date and loads the font for Slovak letters, which would delay the first opening on a slow tablet. */
function prepare(): void {
  fmtDateTime(Date.now());
  void document.fonts.load('16px "Inter Variable"', texts.library.load);
}

function fill(body: HTMLElement): void {
  if (!session.QLM_SRV || hasSessionEnded()) {
    // The session may have ended while the dialog was open.
    for (const name of ["account", "sharing"] as const) partOf(body, name).remove();
    render(guestBox(), partOf(body, "account"));
    void devRender(body, null);
  } else if (hasAccess()) {
    const list = fetchAccountList();
    void devRender(body, list);
    void renderServerScans(body, list);
    void renderScanSharing(body);
  } else {
    const box = document.createDocumentFragment();
    render(waitingBox(session.QLM_SRV.user), box);
    partOf(body, "account").replaceChildren(box);
  }
}

function waitingBox(user: string) {
  const words = texts.library.access;
  const [before, after] = words.waitingWhy;
  return html`
    <h3>${icon("hourglass")} ${words.waitingTitle}</h3>
    <p>${before} <b>${user}</b> ${after}</p>
    <p class="hint">${words.hint}</p>
    <textarea id="accNote" rows="3" maxlength=${LONGEST_NOTE} placeholder=${words.note} aria-label=${words.note}></textarea>
    <button id="accReq" class="pri" type="button" @click=${askForAccess}>${icon("send")} ${words.ask}</button>
    <p id="accMsg" role="status"></p>
  `;
}

async function askForAccess(): Promise<void> {
  const words = texts.library.access;
  const button = byId<HTMLButtonElement>("accReq");
  const tell = (text: string) => {
    const line = byId("accMsg");
    line.textContent = text;
    // On a low screen the text would be below the lower edge.
    line.scrollIntoView({ block: "nearest" });
  };
  button.disabled = true;
  try {
    await postJson("api?a=access_req", { note: byId<HTMLTextAreaElement>("accNote").value.trim() });
    tell(words.asked);
  } catch (error) {
    if (isSessionEnd(error)) return tellSessionEnded();
    tell(words.notAsked(reasonOf(error)));
    button.disabled = false;
  }
}
