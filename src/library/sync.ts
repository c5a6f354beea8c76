/**
 * Keeps the angler's spots and settings alike here and in the account. The account's version is read and joined with this
 * device's; what the account lacks then is sent, and read again, until both agree.
 */

import { sendUnsent } from "../app/leave";
import { readPins } from "../app/pin";
import { changedForAccount, session } from "../app/session";
import { app } from "../app/state";
import { sleep } from "../base/breathe";
import { attempt } from "../base/guard";
import { postJson, refusal, ServiceError } from "../base/http";
import {
  asList,
  asRecord,
  isRecord,
  isStoreFrozen,
  keepSpare,
  readFlag,
  readJson,
  readText,
  removeKey,
  writeJson,
  writeText,
} from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { addFeature } from "../map/features";
import { writePins } from "../pins/store";
import { placeName, Sess } from "../places/sess";
import { firstBase, inBoth, isSetting, joinVersions, parsed, same, type Version } from "./merge";
import { readSession, reloadPage, writeSession } from "./reload";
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

/** What was last agreed with the account, by name; `rev` is the name of the account's version. */
export const BASE = "qlm-sync-base";
/**
 * What else will be agreed once the account has received the version that is being sent, whose name is `as`. The next
 * exchange checks whether it has: the answer may be lost, the page closed, or the same values changed again meanwhile.
 */
export const SENT = "qlm-sync-sent";
const SWITCH = "qlm-xSync";
const PLACES = "qlm-sess";
/** Set once this browser session has read the account's settings: only the first time may they reload the page. */
const MET = "qlm-synced";

interface AccountState {
  /** Null when no device has sent any yet. */
  pins: unknown[] | null;
  swim: unknown;
  settings: Settings | null;
  /** The name of this version; null when the service remembers no past ones. */
  rev: string | null;
  /** Whether it was made from the version that this device has read last. */
  goesOn: boolean;
  /** Whether it was made from the version that this device has sent last. */
  hasArrived: boolean;
}

/** Whose data this page holds. Another page may sign in somebody else. */
let owner: string | null = null;
let timer = 0;
/** The exchange that is under way. */
let running: Promise<void> | null = null;
let wanted = false;
/** Settings have arrived that the page reads only at its start. */
let outdated = false;
/** What was agreed, when the device has no space to store it. */
let homelessBase: Version | null = null;
/** The settings here when both agreed last. */
let settled: Settings = {};

export function setUpSync(): void {
  addFeature({ id: "xSync", group: "smartphone", order: 60 });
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

const hasNewSettings = () => readFlag(SWITCH, false) && !same(collectSyncedSettings(), settled);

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

/** Whether the places may hold what other devices of the account have put into them. */
export const arePlacesShared = () =>
  readFlag(SWITCH, false) || PLACES in readJson<Version>(BASE, asRecord, {});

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
    const { rev } = lastAgreed();
    const { as } = readJson<Version>(SENT, asRecord, {});
    const answer = await fetch(stateAddress({ known: rev, sent: as }), { cache: "no-store" });
    if (!answer.ok) throw await refusal(answer);
    const account = readState(await Promise.race([answer.json(), silence()]), answer.headers);
    if (isStoreFrozen() || readText("qlm-owner") !== owner) return true;
    // Another page of this browser has made an exchange meanwhile, and the answer may be older than that.
    if (readText(BASE) !== before) continue;
    const { news, agreed } = join(account);
    if (outdated && (await reloadPage(MET, 1))) return true;
    if (!news) {
      settled = collectSyncedSettings();
      removeKey("qlm-pd");
      removeKey("qlm-swim-pd");
      return true;
    }
    const name = account.rev && Math.random().toString(36).slice(2, 12);
    writeJson(SENT, {
      ...changedSince(readJson<Version>(BASE, asRecord, {}), agreed),
      ...(name && { as: name }),
    });
    if (!(await send(news, stateAddress({ rev: answer.headers.get("X-QLM-Rev"), as: name })))) return true;
  }
  return false;
}

function stateAddress(names: Record<string, unknown>): string {
  const given = Object.entries(names).filter(([, value]) => value);
  return `api?${new URLSearchParams([["a", "state"], ...given.map(([name, value]) => [name, String(value)])])}`;
}

/** No event tells when the connection is lost in the middle of an answer. */
const silence = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error("The answer has no end.")), LONGEST_EXCHANGE);
  });

const changedSince = (before: Version, agreed: Version): Version =>
  Object.fromEntries(Object.entries(agreed).filter(([name, value]) => !same(value, before[name])));

const lastAgreed = () => readJson<Version>(BASE, asRecord, homelessBase ?? {});

/**
 * Without space for it the stored one is deleted: compared with an outdated one, values from other devices would count as
 * changed here.
 */
function writeBase(agreed: Version): void {
  homelessBase = writeJson(BASE, agreed) ? null : agreed;
  if (homelessBase) removeKey(BASE);
}

/**
 * Returns whether the account must be read again: after a success, and when it was refused because another device has sent
 * something meanwhile (409). Any other refusal would only be repeated: the next change tries again.
 */
async function send(news: Version, address: string): Promise<boolean> {
  try {
    await postJson(address, news, { signal: AbortSignal.timeout(LONGEST_EXCHANGE) });
  } catch (error) {
    if (!(error instanceof ServiceError) || error.status >= 500 || error.status === BUSY) throw error;
    console.info("account:", error);
    return error.status === 409;
  }
  return true;
}

function readState(value: unknown, headers: Headers): AccountState {
  const state = asRecord(value);
  if (!state) throw new Error("The account's state can't be read.");
  const pins = readPins(state.pins);
  const known = headers.get("X-QLM-Known");
  return {
    pins,
    swim: asRecord(state.swim),
    settings: readSyncedSettings(state.settings),
    rev: known && headers.get("X-QLM-Rev"),
    goesOn: pins !== null && known !== "0",
    hasArrived: headers.get("X-QLM-Arrived") === "1",
  };
}

/**
 * What this device and the account agreed on last. When the operator has restored an older copy of the account, or made it
 * anew, nothing counts as deleted, and this device's changes win. Without the name of an agreed version the device can't
 * tell whether that has happened: nothing counts as deleted either, but the account's changes win.
 */
function agreedWith({ pins, swim, settings, goesOn }: AccountState): Version {
  const { rev, ...agreed } = lastAgreed();
  if (goesOn) return agreed;
  const there = { pins: pins ?? [], swim, ...settings };
  return { pins: [], swim: null, ...(rev ? inBoth(agreed, there) : inBoth(there, agreed)) };
}

/**
 * Takes over what is new in the account. `news` is what it then lacks, null when both agree; `agreed` is what will be agreed
 * once the account has received it.
 */
function join(account: AccountState): { news: Version | null; agreed: Version } {
  const { pins: agreedPins, swim: agreedSwim, ...agreedSettings } = agreedWith(account);
  // With the sync turned off here, the account's settings aren't taken over.
  const shared = account.settings?.[SWITCH] === "1" && readText(SWITCH) !== "0";

  const here: Version = { pins: app.allPins, swim: app.swimSpot };
  const there: Version = { pins: account.pins ?? [], swim: account.swim };
  // When nothing was agreed yet: spots that aren't marked as unsent (`qlm-pd`) are known to the account. A full device can't
  // store the mark, and the spot neither.
  const isStored = same(readJson<unknown>("qlm-pins", asList, []), here.pins);
  const first = {
    pins: readText("qlm-pd") || !isStored ? [] : here.pins,
    swim: readText("qlm-swim-pd") ? null : here.swim,
  };
  const base: Version = agreedPins ? { pins: agreedPins, swim: agreedSwim } : first;
  if (shared && account.settings) {
    const settings = collectSyncedSettings();
    Object.assign(here, settings);
    Object.assign(there, account.settings);
    Object.assign(base, SWITCH in agreedSettings ? agreedSettings : firstBase(settings, account.settings));
    base[PLACES] = withUnnamedPlaces(agreedSettings[PLACES]);
  }
  const { as: _, ...sent } = readJson<Version>(SENT, asRecord, {});
  for (const [name, value] of Object.entries(sent)) {
    if (account.hasArrived || (name in there && same(there[name], value))) base[name] = value;
  }
  const joined = joinVersions(base, here, there, "account");
  const homeless = takeOver(base, here, there);
  const untouched = shared ? {} : agreedSettings;
  writeBase({ ...untouched, ...there, ...homeless, ...(account.rev && { rev: account.rev }) });
  removeKey(SENT);
  if (shared && !outdated && readSession(MET) === null) writeSession(MET, "1");

  const { pins, swim, ...joinedSettings } = joined;
  const own = !shared && readFlag(SWITCH, false) ? collectSyncedSettings() : null;
  const settings = shared ? joinedSettings : own ? { ...account.settings, ...own } : account.settings;
  const news = { pins, swim, ...(settings && { settings }) };
  const known = {
    pins: account.pins ?? [],
    swim: account.swim,
    ...(account.settings && { settings: account.settings }),
  };
  return { news: same(news, known) ? null : news, agreed: { ...untouched, ...own, ...joined, ...homeless } };
}

/** Adds places that still have their automatic name to what was agreed, so that a name from another device wins. */
function withUnnamedPlaces(agreed: unknown): unknown {
  const places = asRecord(parsed(agreed)) ?? {};
  const list = asList(places.list) ?? [];
  const known = new Set(list.filter(isRecord).map(({ id }) => id));
  const unnamed = Sess.d.list.filter(({ id, name, t0 }) => !known.has(id) && name === placeName(t0));
  if (!unnamed.length) return agreed;
  return JSON.stringify({ ...places, list: [...list, ...unnamed.map(({ id, name }) => ({ id, name }))] });
}

/**
 * Stores what the other devices have changed. Returns the formerly agreed values of those that the device has no space for.
 * They stay agreed, or they would later count as deleted by the user.
 */
function takeOver(base: Version, here: Version, there: Version): Version {
  const joined = joinVersions(base, here, there, "device");
  const homeless: Version = {};
  const changed: string[] = [];
  for (const name of Object.keys({ ...base, ...here, ...there })) {
    if (same(here[name], joined[name])) continue;
    if (store(name, joined[name])) changed.push(name);
    else homeless[name] = base[name];
  }
  if (changed.length) {
    outdated ||= changed.some(isSetting);
    attempt("changed on another device", () => storedChanged(changed.map(keyOf)));
  }
  return homeless;
}

const keyOf = (name: string) => (name === "pins" || name === "swim" ? `qlm-${name}` : name);

function store(name: string, value: unknown): boolean {
  if (name === "pins") return writePins(readPins(value) ?? []);
  const key = keyOf(name);
  if (value === undefined || value === null) {
    removeKey(key);
    return true;
  }
  if (name === "swim") return writeJson(key, value);
  const readable = isSetting(name) || readJson<unknown>(key, (stored) => stored, null) !== null;
  return (readable || keepSpare(key)) && writeText(key, String(value));
}
