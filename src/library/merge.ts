/**
 * Joins what two devices of one account have saved. Both are compared with what this device and the account last agreed
 * on: what only one of them changed since then is taken from it, be it a setting, an entry of a list or a field of an entry.
 * Where both changed the same, this device's version stays; what one changed and the other deleted stays as well.
 */

import { isRecord } from "../base/store";

/** Values by their names, as they travel: `pins`, `swim`, and the text of each stored setting. */
export type Version = Record<string, unknown>;

/** For whom two versions are joined: some things each device keeps its own way, and the account as it has them. */
export type Side = "device" | "account";

/** `undefined` stands for what isn't there. */
type Join = (base: unknown, here: unknown, there: unknown, side: Side) => unknown;

const whole: Join = (base, here, there) => {
  if (same(here, base)) return there;
  return same(there, base) ? here : (here ?? there);
};

const own: Join = (_, here, there, side) => (side === "device" ? (here ?? there) : (there ?? here));

/** Joins records field by field: the named ones in their own way, all others by `rest`. */
const fields =
  (parts: Record<string, Join> = {}, rest = whole): Join =>
  (base, here, there, side) =>
    isRecord(here) && isRecord(there)
      ? joinRecords(parts, rest, isRecord(base) ? base : {}, here, there, side)
      : whole(base, here, there, side);

/** Joins lists whose entries can be told apart by what `nameOf` gives for them. The account's order comes first. */
const list =
  (nameOf: (entry: unknown) => string, join = whole): Join =>
  (base, here, there, side) => {
    if (!Array.isArray(here) || !Array.isArray(there)) return whole(base, here, there, side);
    const before = named(Array.isArray(base) ? base : [], nameOf);
    return [...joinEach(() => join, before, named(here, nameOf), named(there, nameOf), side).values()];
  };

const by =
  (...names: string[]) =>
  (entry: unknown) =>
    isRecord(entry) ? names.map((name) => entry[name]).join() : JSON.stringify(entry);

/** A list that its room keeps in the order of a time: ascending, or the latest first. */
const inOrder =
  (time: string, direction: 1 | -1, join: Join): Join =>
  (...versions) => {
    const joined = join(...versions);
    const timeOf = (entry: unknown) => (isRecord(entry) ? Number(entry[time]) : 0);
    return Array.isArray(joined) ? joined.toSorted((a, b) => direction * (timeOf(a) - timeOf(b))) : joined;
  };

/** Joins what is stored as JSON. A text that can't be read gives way to one that can. */
const json =
  (join: Join): Join =>
  (base, here, there, side) => {
    if (here === undefined || there === undefined) return whole(base, here, there, side);
    const ours = parsed(here);
    const theirs = parsed(there);
    if (theirs === undefined) return here;
    if (ours === undefined) return there;
    const joined = join(parsed(base), ours, theirs, side);
    // The same content may be written in several ways: the text that is there already stays.
    const texts = side === "device" ? [here, there] : [there, here];
    return texts.find((text) => same(parsed(text), joined)) ?? JSON.stringify(joined);
  };

/** What the angler saved. Everything else is a setting. */
const saved: Record<string, Join> = {
  // Without the settings in the account each device has its own places, and puts the pins into them.
  pins: list(by("la", "lo", "t"), fields({ s: own })),
  swim: whole,
  "qlm-sess": json(fields({ list: list(by("id"), fields({ scans: list(String) })), cur: own })),
  "qlm-lakes": json(fields()),
  "qlm-scannames": json(fields()),
  // A scan keeps the number that its angler has got to know.
  "qlm-scanno": json(fields({}, own)),
  "qlm-feedlog": json(inOrder("t", 1, list(by("t", "k", "la", "lo")))),
  "qlm-trips": json(inOrder("t0", -1, list(by("t0")))),
  "qlm-zones": json(list(by("id"))),
  "qlm-homes": json(list(by("lat", "lon", "t"))),
  "qlm-back": json(whole),
  "qlm-voice": json(fields({ cmds: list(by("id")) })),
};

/** Settings that are kept together in one record but don't depend on each other. */
const settings: Record<string, Join> = {
  ...Object.fromEntries(
    ["units", "pal", "echo-sm", "echo-q", "fwin", "tts"].map((name) => [`qlm-${name}`, json(fields())]),
  ),
  "qlm-ann": json(fields({ ev: fields() })),
  "qlm-hints2": json(fields({ seen: fields() })),
};

const joins = { ...saved, ...settings };

export const isSetting = (name: string) => !Object.hasOwn(saved, name);

export const joinVersions = (base: Version, here: Version, there: Version, side: Side): Version =>
  joinRecords(joins, whole, base, here, there, side);

/** What counts as agreed when a device meets the account's settings for the first time: a new device takes them over. */
export const firstBase = (here: Version, there: Version): Version =>
  Object.fromEntries(Object.entries(here).filter(([name]) => isSetting(name) && there[name] !== undefined));

function joinRecords(
  parts: Record<string, Join>,
  rest: Join,
  base: Version,
  here: Version,
  there: Version,
  side: Side,
): Version {
  const joinOf = (name: string) => (Object.hasOwn(parts, name) ? parts[name] : rest);
  const [before, ours, theirs] = [base, here, there].map((version) => new Map(Object.entries(version)));
  return Object.fromEntries(joinEach(joinOf, before, ours, theirs, side));
}

type Entries = Map<string, unknown>;

function joinEach(
  joinOf: (name: string) => Join,
  base: Entries,
  here: Entries,
  there: Entries,
  side: Side,
): Entries {
  const joined: Entries = new Map();
  for (const name of new Set([...there.keys(), ...here.keys()])) {
    const value = joinEntry(joinOf(name), base.get(name), here.get(name), there.get(name), side);
    if (value !== undefined) joined.set(name, value);
  }
  return joined;
}

function joinEntry(join: Join, base: unknown, here: unknown, there: unknown, side: Side): unknown {
  if (here !== undefined && there !== undefined) return join(base, here, there, side);
  const left = here === undefined ? there : here;
  if (left === undefined || base === undefined) return left;
  // One side deleted it. What a device keeps its own way is no change.
  return same(join(base, left, base, "account"), base) ? undefined : left;
}

/** Entries that can't be told apart are counted, so that none of them is lost. */
function named(entries: unknown[], nameOf: (entry: unknown) => string): Entries {
  const found: Entries = new Map();
  for (const entry of entries) {
    let name = nameOf(entry);
    while (found.has(name)) name += "+";
    found.set(name, entry);
  }
  return found;
}

/** `undefined` when it can't be read. */
export function parsed(text: unknown): unknown {
  try {
    return JSON.parse(String(text));
  } catch {
    return undefined;
  }
}

/** Whether two values would be stored alike, whatever the order of their fields. */
export function same(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((entry, i) => same(entry, b[i]));
  }
  if (!isRecord(a) || !isRecord(b)) return false;
  return Object.keys({ ...a, ...b }).every((name) => same(a[name], b[name]));
}
