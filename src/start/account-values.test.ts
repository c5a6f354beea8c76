// @vitest-environment happy-dom

import { expect, test } from "vitest";
import type { Side } from "../library/joins";
import { joinVersions } from "../library/merge";
import { readSyncedSettings } from "../library/synced-settings";
import { joinAccountValues } from "./account-values";

// Must run before the first join: joinVersions learns the rules of the single values from this
// registration. It runs once, as the module loads, and all tests below share it.
joinAccountValues();

/**
 * One entry feeds several joins: `older` is the common base, the two `changes` are what the
 * tablets made of it, and `both` is what must come out, whichever tablet joins and whichever side
 * is preferred.
 */
interface Case {
  /** The value as an older version of the app stored it, and as this version stores it again although nobody has changed it. */
  older: unknown;
  /**
   * Loading may fill in fields, as units stored as { len: "m" } come back with temp "C" too. Such
   * an addition must not count as a change, or a tablet that only opened the app would bring back
   * what another has deleted.
   */
  loaded: unknown;
  /** The value after the change of each tablet, and the joined one that both have afterwards. */
  changes: [unknown, unknown];
  /**
   * Lists are sorted on both sides before the comparison, at every depth, so the order of entries
   * written here is free.
   */
  both: unknown;
  /** The value is what the app begins with: each tablet may change it before anything was stored. */
  usual?: true;
}

const HOUR = 3_600_000;
/**
 * Position and time together are the name of a spot in the join. With another note it is still the
 * same spot; with t: 2 it is a second one.
 */
const spot = { la: 48, lo: 17, t: 1 };
const pin = { ...spot, d: 0 };
/**
 * Longitudes alternate 17, 18, 17, so the three corners don't lie on one line and make a real
 * area.
 */
const corners = [48, 48.001, 48.002].map((lat, i) => [lat, 17 + (i % 2)]);
/**
 * All homes share one longitude and differ by latitude. 48 and 48.0003 are about 33 m apart, which
 * must count as one place, and the home set by hand is the one that stays.
 */
const home = (lat: number, t: number, more = {}) => ({ lat, lon: 17, t, ...more });
/**
 * Routes are told apart by their home alone. The route to 47 with the points of route(49) is
 * therefore still the route to 47, changed, while route(48) is another one that joins the list.
 */
const route = (lat: number) => ({ home: { lat, lon: 17 }, pts: [{ lat: lat + 0.001, lon: 17 }] });
/**
 * A mission is joined as a whole by its time: the tablet with 3 hours wins over that with 2, and
 * the loser's `off: 0` is not mixed in.
 */
const mission = { wps: [spot, spot].map(({ la, lo }) => ({ lat: la, lon: lo, action: 0 })), idx: 0, t: HOUR };
const place = { id: "a", name: "a", lat: null, lon: null, t0: 1, t1: 1, scans: [], rect: null };
/**
 * The place after loading: position and last use have been filled in without anybody's choice.
 * These differences from the stored place must not hold up its deletion.
 */
const found = { ...place, lat: 48, lon: 17, t1: 2 };
/**
 * Thirteen numbers, 0 to 12. In the loaded command only 0 to 7 and 12 are left, and `thr` is 5
 * instead of 9; neither may pass for a change by the user.
 */
const twelve = Array.from({ length: 13 }, (_, i) => i);
const word = { id: "w", name: "left", fn: "left", mode: "now", thr: 9 };
const read = { ...word, tpl: [[[0, 1, 2, 3, 4, 5, 6, 7, 12]]], thr: 5, sayText: "", sayOff: false };
/**
 * In the joined value `on` is expected to be false although one tablet has set it to true, whereas
 * `say` and `strict` keep their changes.
 */
const voice = { on: false, live: false, say: false, strict: 1, minp: 25 };
const sonar = { sens: 78, pal: "raymarine", fish: true, fsz: "S", flab: "side", snd: false, hard: true };
/**
 * Has to agree with housePalettes, from which the join fills in the modes that a stored record
 * lacks. A mode with another value here would look like a change that somebody has made.
 */
const palettes = Object.fromEntries(
  ["depth", "relief", "slope", "hard", "type", "mud", "weed", "feed"].map((mode) => [mode, "qlm"]),
);

/**
 * The keys are the names under which a version holds the values. Those with "qlm-" are stored as
 * JSON text, pins as a plain list. The keys also count as known names in the first test.
 */
const cases: Record<string, Case> = {
  pins: {
    older: [spot],
    loaded: [{ ...pin, s: "a" }],
    changes: [
      [{ ...pin, s: "a", note: "oak" }],
      [
        { ...pin, s: "a", k: "zaber" },
        { ...pin, t: 2 },
      ],
    ],
    both: [
      { ...pin, s: "a", note: "oak", k: "zaber" },
      { ...pin, t: 2 },
    ],
  },
  "qlm-sess": {
    older: { list: [{ id: "a", name: "a", t0: 1, t1: 1 }] },
    loaded: { list: [found] },
    changes: [{ list: [{ ...found, name: "bay" }] }, { list: [found, { ...place, id: "b" }] }],
    both: {
      list: [
        { ...found, name: "bay" },
        { ...place, id: "b" },
      ],
    },
  },
  "qlm-lakes": {
    older: { a: "Bay" },
    loaded: { a: "Bay" },
    changes: [{ a: "Oak" }, { a: "Bay", b: "Reed" }],
    both: { a: "Oak", b: "Reed" },
  },
  "qlm-scannames": {
    older: { "live:1": "Bay" },
    loaded: { "live:1": "Bay" },
    changes: [{}, { "live:1": "Bay", "live:2": "Reed" }],
    both: { "live:2": "Reed" },
  },
  "qlm-scanno": { older: { a: 1 }, loaded: { a: 1 }, changes: [{ a: 1, b: 2 }, {}], both: { b: 2 } },
  "qlm-feedlog": {
    older: [{ ...spot, k: "L" }],
    loaded: [{ ...spot, k: "L" }],
    changes: [
      [
        { ...spot, k: "L" },
        { ...spot, k: "R", t: 3 },
      ],
      [{ ...spot, k: "H", t: 2 }],
    ],
    both: [
      { ...spot, k: "H", t: 2 },
      { ...spot, k: "R", t: 3 },
    ],
  },
  "qlm-trips": {
    older: [{ t0: 2, t1: 3, d: 90 }],
    loaded: [{ t0: 2, t1: 3, d: 90 }],
    changes: [[{ t0: 4 }, { t0: 2, t1: 3, d: 90 }], [{ t0: 3 }]],
    both: [{ t0: 4 }, { t0: 3 }],
  },
  "qlm-mileage": {
    older: { m: 5, t: 1 },
    loaded: { m: 5, t: 1, on: null },
    changes: [
      { m: 7, t: 3 },
      { m: 6, t: 2 },
    ],
    both: { m: 7, t: 3 },
  },
  "qlm-zones": {
    older: [{ id: 1, name: "reed", pts: corners }],
    loaded: [{ id: 1, name: "reed", pts: corners }],
    changes: [
      [],
      [
        { id: 1, name: "reed", pts: corners },
        { id: 2, pts: corners },
      ],
    ],
    both: [{ id: 2, pts: corners }],
  },
  "qlm-homes": {
    older: [{ lat: 47, lon: 17 }],
    loaded: [home(47, 0)],
    changes: [
      [home(47, 0), home(48, 5, { byHand: true })],
      [home(48.0003, 6), home(49, 7)],
    ],
    both: [home(48, 5, { byHand: true }), home(49, 7)],
  },
  "qlm-back": {
    older: route(47),
    loaded: route(47),
    changes: [
      { ...route(47), others: [route(48)] },
      { ...route(47), pts: route(49).pts },
    ],
    both: { ...route(47), pts: route(49).pts, others: [route(48)] },
  },
  "qlm-mission": {
    older: mission,
    loaded: { ...mission, off: 0 },
    changes: [
      { ...mission, idx: 1, t: 3 * HOUR },
      { ...mission, off: 0, t: 2 * HOUR },
    ],
    both: { ...mission, idx: 1, t: 3 * HOUR },
  },
  "qlm-voice": {
    older: { cmds: [{ ...word, tpl: [[twelve]] }] },
    loaded: { ...voice, cmds: [read] },
    changes: [
      { ...voice, on: true, strict: 1.25, cmds: [read, { ...read, id: "new" }] },
      { ...voice, say: true, cmds: [{ ...read, fn: "right" }] },
    ],
    both: {
      ...voice,
      say: true,
      strict: 1.25,
      cmds: [
        { ...read, fn: "right" },
        { ...read, id: "new" },
      ],
    },
  },
  "qlm-ann": {
    older: {},
    loaded: { on: false, ev: {} },
    changes: [
      { on: true, ev: { home: { off: true, text: "" } } },
      { on: false, ev: { home: { off: false, text: "Home" }, lost: { off: true, text: "" } } },
    ],
    both: { on: true, ev: { home: { off: true, text: "Home" }, lost: { off: true, text: "" } } },
    usual: true,
  },
  "qlm-units": {
    older: { len: "m" },
    loaded: { len: "m", temp: "C" },
    changes: [
      { len: "ft", temp: "C" },
      { len: "m", temp: "F" },
    ],
    both: { len: "ft", temp: "F" },
    usual: true,
  },
  "qlm-pal": {
    older: { depth: "qlm" },
    loaded: palettes,
    changes: [
      { ...palettes, depth: "warm" },
      { ...palettes, hard: "zc" },
    ],
    both: { ...palettes, depth: "warm", hard: "zc" },
    usual: true,
  },
  "qlm-echo-sm": {
    older: { t: "80", v: "0.7" },
    loaded: { t: 80, v: 0.7, s: 1.5 },
    changes: [
      { t: 100, v: 0.7, s: 1.5 },
      { t: 80, v: 0.7, s: 0.5 },
    ],
    both: { t: 100, v: 0.7, s: 0.5 },
    usual: true,
  },
  "qlm-echo-q": {
    older: { sens: 78 },
    loaded: sonar,
    changes: [
      { ...sonar, fish: false },
      { ...sonar, snd: true },
    ],
    both: { ...sonar, fish: false, snd: true },
    usual: true,
  },
  "qlm-tts": {
    older: { rate: "1" },
    loaded: { voice: "", pitch: 1, rate: 1 },
    changes: [
      { voice: "", pitch: 0.8, rate: 1 },
      { voice: "", pitch: 1, rate: 1.2 },
    ],
    both: { voice: "", pitch: 0.8, rate: 1.2 },
    usual: true,
  },
  "qlm-fwin": {
    older: { a: { open: true } },
    loaded: { a: { open: true } },
    changes: [{ a: { open: false } }, { a: { open: true, x: 5 }, b: { open: true } }],
    both: { a: { open: false, x: 5 }, b: { open: true } },
  },
  "qlm-wizard": {
    older: { step: 1 },
    loaded: { step: 1 },
    changes: [{ step: 1, done: true }, { step: 3 }],
    both: { step: 3, done: true },
  },
  "qlm-hints2": {
    older: { off: true },
    loaded: { off: true, seen: {} },
    changes: [
      { off: false, seen: {} },
      { off: true, seen: { a: 1 } },
    ],
    both: { off: false, seen: { a: 1 } },
    usual: true,
  },
};
// Both names are joined by the same rule, so they share one case. It is added afterwards because
// the literal can't refer to itself.
cases["qlm-lastmis"] = cases["qlm-mission"];
cases["qlm-wx"] = {
  older: { h: 1, t: 1 },
  loaded: { h: 1, t: 1 },
  changes: [
    { h: 3, t: 3 },
    { h: 2, t: 2 },
  ],
  both: { h: 3, t: 3 },
};

/** Values that are one choice or one figure each, and are joined as a whole. */
const single =
  `swim accrl apkold autoup back-mode back-r base batk beam boat-type castR ds-mode ds-raw e2off feedon home-skip
  lowbat lv3d lv3d-mode lvclosed mapctl newapp news-seen night qs rings scanjoin scanload share-cont share-fmt share-nums
  share-title side split theme tone tour tripgap typemode ui xSync`.split(/\s+/);
/** Databases, caches, and what a browser session remembers. */
const others = ["accounts", "app", "lastmap", "podklad", "skeny", "synced", "owners"];

// Collects the names from the source text, asks readSyncedSettings which of them travel, and fails
// for one that has neither a case nor a place in the two lists. A new synchronised value thus
// needs a decision on how it is joined.
test("every value that travels with the account is known here", () => {
  // Vite resolves this call while it transforms the file, so its arguments must stay literals.
  // With "?raw" the files come as text and none of them is run. Tests are left out, or the names
  // written in them would be found as well.
  const files = import.meta.glob(["../**/*.ts", "!../**/*.test.ts"], {
    query: "?raw",
    import: "default",
    eager: true,
  });
  // Only complete names in quotes match. A name put together at run time, with a placeholder after
  // the prefix, is not found.
  const names = Object.values(files).flatMap((text) =>
    [...String(text).matchAll(/["'`](qlm-[\w-]*\w)["'`]/g)].map(([, name]) => name),
  );
  const travelling = Object.keys(
    readSyncedSettings(Object.fromEntries(names.map((name) => [name, ""]))) ?? {},
  );
  const known = new Set([...Object.keys(cases), ...[...single, ...others].map((name) => `qlm-${name}`)]);
  // Guards against an empty success: if the pattern or the paths found nothing, the next
  // expectation would hold without checking anything. Repeated names count each time.
  expect(names.length).toBeGreaterThan(50);
  // Comparing a filtered list with an empty one makes a failure print the names that are missing.
  // A listed name that no longer travels goes unnoticed.
  expect(travelling.filter((name) => !known.has(name))).toEqual([]);
});

/** Sorts all lists: their order depends on which side is the account's, which doesn't matter here. */
const sorted = (value: unknown): unknown =>
  Array.isArray(value)
    ? value.map(sorted).sort((a, b) => (JSON.stringify(a) < JSON.stringify(b) ? -1 : 1))
    : value && typeof value === "object"
      ? Object.fromEntries(Object.entries(value).map(([name, part]) => [name, sorted(part)]))
      : value;

test.each(Object.entries(cases))("%s", (name, { older, loaded, changes, both, usual }) => {
  const isText = name.startsWith("qlm-");
  // Undefined gives a version without the key, which stands for a value that was deleted or never
  // stored.
  const version = (value: unknown) =>
    value === undefined ? {} : { [name]: isText ? JSON.stringify(value) : value };
  // Joins twice, preferring the device and then the account, and returns both results, so that
  // every expectation below covers both sides.
  const joined = (base: unknown, here: unknown, there: unknown) =>
    (["device", "account"] as Side[]).map((side) => {
      const value = joinVersions(version(base), version(here), version(there), side)[name];
      return isText && value !== undefined ? JSON.parse(String(value)) : value;
    });
  const [one, other] = changes;
  // The tablets also swap roles, since the result mustn't depend on who joins first. With two
  // sides this makes four joins for a case, and eight for one with `usual`.
  for (const [here, there] of [changes, [other, one]]) {
    for (const value of joined(older, here, there)) expect(sorted(value)).toEqual(sorted(both));
    if (!usual) continue;
    // Without a stored base the join has to measure both changes against the usual values: feet on
    // one tablet and "F" on the other must give both, not the whole record of one.
    for (const value of joined(undefined, here, there)) expect(sorted(value)).toEqual(sorted(both));
  }
  // A tablet that has only loaded a value overrides neither a change nor a deletion.
  for (const change of changes) expect(joined(loaded, loaded, change)).toEqual([change, change]);
  // A deleted list is stored as an empty one, whereas a record disappears altogether.
  const nothing = Array.isArray(older) ? [] : undefined;
  // One tablet has merely loaded the older value and the other has deleted it: the deletion must
  // win. The next line swaps the two.
  expect(joined(older, loaded, nothing)).toEqual([nothing, nothing]);
  expect(joined(older, nothing, loaded)).toEqual([nothing, nothing]);
});

const bay = { ...found, name: "Bay" };
const made = { ...found, made: true };
/**
 * Another id about 11 m further north, and begun later: when the two become one, "a" is the place
 * that stays.
 */
const twin = { ...made, id: "b", t0: 2, lat: 48.0001 };
/**
 * All these spots share one position, so `t` alone tells them apart; `s` is the id of the place
 * they lie in.
 */
const spotIn = (s: string, t: number) => ({ ...pin, t, s });

// After the title each row gives the places both tablets began with, those of A, those of B, the
// places in which B saves a new spot, and then the expected place names and the place of each
// remaining spot. In the first row the old spot goes with A's deletion, but B's new one in "a"
// brings "Bay" back.
test.each([
  ["one that A deletes stays with the spot that B has saved in it", [bay], [], [bay], ["a"], ["Bay"], ["a"]],
  ["one that A deletes goes when B has saved nothing in it", [bay], [], [bay], [], [], []],
  ["two that the app has made at one spot are one", [], [made], [twin], ["b"], ["a"], ["a"]],
  [
    "one that the angler has made stays beside them",
    [],
    [made],
    [{ ...twin, made: false }],
    ["b"],
    ["a", "a"],
    ["b"],
  ],
])("of the places of two tablets %s", (_, agreed, ofA, ofB, savedByB, names, placesOfSpots) => {
  const version = (list: object[], pins: object[]) => ({
    pins,
    "qlm-sess": JSON.stringify({ list, cur: null }),
  });
  // Every agreed place starts with one spot at time 1. B's own spots get time 2 and so count as
  // new.
  const agreedSpots = agreed.map(({ id }) => spotIn(id, 1));
  const base = version(agreed, agreedSpots);
  // A has no spots in any row: where places were agreed, it has deleted their spots along with
  // them.
  const a = version(ofA, []);
  const b = version(ofB, [...agreedSpots, ...savedByB.map((id) => spotIn(id, 2))]);
  for (const [here, there] of [
    [a, b],
    [b, a],
  ]) {
    for (const side of ["device", "account"] as Side[]) {
      const joined = joinVersions(base, here, there, side);
      const { list } = JSON.parse(String(joined["qlm-sess"]));
      // Nothing is sorted here, so the order of places and spots is checked too.
      expect(list.map(({ name }: { name: string }) => name)).toEqual(names);
      expect((joined.pins as { s: string }[]).map(({ s }) => s)).toEqual(placesOfSpots);
      // Joining again changes nothing.
      expect(joinVersions(joined, joined, joined, side)).toEqual(joined);
    }
  }
});

test("a spot lies in the same place on every tablet that shares them", () => {
  const places = { "qlm-sess": JSON.stringify({ list: [bay, { ...bay, id: "c" }], cur: null }) };
  // The same spot lies in "c" on this tablet and in "a" in the account, and both tablets know both
  // places.
  const [here, there] = ["c", "a"].map((id) => ({ ...places, pins: [spotIn(id, 1)] }));
  for (const side of ["device", "account"] as Side[]) {
    // The account's place must win even when the device is preferred. Otherwise each tablet would
    // keep its own, and neither place could be deleted for good.
    expect(joinVersions(here, here, there, side)).toEqual(there);
  }
});
