// @vitest-environment happy-dom
import { beforeEach, expect, test } from "vitest";
import { readText, writeText } from "../base/store";
import { awayText, lakeHere, listLakes, nameLake, passLakeName } from "./lakes";
import { Sess } from "./sess";

/** A place this many kilometres north of the first one. */
const place = (id: string, north: number | null, t0: number, scans: string[] = []) => ({
  id,
  name: id,
  lat: north === null ? null : 48 + north / 110.5,
  lon: 17,
  t0,
  t1: t0,
  scans,
  rect: null,
});

// The newest place stands first, so the order by age has to come from t0. "b" is 1.4 km from "a"
// and joins it; "c" is 1.4 km from "b" but 2.8 km from "a", and so begins a lake of its own. A
// place without a position belongs to none.
beforeEach(() => {
  localStorage.clear();
  Sess.pos = null;
  Sess.d = {
    list: [
      place("c", 2.8, 3),
      place("a", 0, 1, ["live:1"]),
      place("b", 1.4, 2, ["live:1", "live:2"]),
      place("nowhere", null, 0),
    ],
    cur: null,
  };
});

test("a lake lies where its first place is; it is numbered by age and listed by distance", () => {
  const shown = () => listLakes().map(({ name, sess, dist }) => [name, sess.map(({ id }) => id), dist]);
  expect(shown()).toEqual([
    ["Lake 1", ["a", "b"], Number.NaN],
    ["Lake 2", ["c"], Number.NaN],
  ]);
  expect(lakeHere()).toBeNull();

  // "c" lies at 2.8 km, so 1 km away. The middle of "a" and "b" is at 0.7 km, which leaves 3.1 km.
  Sess.pos = { lat: 48 + 3.8 / 110.5, lon: 17 };
  expect(shown()).toEqual([
    ["Lake 2", ["c"], expect.closeTo(1)],
    ["Lake 1", ["a", "b"], expect.closeTo(3.1)],
  ]);
  // "live:1" is listed by both places but counts once, hence 2 scans.
  expect([lakeHere()?.key, listLakes()[1].latest.id, listLakes()[1].scansN]).toEqual(["c", "b", 2]);
});

test("a lake keeps its name with its first place, also beside names that can't be read", () => {
  writeText("qlm-lakes", '{"c":5,"gone":"Old lake"}');
  nameLake("a", "Carp lake");
  expect(listLakes().map(({ name }) => name)).toEqual(["Carp lake", "Lake 2"]);
  // The number stored for "c" is dropped when the names are written again, while the name of a
  // place that isn't in the list stays.
  expect(readText("qlm-lakes")).toBe('{"gone":"Old lake","a":"Carp lake"}');
});

test("a lake keeps its name when an older place joins, and when the one that it was given to is deleted", () => {
  // The name must pass on first: passLakeName finds the lake through the place that leaves.
  const remove = (id: string) => {
    passLakeName(id);
    Sess.d.list = Sess.d.list.filter((other) => other.id !== id);
  };
  nameLake("a", "Carp lake");
  // Made before "a" and 0.5 km from it, this place becomes the lake's first and its key. It has no
  // name yet, so that of "a" is found next.
  Sess.d.list.push(place("older", 0.5, 0));
  expect(listLakes()[0]).toMatchObject({ key: "older", name: "Carp lake" });
  nameLake("older", "Big lake");
  // "Big lake" passes from "older" to "a", where it replaces "Carp lake", and from there to "b".
  for (const id of ["older", "a"]) remove(id);
  expect(listLakes()[0]).toMatchObject({ key: "b", name: "Big lake" });
});

test.each([
  [0, "0 m"],
  [0.95, "950 m"],
  [0.9996, "1000 m"],
  [1, "1,0 km"],
  [2.46, "2,5 km"],
  [9.96, "10,0 km"],
  [12.5, "13 km"],
  [Number.NaN, ""],
])("%f km reads %s", (km, text) => {
  expect(awayText(km)).toBe(text);
});
