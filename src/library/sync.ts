/**
 * Keeps the angler's spots and settings alike here and in the account. The account's version is read and joined with this
 * device's; what the account lacks then is sent, and read again, until both agree.
 */

import { sendUnsent } from "../app/leave";
import { readPins } from "../app/pin";
import { changedForAccount, session } from "../app/session";
import { app } from "../app/state";
import { sleep } from "../base/breathe";
import { byId } from "../base/dom";
import { postJson, refusal, ServiceError } from "../base/http";
import { asRecord, isStoreFrozen, readText, removeKey } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { menuOpened } from "../map/drawer";
import { addFeature } from "../map/features";
import { isUsers } from "../places/map-scans";
import {
  type AccountRecord,
  type AccountState,
  BASE,
  joinWith,
  knownNames,
  noteSent,
  sendsSettings,
  sharesSettings,
} from "./agreement";
import { same } from "./joins";
import { isSetting } from "./merge";
import { reloadPage, writeSession } from "./reload";
import { collectSyncedSettings, readSyncedSettings, type Settings } from "./synced-settings";

/** Changes that follow each other this closely are sent together. */
const SETTLED = 400;
/** Controls store their value only after the event that is listened to here. */
const STORED = 50;
const TRY_AGAIN = 60_000;
/** A weak signal takes its time for a hundred kilobytes. */
const LONGEST_EXCHANGE = 2 * 60_000;
const BUSY = 429;
/** Signing out waits no longer than this. Changes that aren't sent by then come back with the next sign-in. */
const FAREWELL = 2000;
/** Before the next try to reload: a question may have been open, or the boat on its way. */
const LEAVE_AGAIN = 1000;
/** Limits how often a page loads again for a new owner, in case the reload doesn't help. */
const MOST_OWNERS = 20;
/** Several devices may be sending at once; each of them needs a turn. */
const ROUNDS = 6;

/** Set once this browser session has read the account's settings: only the first time may they reload the page. */
const MET = "qlm-synced";

/** Whose data this page holds. Another page may sign in somebody else. */
let owner: string | null = null;
let timer = 0;
/** The exchange that is under way. */
let running: Promise<void> | null = null;
let wanted = false;
/** Settings have arrived that the page reads only at its start. */
let outdated = false;
/** The settings here when both agreed last. */
let settled: Settings = {};

export function setUpSync(): void {
  addFeature({ id: "xSync", group: "smartphone", order: 60 });
  menuOpened.also(() => {
    byId<HTMLInputElement>("xSync").checked = sendsSettings();
  });
  sendUnsent.perform(async () => {
    if (session.QLM_SRV) await Promise.race([sendNow(), sleep(FAREWELL)]);
  });
  if (!session.QLM_SRV) return;
  owner = readText("qlm-owner");
  changedForAccount.also(() => later(SETTLED));
  window.addEventListener("online", () => void sync());
  // Meanwhile the other tablet may have been used.
  document.addEventListener("visibilitychange", () => document.hidden || void sync());
  storedChanged.also((keys) => void leaveToNewOwner(keys));
  let touched = 0;
  for (const type of ["input", "change", "click"]) {
    document.addEventListener(type, () => {
      clearTimeout(touched);
      touched = window.setTimeout(pushSettings, STORED);
    });
  }
  void sync();
}

/** Reloads the page when somebody else has signed in on another one: what is saved here would go to their account. */
async function leaveToNewOwner(keys: readonly string[]): Promise<void> {
  const next = keys.includes("qlm-owner") && readText("qlm-owner");
  // The owner is empty while the stored data is being exchanged.
  if (!next || next === owner || (await reloadPage("qlm-owners", MOST_OWNERS))) return;
  setTimeout(leaveToNewOwner, LEAVE_AGAIN, keys);
}

const hasNewSettings = () => sendsSettings() && !same(collectSyncedSettings(), settled);

function pushSettings(): void {
  if (hasNewSettings()) changedForAccount();
}

async function sendNow(): Promise<void> {
  // Up to twice, as an exchange that is under way may have begun before the last change.
  for (let i = 0; i < 2 && (readText("qlm-pd") || readText("qlm-swim-pd") || hasNewSettings()); i++) {
    await sync();
  }
}

function later(pause: number): void {
  clearTimeout(timer);
  timer = window.setTimeout(sync, pause);
}

/** Only one exchange runs at a time. Another one follows when this is called meanwhile. */
function sync(): Promise<void> {
  wanted = running !== null;
  running ??= exchange();
  return running;
}

async function exchange(): Promise<void> {
  const agreed = await agree().catch((error) => {
    console.info("account:", error);
    return false;
  });
  running = null;
  if (!agreed) later(TRY_AGAIN);
  else if (wanted) later(SETTLED);
}

/** False when it must be tried again. */
async function agree(): Promise<boolean> {
  for (let round = 0; round < ROUNDS && navigator.onLine; round++) {
    const before = readText(BASE);
    const account = await readAccount();
    if (isStoreFrozen() || readText("qlm-owner") !== owner) return true;
    // Another page of this browser has made an exchange meanwhile, and the answer may be older than that.
    if (readText(BASE) !== before) continue;
    const { news, agreed, changed } = joinWith(account);
    outdated ||= changed.some(isSetting);
    // A map that the user has put together himself wouldn't come back.
    if (outdated && !app.scans.some(isUsers) && (await reloadPage(MET, 1))) return true;
    if (!outdated && sharesSettings(account)) writeSession(MET, "1");
    if (!news) {
      settled = collectSyncedSettings();
      removeKey("qlm-pd");
      removeKey("qlm-swim-pd");
      return true;
    }
    if (!(await send(news, stateAddress({ rev: account.version, as: noteSent(agreed) })))) return true;
  }
  return false;
}

async function readAccount(): Promise<AccountState> {
  const answer = await fetch(stateAddress(knownNames()), { cache: "no-store" });
  if (!answer.ok) throw await refusal(answer);
  const state = asRecord(await Promise.race([answer.json(), silence()]));
  if (!state) throw new Error("The account's state can't be read.");
  const pins = readPins(state.pins);
  const version = answer.headers.get("X-QLM-Rev");
  const known = answer.headers.get("X-QLM-Known");
  return {
    pins: pins ?? [],
    swim: asRecord(state.swim),
    settings: readSyncedSettings(state.settings) ?? undefined,
    version,
    rev: known && version,
    goesOn: pins !== null && known !== "0",
    hasArrived: answer.headers.get("X-QLM-Arrived") === "1",
  };
}

/** No event tells when the connection is lost in the middle of an answer. */
const silence = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error("The answer has no end.")), LONGEST_EXCHANGE);
  });

/** Names that are missing are left out. */
export function stateAddress(names: Record<string, unknown>): string {
  const given = Object.entries(names).filter(([, value]) => value);
  return `api?${new URLSearchParams([["a", "state"], ...given.map(([name, value]) => [name, String(value)])])}`;
}

/**
 * Returns whether the account must be read again: after a success, and when it was refused because another device has sent
 * something meanwhile (409). Any other refusal would only be repeated: the next change tries again.
 */
async function send(news: AccountRecord, address: string): Promise<boolean> {
  try {
    await postJson(address, news, { signal: AbortSignal.timeout(LONGEST_EXCHANGE) });
  } catch (error) {
    if (!(error instanceof ServiceError) || error.status >= 500 || error.status === BUSY) throw error;
    console.info("account:", error);
    return error.status === 409;
  }
  return true;
}
