/**
 * Joins what the account holds with what this device holds. Both are compared with what they agreed on last, which the device
 * remembers.
 */

import { readPins } from "../app/pin";
import { app } from "../app/state";
import { attempt } from "../base/guard";
import {
  asList,
  asRecord,
  isRecord,
  keepSpare,
  readFlag,
  readJson,
  readText,
  removeKey,
  writeJson,
  writeText,
} from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { writePins } from "../pins/store";
import { placeName, Sess } from "../places/sess";
import { parsed, same } from "./joins";
import { firstBase, inBoth, isSetting, joinVersions, type Version } from "./merge";
import { collectSyncedSettings } from "./synced-settings";

/** What was last agreed with the account, by name; `rev` is the name of the account's version. */
export const BASE = "qlm-sync-base";
/**
 * What else will be agreed once the account has received the version that is being sent, whose name is `as`. The next
 * exchange checks whether it has: the answer may be lost, the page closed, or the same values changed again meanwhile.
 */
export const SENT = "qlm-sync-sent";
const SWITCH = "qlm-xSync";
const PLACES = "qlm-sess";

/** The account's record, as it is read and sent. */
export interface AccountRecord {
  pins: unknown;
  swim: unknown;
  /** Missing until a device has sent some. */
  settings?: Version;
}

export interface AccountState extends AccountRecord {
  /** The name of this version. */
  version: string | null;
  /** The same; null when the service remembers no past ones. */
  rev: string | null;
  /** Whether it was made from the version that this device has read last. */
  goesOn: boolean;
  /** Whether it was made from the version that this device has sent last. */
  hasArrived: boolean;
}

/** What was agreed, when the device has no space to store it. */
let unstoredBase: Version | null = null;

const lastAgreed = () => readJson<Version>(BASE, asRecord, unstoredBase ?? {});

/**
 * Without space for it the stored one is deleted: compared with an outdated one, values from other devices would count as
 * changed here.
 */
function writeBase(agreed: Version): void {
  unstoredBase = writeJson(BASE, agreed) ? null : agreed;
  if (unstoredBase) removeKey(BASE);
}

/** The names by which the service tells whether the account's version goes on from what this device has read and sent. */
export const knownNames = () => ({ known: lastAgreed().rev, sent: readJson<Version>(SENT, asRecord, {}).as });

/** Whether this device's settings are sent to the account. */
export const sendsSettings = () => readFlag(SWITCH, false);

/** Whether the settings are the same here and in the account: this device's switch decides, or the account's if it has none. */
export const sharesSettings = ({ settings }: AccountRecord) =>
  (readText(SWITCH) ?? settings?.[SWITCH]) === "1";

/** Whether the places may hold what other devices of the account have put into them. */
export const arePlacesShared = () => sendsSettings() || PLACES in lastAgreed();

/**
 * Takes over what is new in the account; `changed` names it. `news` is what the account shall hold, null when it does already;
 * `agreed` is what will be agreed once the account has received it.
 */
export function joinWith(account: AccountState) {
  const { pins, swim, settings, rev } = account;
  const isSharing = sharesSettings(account);
  const here = { pins: app.allPins, swim: app.swimSpot, ...(isSharing && collectSyncedSettings()) };
  const there = { pins, swim, ...(isSharing && settings) };
  const last = agreedWith(account);
  const base = baseOf(last, here, there, account.hasArrived);

  const joined = joinVersions(base, here, there, "account");
  const { changed, unstored } = takeOver(base, here, there);
  // Settings that aren't shared now stay agreed, for the time when they are shared again.
  const kept = isSharing ? {} : last;
  writeBase({ ...kept, ...there, ...unstored, ...(rev && { rev }) });
  removeKey(SENT);

  const { pins: joinedPins, swim: joinedSwim, ...joinedSettings } = joined;
  const next = { pins: joinedPins, swim: joinedSwim, settings: isSharing ? joinedSettings : settings };
  return {
    news: same(next, { pins, swim, settings }) ? null : next,
    agreed: { ...kept, ...joined, ...unstored },
    changed,
  };
}

/** Remembers what is being sent, under a new name, which is returned. */
export function noteSent(agreed: Version): string {
  const before = lastAgreed();
  const news = Object.entries(agreed).filter(([name, value]) => !same(value, before[name]));
  const as = Math.random().toString(36).slice(2, 12);
  writeJson(SENT, { ...Object.fromEntries(news), as });
  return as;
}

/**
 * What this device and the account agreed on last. When the operator has restored an older copy of the account, or made it
 * anew, or when it has lost its settings, nothing counts as deleted, and this device's changes win. Without the name of an
 * agreed version the device can't tell whether that has happened: nothing counts as deleted either, but the account's changes
 * win.
 */
function agreedWith({ pins, swim, settings, goesOn }: AccountState): Version {
  const { rev, ...agreed } = lastAgreed();
  const hasLostSettings = SWITCH in agreed && !settings?.[SWITCH];
  if (goesOn && !hasLostSettings) return agreed;
  const there = { pins, swim, ...settings };
  return rev ? inBoth(agreed, there) : inBoth(there, agreed);
}

/** What both versions are compared with: what was agreed last, and what counts as agreed, too. */
function baseOf(last: Version, here: Version, there: Version, hasArrived: boolean): Version {
  const isFirstMeeting = !(SWITCH in last);
  const first = isFirstMeeting ? firstBase(here, there) : {};
  const base: Version = { ...first, pins: [], swim: null, ...last };
  base[PLACES] = withUnnamedPlaces(last[PLACES]);
  // What this device has sent is agreed if the account has received it.
  const { as: _, ...sent } = readJson<Version>(SENT, asRecord, {});
  for (const [name, value] of Object.entries(sent)) {
    if (hasArrived || (name in there && same(there[name], value))) base[name] = value;
  }
  return base;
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
 * Stores what the other devices have changed. `unstored` are the formerly agreed values of those that the device has no space
 * for. They stay agreed, or they would later count as deleted by the user.
 */
function takeOver(base: Version, here: Version, there: Version) {
  const joined = joinVersions(base, here, there, "device");
  const unstored: Version = {};
  const changed: string[] = [];
  for (const name of Object.keys({ ...here, ...there })) {
    if (same(here[name], joined[name])) continue;
    if (store(name, joined[name])) changed.push(name);
    else unstored[name] = base[name];
  }
  if (changed.length) attempt("changed on another device", () => storedChanged(changed.map(keyOf)));
  return { changed, unstored };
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
