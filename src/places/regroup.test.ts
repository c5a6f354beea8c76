// @vitest-environment happy-dom

import { beforeEach, expect, test } from "vitest";
import { app } from "../app/state";
import { readText, writeText } from "../base/store";
import { migrate } from "./regroup";
import { placeById, Sess, takeStoredPlaces } from "./sess";

beforeEach(() => {
  localStorage.clear();
  writeText("qlm-sess", '{"list":[{"id":"s7m0","name":"Peg","lat":40,"lon":17}]}');
  takeStoredPlaces();
});

/** A spot this many metres north of the first one. */
const pin = (metres: number, s?: string) => ({ la: 48 + metres / 110_500, lo: 17, d: 2, t: 7, s });

test.each([
  ["400 m apart: one place", [pin(0), pin(400)], ["s7m1", "s7m1"]],
  ["600 m apart: two places", [pin(0), pin(600)], ["s7m1", "s7m2"]],
  ["in a row: only the first one counts", [pin(0), pin(400), pin(800)], ["s7m1", "s7m1", "s7m2"]],
])("spots without a place, %s", (_, pins, ids) => {
  app.allPins = pins;
  migrate();
  expect(pins.map(({ s }) => s)).toEqual(ids);
  expect(Sess.d.list.map(({ id }) => id)).toEqual(["s7m0", ...new Set(ids)]);
  expect(readText("qlm-pd")).toBe("1");
});

test("a spot of another tablet keeps its place, which is made here under the same id", () => {
  const pins = [pin(0, "s1790000000000"), pin(900, "s1790000000000")];
  app.allPins = pins;
  migrate();
  expect(pins.map(({ s }) => s)).toEqual(["s1790000000000", "s1790000000000"]);
  expect(placeById("s1790000000000")).toMatchObject({ lat: 48, t0: 1_790_000_000_000 });
  expect(readText("qlm-pd")).toBeNull();
});

test("a spot that an earlier version has put aside, into a place that nobody opened, is back at the open one", () => {
  const place = (id: string, t1: number, more = {}) => ({
    id,
    name: id,
    lat: 48,
    lon: 17,
    t0: 5,
    t1,
    ...more,
  });
  const rect = { th: 0, a: [48, 17], b: [48, 17] };
  const list = [
    place("home", 9),
    place("aside", 5, { made: true }),
    place("fished", 6, { made: true }),
    place("drawn", 5, { made: true, rect }),
  ];
  writeText("qlm-sess", JSON.stringify({ list, cur: "home" }));
  takeStoredPlaces();
  const pins = [pin(0, "aside"), pin(9, "fished"), pin(9, "drawn")];
  app.allPins = pins;
  migrate();
  expect(pins.map(({ s }) => s)).toEqual(["home", "fished", "drawn"]);
  expect(app.currentPins).toContain(pins[0]);
  takeStoredPlaces();
  expect(Sess.d.list.map(({ id }) => id)).toEqual(["home", "fished", "drawn"]);
});
