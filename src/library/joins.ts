/**
 * How two versions of one value become one. Each way compares both with the value on which this device and the account agreed
 * last: what only one side has changed since then is taken from it. Where both changed the same, this device's version stays;
 * what one changed and the other deleted stays as well.
 */

import { asRecord, isRecord } from "../base/store";

/** Whom the joined value is for: some values each side keeps as it has them. */
export type Side = "device" | "account";

/**
 * Joins one value; `undefined` means that it doesn't exist. `base` is the agreed one, `here` this device's, `there` the
 * account's. For the side "neither", values that no angler has chosen stay as they are `there`.
 */
export type Join = (base: unknown, here: unknown, there: unknown, side: Side | "neither") => unknown;

/** Reads a stored record as its owner does when loading it; null for a record that can't be used, which then stays as it is. */
type Reader = (value: unknown) => object | null;

export const whole: Join = (base, here, there) => {
  if (same(here, base)) return there;
  return same(there, base) ? here : (here ?? there);
};

/** For values that the app writes by itself: changing one doesn't prevent its deletion by the other side. */
export const unchosen =
  (join: Join): Join =>
  (base, here, there, side) =>
    side === "neither" ? there : join(base, here, there, side);

/** For values that differ between devices: each side keeps its own. */
export const own = unchosen((base, here, there, side) => {
  const isDeleted = base !== undefined && (here === undefined || there === undefined);
  if (isDeleted) return undefined;
  return side === "device" ? (here ?? there) : (there ?? here);
});

export const largest: Join = (_, here, there) => Math.max(Number(here) || 0, Number(there) || 0);

/** For records that are taken as a whole. `field` isn't compared, because the app computes it from the others. */
export const but =
  (field: string): Join =>
  (base, here, there, side) => {
    const [before, ours, theirs] = [base, here, there].map((value) =>
      isRecord(value) ? { ...value, [field]: undefined } : value,
    );
    if (same(ours, theirs)) return side === "device" ? here : there;
    return whole(before, ours, theirs, side) === ours ? here : there;
  };

/**
 * For records that the app writes by itself: where both sides have written one, the later one counts. A deleted one stays
 * deleted, unless the other side's has a new `subject`.
 */
export const latest =
  (subject: string): Join =>
  (base, here, there, side) => {
    if (!isRecord(here) || !isRecord(there)) return whole(base, here, there, side);
    const isGone = (record: object) => !Object.keys(record).length;
    if (isGone(here) || isGone(there)) {
      const left = isGone(here) ? there : here;
      return same(left[subject], asRecord(base)?.[subject]) ? {} : left;
    }
    const isLater = Number(there.t) > Number(here.t);
    return isLater && !same(there, base) ? there : whole(base, here, there, side);
  };

/** Joins records field by field: the named ones in their own way, all others by `rest`. */
export const fields =
  (parts: Record<string, Join> = {}, rest = whole): Join =>
  (base, here, there, side) => {
    const before = asRecord(base) ?? {};
    if (isRecord(here) && isRecord(there)) return joinRecords(parts, rest, before, here, there, side);
    const left = here ?? there;
    if (base === undefined || !isRecord(left)) return whole(base, here, there, side);
    // One side has deleted the record: it stays if an angler has changed it on the other.
    const chosen = joinRecords(parts, rest, before, left, before, "neither");
    return same(chosen, before) ? undefined : left;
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

/**
 * Joins records as their owner reads them, so that the defaults that it fills in don't count as changes. When both sides have
 * a record but none was agreed on, the defaults count as agreed.
 */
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
 * Joins values that are stored as JSON. Deleting the whole value counts as deleting each of its parts. `settle` applies the
 * owner's rules to the joined value.
 */
export const json =
  (join: Join, settle = (joined: unknown) => joined): Join =>
  (base, here, there, side) => {
    const isAdded = base === undefined && (here === undefined || there === undefined);
    if (here === there || isAdded) return here ?? there;
    const isBroken = (text: unknown) => text !== undefined && parsed(text) === undefined;
    if (isBroken(here) || isBroken(there)) {
      const readable = [here, there].find((text) => parsed(text) !== undefined);
      return readable ?? whole(base, here, there, side);
    }

    const [before, ours, theirs] = [base, here, there].map(parsed);
    const nothing = Array.isArray(ours ?? theirs) ? [] : {};
    const joined = settle(join(before, ours ?? nothing, theirs ?? nothing, side));
    // The same content may be written in several ways: a text that has it already stays.
    const isJoined = (value: unknown) => same(join(value, value, value, side), joined);
    if ((here === undefined || there === undefined) && isJoined(nothing)) return undefined;
    const texts = side === "device" ? [here, there] : [there, here];
    return texts.find((text) => text !== undefined && isJoined(parsed(text))) ?? JSON.stringify(joined);
  };

/** Joins each field by its own way in `parts`, or by `rest`. */
export function joinRecords(
  parts: Readonly<Record<string, Join>>,
  rest: Join,
  base: Record<string, unknown>,
  here: Record<string, unknown>,
  there: Record<string, unknown>,
  side: Side | "neither",
): Record<string, unknown> {
  const joinOf = (name: string) => (Object.hasOwn(parts, name) ? parts[name] : rest);
  const [before, ours, theirs] = [base, here, there].map((record) => new Map(Object.entries(record)));
  return Object.fromEntries(joinEach(joinOf, before, ours, theirs, side));
}

type Entries = Map<string, unknown>;

function joinEach(
  joinOf: (name: string) => Join,
  base: Entries,
  here: Entries,
  there: Entries,
  side: Side | "neither",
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
