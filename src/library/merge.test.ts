// @vitest-environment happy-dom

import { expect, test } from "vitest";
import { joinAccountValues } from "../start/account-values";
import type { Side } from "./joins";
import { firstBase, joinVersions, type Version } from "./merge";

// Fills the table of joins that `joinVersions` reads. Without it the table is empty, and pins,
// places and names would all be taken whole instead of being joined item by item.
joinAccountValues();

/**
 * All pins share one position and depth, so `t` tells them apart. Two calls with the same `t` and
 * nothing more give pins that are equal in everything.
 */
const pin = (t: number, more = {}) => ({ la: 48, lo: 17, d: 2, t, ...more });
/**
 * Overriding a field by spreading keeps its position among the keys. The JSON text of a place is
 * therefore the same in whatever order a case lists its changes.
 */
const place = (id: string, more = {}) => ({
  ...{ id, lat: 48, lon: 17, t0: 1, t1: 1, name: id, scans: [] as string[], rect: null },
  ...more,
});
const area = { th: 1, a: [48, 17], b: [49, 17] };
/**
 * Settings travel as text, so the record is serialized here, and a join has to parse it and write
 * it again.
 */
const stored = (record: object): Version => ({ "qlm-sess": JSON.stringify(record) });

/** What both tablets agreed on, what each has now, and what both have after one has joined the other's version. */
const cases: [string, Version, Version, Version, Version][] = [
  ["each added a pin", { pins: [] }, { pins: [pin(1)] }, { pins: [pin(2)] }, { pins: [pin(2), pin(1)] }],
  [
    "each deleted another pin",
    { pins: [pin(1), pin(2), pin(3)] },
    { pins: [pin(2), pin(3)] },
    { pins: [pin(1), pin(3)] },
    { pins: [pin(3)] },
  ],
  [
    "one named the pin that the other deleted",
    { pins: [pin(1), pin(2)] },
    { pins: [pin(2)] },
    { pins: [pin(1, { note: "oak" }), pin(2)] },
    { pins: [pin(1, { note: "oak" }), pin(2)] },
  ],
  [
    "one brought a deleted pin back to its position in the list",
    { pins: [pin(1), pin(3)] },
    { pins: [pin(1), pin(2), pin(3)] },
    { pins: [pin(1), pin(3)] },
    { pins: [pin(1), pin(2), pin(3)] },
  ],
  [
    "one named a pin, the other chose its kind",
    { pins: [pin(1)] },
    { pins: [pin(1, { note: "oak" })] },
    { pins: [pin(1, { k: "zaber" })] },
    { pins: [pin(1, { note: "oak", k: "zaber" })] },
  ],
  [
    "pins that can't be told apart",
    { pins: [pin(1)] },
    { pins: [pin(1), pin(1)] },
    { pins: [pin(1)] },
    { pins: [pin(1), pin(1)] },
  ],
  [
    "one moved the swim, the other deleted it",
    { swim: { la: 1, lo: 1 } },
    { swim: null },
    { swim: { la: 2, lo: 2 } },
    { swim: { la: 2, lo: 2 } },
  ],
  [
    "at one place each recorded a scan, one renamed it, the other drew an area",
    stored({ list: [place("a")], cur: "a" }),
    stored({ list: [place("a", { scans: ["live:1"], name: "bay" })], cur: "a" }),
    stored({ list: [place("a", { scans: ["live:2"], rect: area })], cur: "a" }),
    stored({ list: [place("a", { name: "bay", scans: ["live:2", "live:1"], rect: area })], cur: "a" }),
  ],
  [
    "both changed one setting: this tablet's stays; of others whatever one of them changed",
    { "qlm-theme": "dark", "qlm-night": "0", "qlm-base": "sat" },
    { "qlm-theme": "light", "qlm-night": "1", "qlm-base": "sat" },
    { "qlm-theme": "auto", "qlm-night": "0", "qlm-base": "osm" },
    { "qlm-theme": "light", "qlm-night": "1", "qlm-base": "osm" },
  ],
  [
    "one removed a setting, the other left it alone",
    { "qlm-theme": "dark", "qlm-wx": "{}" },
    { "qlm-theme": "dark" },
    { "qlm-theme": "dark", "qlm-wx": "{}" },
    { "qlm-theme": "dark" },
  ],
  [
    "names of two scans",
    { "qlm-scannames": '{"a":"bay","b":"reed"}' },
    { "qlm-scannames": '{"a":"oak","b":"reed"}' },
    { "qlm-scannames": '{"b":"inlet","a":"bay"}' },
    { "qlm-scannames": '{"b":"inlet","a":"oak"}' },
  ],
  [
    "trips, the latest first",
    { "qlm-trips": "[]" },
    { "qlm-trips": '[{"t0":3},{"t0":1}]' },
    { "qlm-trips": '[{"t0":2}]' },
    { "qlm-trips": '[{"t0":3},{"t0":2},{"t0":1}]' },
  ],
  [
    "an unreadable list gives way, on either side",
    { "qlm-zones": "[]", "qlm-homes": "[]" },
    { "qlm-zones": "[{", "qlm-homes": "[1]" },
    { "qlm-zones": "[2]", "qlm-homes": "null]" },
    { "qlm-zones": "[2]", "qlm-homes": "[1]" },
  ],
];

// Additions from `there` come before those from `here`: pins 1 here and 2 there give 2, 1. Trips
// are the exception, as they are sorted by `t0`: 3 and 1 here with 2 there give 3, 2, 1.
test.each(cases)("%s", (_, base, here, there, expected) => {
  // The expected result is the same for both sides, because none of these cases has a value that
  // each tablet keeps its own way.
  for (const side of ["device", "account"] as Side[]) {
    // Stored settings are compared as strings, so the order of keys inside them counts too: the
    // joined scan names keep `b` before `a`, as `there` has them.
    expect(joinVersions(base, here, there, side)).toEqual(expected);
  }
});

test("what each tablet keeps its own way is neither sent nor taken over, and holds up no deletion", () => {
  const base = {
    pins: [pin(1, { s: "a" }), pin(2, { s: "a" })],
    "qlm-scanno": '{"x":1}',
    ...stored({ list: [], cur: "a" }),
  };
  // Only the pins' `s`, the number of `x` and the current place differ from the base, apart from
  // the new entry `y`.
  const here = {
    pins: [pin(1, { s: "b" }), pin(2, { s: "b" })],
    "qlm-scanno": '{"x":2,"y":3}',
    ...stored({ list: [], cur: "b" }),
  };
  // The account has deleted pin 1. Here that pin differs from the base in `s` alone, which must
  // not count as a change; a new note would have kept the pin, as in the cases above.
  const there = { ...base, pins: [pin(2, { s: "a" })] };
  // For the device, its own `s`, numbers and current place stay, and only the deletion arrives.
  expect(joinVersions(base, here, there, "device")).toEqual({ ...here, pins: [pin(2, { s: "b" })] });
  // For the account, `x` stays 1 and the current place stays `a`, while `y` is added because the
  // account has no number for it yet.
  expect(joinVersions(base, here, there, "account")).toEqual({ ...there, "qlm-scanno": '{"x":1,"y":3}' });
});

const announced = (ev: object) => JSON.stringify({ on: true, ev });
/**
 * Two ways home differ in the latitude of their single point only. The test expects one of them
 * entire, not a mixture of both.
 */
const wayHome = (lat: number) => JSON.stringify({ home: { lat: 48, lon: 17 }, pts: [{ lat, lon: 17 }] });

test("a new tablet takes over what the account has, and adds what was saved on it alone", () => {
  const here = {
    "qlm-theme": "dark",
    "qlm-side": "1",
    "qlm-zones": "[1]",
    "qlm-back": wayHome(48.1),
    "qlm-ann": announced({ start: { off: false, text: "Hello" }, stop: { off: true, text: "" } }),
  };
  const there = {
    "qlm-theme": "light",
    "qlm-base": "osm",
    "qlm-zones": "[2]",
    "qlm-back": wayHome(48.2),
    "qlm-ann": announced({ start: { off: false, text: "Ahoy" } }),
  };
  // The base takes this tablet's `dark`, so `light` looks like the only change and wins. Zone 1
  // must not count as agreed, or its absence from the account would delete it; the result is
  // `[2,1]`. The same goes for the `stop` announcement, which only this tablet has.
  expect(joinVersions(firstBase(here, there), here, there, "device")).toEqual({
    "qlm-theme": "light",
    "qlm-side": "1",
    "qlm-base": "osm",
    "qlm-zones": "[2,1]",
    "qlm-back": wayHome(48.2),
    "qlm-ann": announced({ start: { off: false, text: "Ahoy" }, stop: { off: true, text: "" } }),
  });
});
