/** "My scans": who else sees the user's cloud scans, and whose scans the user sees. */

import { QDlg } from "../app/dialogs";
import { tellSessionEnded } from "../app/session-end";
import { byId, html, nothing, query, render } from "../base/dom";
import { getJson, postJson, ServiceError } from "../base/http";
import { icon } from "../base/icons";
import { asList, asRecord, isRecord } from "../base/store";
import { texts } from "../texts";
import { partOf } from "./markup";
import { isSessionEnd } from "./reason";

interface ShareUser {
  id: number;
  meno: string;
}

interface Shares {
  mine: ShareUser[];
  withme: ShareUser[];
}

export async function renderScanSharing(body: HTMLElement): Promise<void> {
  const words = texts.library.sharing;
  render(
    html`
      <h3>${icon("share-2")} ${words.title}</h3>
      <p class="hint">${words.hint}</p>
      <form @submit=${share}>
        <input id="shWho" type="text" autocomplete="off" autocapitalize="none" placeholder=${words.who} aria-label=${words.who} />
        <button id="shAdd" type="submit">${words.add}</button>
      </form>
      <div id="shList"><p>${texts.library.loadingList}</p></div>
    `,
    partOf(body, "sharing"),
  );
  await loadLists();
}

/** The answer that comes last is shown. */
async function loadLists(): Promise<void> {
  const shares = await getJson("api?a=share_list")
    .then(readShares)
    .catch(() => null);
  const list = document.createDocumentFragment();
  render(shares ? listsOf(shares) : texts.library.sharing.needsInternet, list);
  // The list is gone when the session has ended.
  query("#shList")?.replaceChildren(list);
}

function readShares(answer: unknown): Shares | null {
  const mine = readUsers(asRecord(answer)?.mine);
  const withme = readUsers(asRecord(answer)?.withme);
  return mine && withme && { mine, withme };
}

const readUsers = (value: unknown) =>
  asList(value)
    ?.filter(isRecord)
    .map(({ id, meno }) => ({ id: Number(id), meno: String(meno ?? "") })) ?? null;

function listsOf({ mine, withme }: Shares) {
  const words = texts.library.sharing;
  const row = (user: ShareUser, button: unknown = nothing) => html`
    <div class="myscan"><div>${user.meno} <small>#${user.id}</small></div>${button}</div>
  `;
  const stopping = (user: ShareUser) =>
    row(user, html`<button type="button" @click=${() => stopSharing(user)}>${words.stop}</button>`);
  return html`
    ${mine.length ? html`<b>${words.mine}</b>${mine.map(stopping)}` : html`<p class="hint">${words.nobody}</p>`}
    ${
      withme.length
        ? html`<b>${words.withMe}</b>${withme.map((user) => row(user))}<p class="hint">${words.withMeHint}</p>`
        : nothing
    }
  `;
}

async function share(event: Event): Promise<void> {
  event.preventDefault();
  const words = texts.library.sharing;
  const input = byId<HTMLInputElement>("shWho");
  const who = input.value.trim();
  if (!who) return;
  try {
    const answer = asRecord(await postJson("api?a=share_add", { who }));
    if (!answer) throw new Error("The answer can't be read.");
    input.value = "";
    void QDlg.alert(words.shared(String(answer.meno ?? "")));
    void loadLists();
  } catch (error) {
    if (isSessionEnd(error)) return tellSessionEnded();
    void QDlg.alert(error instanceof ServiceError ? error.text || words.failed : words.noInternet);
  }
}

async function stopSharing({ id }: ShareUser): Promise<void> {
  const words = texts.library.sharing;
  if (!(await QDlg.confirm(words.stopAsk, { danger: true }))) return;
  try {
    await postJson("api?a=share_del", { id });
  } catch (error) {
    if (!(error instanceof ServiceError)) {
      await QDlg.alert(words.goesOn);
      return;
    }
  }
  // Also after a refusal: the lists then show what is shared.
  await loadLists();
}
