/** Joins all that two devices of one account have saved, each value in the way that its owner has chosen for it. */

import { type Join, joinRecords, type Side, whole } from "./joins";

/** Values by their names, as they travel: `pins`, `swim`, and the text of each stored setting. */
export type Version = Record<string, unknown>;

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
  // Compared with all that either has, what only one of them has counts as deleted by the other.
  return joinAll(either, one, other, "device");
}

/**
 * What counts as agreed when a device meets the account's settings for the first time: a new device takes them over, and
 * where both have a setting the account's wins, because it was put there on purpose.
 */
export function firstBase(here: Version, there: Version): Version {
  const settings = Object.entries(here).filter(([name]) => isSetting(name) && there[name] !== undefined);
  return { ...inBoth(there, here), ...Object.fromEntries(settings) };
}
