/**
 * The first steps of every app page. Inside the native shell they check the sign-in, send the requests for the service
 * to it with the session's token, and tell the shell that this version of the app starts.
 */

import { beginEnd, leave, mayEnd, mayLeaveByItself } from "../app/leave";
import { clearHalfChanged } from "../app/owner";
import { endSession, readUser, type StoredUser, storedSignIn } from "../app/session";
import { noticeSessionEnd } from "../app/session-end";
import { loginPage, serviceBase } from "../app/settings";
import { ageOf } from "../base/clock";
import { attempt } from "../base/guard";
import { isRouted, withTimeLimit } from "../base/http";
import { asRecord, readJson, removeKey, writeJson, writeText } from "../base/store";
import { STILL_OUT } from "../boat/measures";
import { texts } from "../texts";
import { startOfflineWorker } from "./offline-worker";

/** How long an answer may keep the user waiting. */
const ANSWER_LIMIT = 20_000;
/** A start without failure for this long counts as healthy. */
const HEALTHY_AFTER = 3_000;

/** Runs the steps in order; false when the page is being left for the login page and nothing more may start. */
export function startHead(): boolean {
  clearHalfChanged();
  if (window.AndroidShell && !shellBridge()) return false;
  fetchTimeout();
  startOfflineWorker();
  return true;
}

function shellBridge(): boolean {
  window.QLM_NATIVE = true;
  const base = serviceBase();
  const signIn = storedSignIn();
  if (!signIn) {
    location.replace(loginPage());
    return false;
  }
  const { token, user } = signIn;
  attempt("shell: token", () => window.AndroidShell?.setToken?.(token));
  window.QLM_SRV = { user: user.meno ?? "", csrf: "", approved: user.approved, admin: user.admin };

  const direct = window.fetch.bind(window);
  window.fetch = routedFetch(direct, base, token, user);
  routeProgressRequests(base, token);
  document.addEventListener("click", rememberLanguage, true);
  window.QLMLogout = () => logout(direct, token);
  confirmStart();
  return true;
}

function routedFetch(direct: typeof fetch, base: string, token: string, user: StoredUser): typeof fetch {
  return async (address, options) => {
    if (!isRouted(address)) return direct(address, options);
    const headers = new Headers(options?.headers);
    headers.set("X-QLM-Token", token);
    const answer = await direct(base + address, { ...options, headers });
    if (answer.status === 401) void returnToLogin();
    else if (answer.ok && address.startsWith("api?a=access_me")) void keepRights(answer.clone(), user);
    return answer;
  };
}

/** New rights are stored for the next start; the running page keeps those that it began with. */
async function keepRights(answer: Response, user: StoredUser): Promise<void> {
  const rights = asRecord(await answer.json().catch(() => null));
  if (!rights) return;
  const { approved, admin } = readUser(rights);
  Object.assign(user, { approved, admin });
  writeJson("qlm-user", user);
}

/** Requests that report their progress carry the token too, but a refusal is left to their callers. */
function routeProgressRequests(base: string, token: string): void {
  const routed = new WeakSet<XMLHttpRequest>();
  const { open, send } = XMLHttpRequest.prototype;
  XMLHttpRequest.prototype.open = function (method: string, address: string | URL, ...rest: unknown[]) {
    const ours = isRouted(address);
    if (ours) routed.add(this);
    else routed.delete(this);
    // Only the given arguments are passed on: to `open`, an undefined third one isn't the same as none.
    Reflect.apply(open, this, [method, ours ? base + address : address, ...rest]);
  };
  XMLHttpRequest.prototype.send = function (body) {
    if (routed.has(this)) attempt("token header", () => this.setRequestHeader("X-QLM-Token", token));
    send.call(this, body);
  };
}

/** An earlier page has left the boat on its way. This one is about to find it, and can stop it then. */
const isBoatOut = () => ageOf(Number(readJson("qlm-way", asRecord, {}).t)) < STILL_OUT;

/** A page that is needed stays: later requests will be refused too, and try this again. */
async function returnToLogin(): Promise<void> {
  if (isBoatOut() || !(await mayLeaveByItself())) {
    noticeSessionEnd();
    return;
  }
  removeKey("qlm-token");
  location.replace(loginPage());
}

/** The login page opens in the language that was chosen last. */
function rememberLanguage(event: MouseEvent): void {
  const link = event.target instanceof Element ? event.target.closest<HTMLElement>("a[data-lang]") : null;
  if (link?.dataset.lang) writeText("qlm-lang", link.dataset.lang);
}

async function logout(direct: typeof fetch, token: string): Promise<void> {
  if (!mayEnd(texts.start.signOutLater)) return;
  await beginEnd();
  await endSession(token, direct);
  removeKey("qlm-token");
  removeKey("qlm-user");
  await leave(() => location.replace(loginPage()));
}

let startFailed = false;

/** The shell isn't told of a healthy start, and goes back to the content that started last. */
export function reportStartFailure(): void {
  startFailed = true;
}

function confirmStart(): void {
  window.addEventListener("error", noticeFailure, true);
  setTimeout(() => {
    window.removeEventListener("error", noticeFailure, true);
    if (!startFailed) attempt("shell: start confirmed", () => window.AndroidShell?.bootOk?.());
  }, HEALTHY_AFTER);
}

/** Notices of the browser, such as those about late layout, carry no error object; a missing picture is no failure. */
function noticeFailure(event: Event): void {
  const failed = event instanceof ErrorEvent ? event.error : event.target instanceof HTMLScriptElement;
  if (failed) reportStartFailure();
}

function fetchTimeout(): void {
  const request = inPageLanguage(window.fetch.bind(window));
  window.fetch = withTimeLimit(window.QLM_NATIVE ? request : tellingEnd(request), ANSWER_LIMIT);
}

/** Asks the service for its texts in the page's language: the browser's may be another. */
function inPageLanguage(request: typeof fetch): typeof fetch {
  return (address, options) => {
    if (!isRouted(address)) return request(address, options);
    const headers = new Headers(options?.headers);
    headers.set("Accept-Language", texts.lang);
    return request(address, { ...options, headers });
  };
}

/** In a browser the map works without an account too: the page stays, and says what has ended. */
function tellingEnd(request: typeof fetch): typeof fetch {
  return async (address, options) => {
    const answer = await request(address, options);
    if (answer.status === 401 && isRouted(address)) noticeSessionEnd();
    return answer;
  };
}
