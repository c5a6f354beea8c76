/**
 * Joins what two devices of one account have saved. Both are compared with what this device and the account last agreed on:
 * what only one of them changed since then is taken from it, be it a setting, an entry of a list or a field of an entry.
 * Where both changed the same, this device's version stays; what one changed and the other deleted stays as well.
 *
 * Records that were stored by another version of the app, or not yet at all, are compared as the code that owns them reads
 * them: the defaults that it fills in don't count as changes.
 */

import { isRecord } from "../base/store";

/** Values by their names, as they travel: `pins`, `swim`, and the text of each stored setting. */
export type Version = Record<string, unknown>;

/** Whether the joined version is for this device or for the account: some values each of them keeps as it has them. */
export type Side = "device" | "account";

/**
 * Joins one value; `undefined` means that it doesn't exist. When one side has deleted a value, `side` is "deletion" and
 * `there` the agreed value: the result then tells whether the other side has changed it.
 */
export type Join = (base: unknown, here: unknown, there: unknown, side: Side | "deletion") => unknown;

/** Reads a stored record as its owner does when loading it; null for a record that can't be used, which then stays as it is. */
type Reader = (value: unknown) => object | null;

export const whole: Join = (base, here, there) => {
  if (same(here, base)) return there;
  return same(there, base) ? here : (here ?? there);
};

/** For values that differ between devices: each side keeps its own. */
export const own: Join = (base, here, there, side) => {
  if (side === "deletion") return there;
  if (base !== undefined && (here === undefined || there === undefined)) return undefined;
  return side === "device" ? (here ?? there) : (there ?? here);
};

/** For values that the app writes by itself: changing one doesn't prevent its deletion by the other side. */
export const unchosen =
  (join: Join): Join =>
  (base, here, there, side) =>
    side === "deletion" ? there : join(base, here, there, side);

export const largest: Join = (_, here, there) => Math.max(Number(here) || 0, Number(there) || 0);

/** For records that are taken as a whole. `field` isn't compared, because the app computes it from the others. */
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

/**
 * For records that the app writes by itself: the later one counts. A deleted one stays deleted, unless the other side's has
 * a new `subject`.
 */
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

/** Joins lists entry by entry; `nameOf` gives the name that identifies an entry. The account's order comes first. */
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

/** Joins records as their owner reads them. When both sides have one but none was agreed on, the defaults count as agreed. */
export const as =
  (read: Reader, join: Join): Join =>
  (base, here, there, side) => {
    const isNew = base === undefined && here !== undefined && there !== undefined;
    return join(filled(isNew ? {} : base, read), filled(here, read), filled(there, read), side);
  };

const filled = (value: unknown, read: Reader): unknown =>
  isRecord(value) ? { ...value, ...read(value) } : value;

/** Joins values in another shape than the one that they are stored in. */
export const through =
  <Shape>(read: (stored: unknown) => Shape, write: (value: Shape) => unknown, join: Join): Join =>
  (base, here, there, side) =>
    write(join(read(base), read(here), read(there), side) as Shape);

/** Sorts a list by the field `time`, as its owner keeps it: ascending, or the latest first. */
export const keptInOrder = (time: string, direction: 1 | -1) => (entries: unknown) => {
  const timeOf = (entry: unknown) => (isRecord(entry) ? Number(entry[time]) : 0);
  return Array.isArray(entries) ? entries.toSorted((a, b) => direction * (timeOf(a) - timeOf(b))) : entries;
};

/**
 * Joins values that are stored as JSON. A text that can't be read gives way to one that can. Deleting the whole value counts
 * as deleting each of its parts. `settle` applies the owner's rules to the joined value.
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
    // The same content may be written in several ways: an equal text that is stored already stays.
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
  /** Applies rules that hold between the joined values; `known` are this device's version and the account's. */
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
 * What both versions have, as `other` has it. It replaces an agreed version that isn't known any more: compared with it,
 * neither side has deleted anything, and where they differ, `one` has made the change.
 */
export function inBoth(one: Version, other: Version): Version {
  const either = joinAll({}, one, other, "device");
  return joinAll(either, one, other, "device");
}

/**
 * What counts as agreed when a device meets the account's settings for the first time: a new device takes them over, and
 * where both have a setting the account's wins, because it was put there on purpose.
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

/**
 * The account's order. Entries that only this device has stay in front of the same neighbour as here, so that a restored
 * spot keeps its number.
 */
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
