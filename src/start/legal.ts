/** The legal page in the menu: the texts, the user's consent, and the ways to take it and the data back. */

import { QDlg } from "../app/dialogs";
import { beginEnd, leave, mayEnd, mayReload } from "../app/leave";
import { sleep } from "../base/breathe";
import { byId, html } from "../base/dom";
import { fmtDateTime } from "../base/moments";
import { removeKey } from "../base/store";
import { addDrawerItem, menuOpen } from "../map/drawer";
import { texts } from "../texts";
import { fill, LEGAL } from "./consent";
import { deleteVoiceData } from "./voice-data";
import { wipe } from "./wipe";

/** The withdrawal is told to the account, but doesn't wait for a slow connection. */
const SENDING_LIMIT = 4000;

/**
 * The id set at the end marks the entry as present, so a second call finds it and adds nothing.
 */
export function addLegal(): void {
  if (document.getElementById("lgMenu")) return;
  const item = addDrawerItem({
    group: "smartphone",
    order: 90,
    content: html`
      <b>${texts.start.legal.title}</b>
      <button id="lgOpen" class="kmzbtn" type="button" @click=${openFromMenu}>${texts.start.legal.open}</button>
    `,
  });
  item.id = "lgMenu";
}

function openFromMenu(): void {
  menuOpen(false);
  viewLegal();
}

/**
 * Closing removes the page and puts the focus on the menu button, because the button that opened
 * the page lies in the drawer, which is closed by then.
 */
function viewLegal(): void {
  const words = texts.start.legal;
  const page = LEGAL.wrap();
  const close = () => {
    page.remove();
    byId("menuBtn").focus();
  };
  fill(
    page,
    html`
      <h2>${words.title}</h2>
      <p class="hint">${consentLine()}</p>
      ${LEGAL.body()}
      <div class="lgbt">
        <button type="button" @click=${withdraw}>${words.withdraw}</button>
        <button type="button" @click=${deleteVoice}>${words.voice}</button>
        <button type="button" @click=${deleteEverything}>${words.everything}</button>
        <button class="pri" type="button" @click=${close}>${texts.app.dialogs.close}</button>
      </div>
    `,
  );
}

function consentLine(): string {
  // Without a stored consent or its time, the text parsed is empty and gives NaN, so the line
  // stays blank instead of showing an invalid date.
  const moment = Date.parse(String(LEGAL.get()?.t ?? ""));
  return Number.isNaN(moment) ? "" : `${texts.start.legal.given} ${fmtDateTime(moment)}`;
}

/**
 * Declining the first question stops everything. Declining the second only keeps the data: the
 * consent is withdrawn all the same.
 */
async function withdraw(): Promise<void> {
  const words = texts.start.legal;
  if (!mayEnd() || !(await QDlg.confirm(words.withdrawAsk))) return;
  const dataToo = await QDlg.confirm(words.alsoData, {
    ok: words.deleteToo,
    cancel: words.keepData,
    danger: true,
  });
  await endConsent(dataToo);
}

async function deleteEverything(): Promise<void> {
  const words = texts.start.legal;
  if (!mayEnd() || !(await QDlg.confirm(words.everythingAsk, { ok: words.erase, danger: true }))) return;
  await endConsent(true);
}

/**
 * The order matters: the stored consent goes first, the account is told next, and the wipe and
 * reload come last. After 4000 ms the race lets the rest go on, though it doesn't cancel the
 * sending.
 */
async function endConsent(withData: boolean): Promise<void> {
  // The boat may have been switched on while the question was open.
  if (!mayEnd()) return;
  await beginEnd();
  removeKey(LEGAL.k);
  await Promise.race([LEGAL.queue("withdraw"), sleep(SENDING_LIMIT)]);
  if (withData) await wipe();
  await leave(() => location.reload());
}

/**
 * The consent stays here. `mayReload` is asked before anything is deleted, since a reload must
 * follow. The result picks the message: true gives `voiceDone`, false gives `voiceHereOnly`.
 */
async function deleteVoice(): Promise<void> {
  const words = texts.start.legal;
  if (!(await QDlg.confirm(words.voiceAsk, { danger: true })) || !(await mayReload())) return;
  await QDlg.alert((await deleteVoiceData()) ? words.voiceDone : words.voiceHereOnly);
  await leave(() => location.reload());
}
