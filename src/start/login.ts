/** The login page: opens the app at once when somebody is signed in, else signs in. It runs without the rest of the app. */

import "../base/look.css";
import "./login.css";
import { endSession, hasSessionEnded, readUser, storedSignIn, storeSignIn } from "../app/session";
import { appPageOf, LANGUAGES, type Language, operatorSite, serviceBase } from "../app/settings";
import { byId, html, render } from "../base/dom";
import { attempt } from "../base/guard";
import { asRecord, isRecord, readText, writeText } from "../base/store";
import { type LoginTexts, loginTexts } from "../texts/login";

/** The sign-in fails after this many ms without an answer: on the boat's own Wi-Fi none comes, and the user must be told. */
const LONGEST_ANSWER = 20_000;

/** A second tap within this many ms doesn't open the page again: a wet thumb taps twice. */
const SECOND_TAP = 1000;

/** A message for the user. The language is an argument, because he may change it while the message is shown. */
type Message = (texts: LoginTexts) => string;

let language: Language = "sk";
let message: Message | null = null;
let signingIn = false;
let openedOutside = Number.NEGATIVE_INFINITY;

export function startLogin(): void {
  const stored = readText("qlm-lang");
  language = LANGUAGES.find((code) => code === stored) ?? "sk";
  const signedIn = storedSignIn() !== null;
  attempt("shell: start confirmed", () => window.AndroidShell?.bootOk?.());
  if (signedIn) {
    location.replace(appPageOf(language));
    return;
  }
  byId("wait").hidden = true;
  byId("box").hidden = false;
  if (hasSessionEnded()) message = ({ ended }) => ended;
  paint();
}

/** Painting again keeps what was typed. */
function paint(): void {
  const texts = loginTexts[language];
  document.documentElement.lang = language;
  render(
    html`
      <h1>QLM Rize dur</h1>
      <p class="lead">${texts.lead}</p>
      <form id="f" @submit=${signIn}>
        <label>
          ${texts.email}
          <input id="em" name="email" type="email" autocomplete="username" required />
        </label>
        <label>
          ${texts.password}
          <input id="pw" name="password" type="password" autocomplete="current-password" required />
        </label>
        <button id="go" class="pri" ?disabled=${signingIn}>${texts[signingIn ? "signingIn" : "signIn"]}</button>
      </form>
      <p id="err" role="alert" ?hidden=${!message}>${message?.(texts)}</p>
      <p class="links">
        ${outsideLink("reg", "auth?mode=register", texts.register)}
        ${outsideLink("forgot", "auth", texts.forgot)}
      </p>
      <div id="lang" role="group">${LANGUAGES.map(languageButton)}</div>
    `,
    byId("box"),
  );
}

const languageButton = (code: Language) => html`
  <button
    type="button"
    class=${code === language ? "on" : ""}
    aria-pressed=${code === language}
    @click=${() => choose(code)}
  >
    ${code.toUpperCase()}
  </button>
`;

function choose(code: Language): void {
  language = code;
  writeText("qlm-lang", code);
  paint();
}

const outsideLink = (id: string, path: string, text: string) => html`
  <a id=${id} href=${operatorSite() + path} target="_blank" rel="noopener" @click=${openOutside}>${text}</a>
`;

/** The shell opens pages outside the app itself, when it can. */
function openOutside(event: MouseEvent): void {
  const { href } = event.currentTarget as HTMLAnchorElement;
  if (event.timeStamp - openedOutside < SECOND_TAP) {
    event.preventDefault();
    return;
  }
  openedOutside = event.timeStamp;
  attempt("shell: open a page", () => {
    if (!window.AndroidShell?.openUrl) return;
    window.AndroidShell.openUrl(href);
    event.preventDefault();
  });
}

async function signIn(event: SubmitEvent): Promise<void> {
  event.preventDefault();
  message = null;
  signingIn = true;
  paint();

  const email = byId<HTMLInputElement>("em").value.trim();
  message = await requestSignIn(email, byId<HTMLInputElement>("pw").value);
  if (!message) {
    location.replace(appPageOf(language));
    return;
  }
  signingIn = false;
  paint();
}

/** Signs in and keeps the session; gives the message for the user when that failed. */
async function requestSignIn(email: string, password: string): Promise<Message | null> {
  const device = attempt("shell: device", () => window.AndroidShell?.device?.()) || "Android";
  let accepted: boolean;
  let answer: unknown;
  try {
    const response = await fetch(`${serviceBase()}token?a=login`, {
      method: "POST",
      headers: { "Content-Type": "application/json", "Accept-Language": language },
      body: JSON.stringify({ email, password, device }),
      signal: AbortSignal.timeout(LONGEST_ANSWER),
    });
    accepted = response.ok;
    answer = await response.json();
  } catch {
    return (texts) => texts.offline;
  }
  if (accepted && !isRecord(answer)) return (texts) => texts.offline;

  const { token, error, ...user } = asRecord(answer) ?? {};
  if (!accepted || typeof token !== "string" || !token) {
    return typeof error === "string" && error ? () => error : (texts) => texts.wrong;
  }
  if (!(await storeSignIn(email, token, readUser(user)))) {
    await endSession(token);
    return (texts) => texts.full;
  }
  writeText("qlm-lang", language);
  return null;
}
