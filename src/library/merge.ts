/**
 * Joins what two devices of one account have saved. Both are compared with what this device and the account last agreed
 * on: what only one of them changed since then is taken from it, be it a setting, an entry of a list or a field of an entry.
 * Where both changed the same, this device's version stays; what one changed and the other deleted stays as well.
 *
 * What was stored by another version of the app, or not yet at all, is compared as its room reads it: what a room fills in
 * is nobody's choice.
 */

import { isRecord } from "../base/store";

/** Values by their names, as they travel: `pins`, `swim`, and the text of each stored setting. */
export type Version = Record<string, unknown>;

/** For whom two versions are joined: some things each device keeps its own way, and the account as it has them. */
export type Side = "device" | "account";

/**
 * `undefined` stands for what isn't there. Whether something was changed at all, for what the other side has deleted, is
 * asked as "deletion", with the agreed version as the other one.
 */
export type Join = (base: unknown, here: unknown, there: unknown, side: Side | "deletion") => unknown;

/** What a room makes of a stored record, as it does when it loads it; null for what it can't use, which then stays as it is. */
type Reader = (value: unknown) => object | null;

export const whole: Join = (base, here, there) => {
  if (same(here, base)) return there;
  return same(there, base) ? here : (here ?? there);
};

/** Each device keeps it its own way. */
export const own: Join = (base, here, there, side) => {
  if (side === "deletion") return there;
  if (base !== undefined && (here === undefined || there === undefined)) return undefined;
  return side === "device" ? (here ?? there) : (there ?? here);
};

/** The app writes it by itself: that holds up no deletion. */
export const unchosen =
  (join: Join): Join =>
  (base, here, there, side) =>
    side === "deletion" ? there : join(base, here, there, side);

export const largest: Join = (_, here, there) => Math.max(Number(here) || 0, Number(there) || 0);

/** A record that belongs together, but for a field that the app works out of the others. */
export const but =
  (field: string): Join =>
  (base, here, there, side) => {
    const [before, ours, theirs] = [base, here, there].map((value) =>
      isRecord(value) ? { ...value, [field]: undefined } : value,
    );
    if (same(ours, theirs)) return side === "device" ? here : there;
    if (same(ours, before)) return there;
    return same(theirs, before) ? here : (here ?? there);
  };

/** A record that the app writes by itself: the later one counts. Once deleted it stays so, unless its `subject` is another. */
export const latest =
  (subject: string): Join =>
  (base, here, there) => {
    if (!isRecord(here) || !isRecord(there)) return whole(base, here, there, "device");
    const left = [here, there].find((_, i, all) => !Object.keys(all[1 - i]).length);
    if (left) return isRecord(base) && same(left[subject], base[subject]) ? {} : left;
    if (same(here, base) || same(there, base)) return whole(base, here, there, "device");
    return Number(there.t) > Number(here.t) ? there : here;
  };

/** Joins records field by field: the named ones in their own way, all others by `rest`. */
export const fields =
  (parts: Record<string, Join> = {}, rest = whole): Join =>
  (base, here, there, side) => {
    const before = isRecord(base) ? base : {};
    if (isRecord(here) && isRecord(there)) return joinRecords(parts, rest, before, here, there, side);
    const left = here ?? there;
    if (base === undefined || !isRecord(left)) return whole(base, here, there, side);
    return same(joinRecords(parts, rest, before, left, before, "deletion"), before) ? undefined : left;
  };

/** Joins lists whose entries can be told apart by what `nameOf` gives for them. The account's order comes first. */
export const list =
  (nameOf: (entry: unknown) => string, join = whole, read: Reader = () => null): Join =>
  (base, here, there, side) => {
    if (!Array.isArray(here) || !Array.isArray(there)) return whole(base, here, there, side);
    const [before, ours, theirs] = [base, here, there].map((entries) =>
      named(Array.isArray(entries) ? entries.map((entry) => filled(entry, read)) : [], nameOf),
    );
    return [...joinEach(() => join, before, ours, theirs, side).values()];
  };

export const by =
  (...names: string[]) =>
  (entry: unknown) =>
    isRecord(entry) ? names.map((name) => entry[name]).join() : JSON.stringify(entry);

/** Joins records as their room reads them. Where both have one that was never agreed on, they began with its usual values. */
export const as =
  (read: Reader, join: Join): Join =>
  (base, here, there, side) => {
    const isNew = base === undefined && here !== undefined && there !== undefined;
    return join(filled(isNew ? {} : base, read), filled(here, read), filled(there, read), side);
  };

const filled = (value: unknown, read: Reader): unknown =>
  isRecord(value) ? { ...value, ...read(value) } : value;

/** Joins what is kept as another shape than it is stored in. */
export const through =
  <Shape>(read: (stored: unknown) => Shape, write: (value: Shape) => unknown, join: Join): Join =>
  (base, here, there, side) =>
    write(join(read(base), read(here), read(there), side) as Shape);

/** A list that its room keeps in the order of a time: ascending, or the latest first. */
export const keptInOrder = (time: string, direction: 1 | -1) => (entries: unknown) => {
  const timeOf = (entry: unknown) => (isRecord(entry) ? Number(entry[time]) : 0);
  return Array.isArray(entries) ? entries.toSorted((a, b) => direction * (timeOf(a) - timeOf(b))) : entries;
};

/**
 * Joins what is stored as JSON. A text that can't be read gives way to one that can. Who deletes the whole deletes each of
 * its parts. `settle` is the room's own rule for what may stand beside each other.
 */
export const json =
  (join: Join, settle = (joined: unknown) => joined): Join =>
  (base, here, there, side) => {
    if (here === there || (base === undefined && (here === undefined || there === undefined))) {
      return here ?? there;
    }
    const [before, ours, theirs] = [base, here, there].map(parsed);
    if (here !== undefined && ours === undefined) return there ?? whole(base, here, there, side);
    if (there !== undefined && theirs === undefined) return here ?? there;
    const nothing = Array.isArray(ours ?? theirs) ? [] : {};
    const joined = settle(join(before, ours ?? nothing, theirs ?? nothing, side));
    // The same content may be written in several ways: what is there already stays.
    const isJoined = (value: unknown) => same(join(value, value, value, side), joined);
    if ((here === undefined || there === undefined) && isJoined(nothing)) return undefined;
    const [first, second] = side === "device" ? [ours, theirs] : [theirs, ours];
    if (first !== undefined && isJoined(first)) return side === "device" ? here : there;
    if (second !== undefined && isJoined(second)) return side === "device" ? there : here;
    return JSON.stringify(joined);
  };

/** How each value of the account is joined, by its name; one without an entry is taken whole. */
export interface Joins {
  /** What the angler saved. */
  saved: Readonly<Record<string, Join>>;
  /** Settings that are kept together in one record but don't depend on each other. */
  settings: Readonly<Record<string, Join>>;
  /** What must hold between the joined values; `known` are this device's version and the account's. */
  settle?: (joined: Version, known: readonly [here: Version, there: Version]) => Version;
}

let joins: Joins = { saved: {}, settings: {} };

export function useJoins(table: Joins): void {
  joins = table;
}

export const isSetting = (name: string) => !Object.hasOwn(joins.saved, name);

export function joinVersions(base: Version, here: Version, there: Version, side: Side): Version {
  const joined = joinAll(base, here, there, side);
  return joins.settle?.(joined, [here, there]) ?? joined;
}

const joinAll = (base: Version, here: Version, there: Version, side: Side): Version =>
  joinRecords({ ...joins.saved, ...joins.settings }, whole, base, here, there, side);

/**
 * What both versions have, as `other` has it. It stands for what was agreed where nobody knows that any more: then neither of
 * them has deleted anything, and where they differ `one` has changed it.
 */
export function inBoth(one: Version, other: Version): Version {
  const either = joinAll({}, one, other, "device");
  return joinAll(either, one, other, "device");
}

/**
 * What counts as agreed when a device meets the account's settings for the first time: a new device takes them over, and of what
 * both have saved the account's stays. It was put there on purpose.
 */
export const firstBase = (here: Version, there: Version): Version => ({
  ...inBoth(there, here),
  ...Object.fromEntries(
    Object.entries(here).filter(([name]) => isSetting(name) && there[name] !== undefined),
  ),
});

function joinRecords(
  parts: Readonly<Record<string, Join>>,
  rest: Join,
  base: Version,
  here: Version,
  there: Version,
  side: Side | "deletion",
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
  side: Side | "deletion",
): Entries {
  const joined: Entries = new Map();
  for (const name of namesInOrder(there, here)) {
    const value = joinOf(name)(base.get(name), here.get(name), there.get(name), side);
    if (value !== undefined) joined.set(name, value);
  }
  return joined;
}

/** What only this device has stays in front of what it stands before here: a spot that was brought back keeps its number. */
function namesInOrder(there: Entries, here: Entries): string[] {
  const before = new Map<string, string[]>();
  let own: string[] = [];
  for (const name of here.keys()) {
    if (there.has(name)) {
      before.set(name, own);
      own = [];
    } else own.push(name);
  }
  return [...[...there.keys()].flatMap((name) => [...(before.get(name) ?? []), name]), ...own];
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
