// @vitest-environment happy-dom

import { beforeEach, expect, test } from "vitest";
import { app } from "../app/state";
import { readText, writeText } from "../base/store";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { addScanToPlace, createPlace } from "./create-place";
import { placeMade } from "./news";
import {
  anglersPosition,
  currentPlace,
  dropScanFromPlaces,
  locatePlaceOf,
  Sess,
  savePlaces,
  takeStoredPlaces,
} from "./sess";
import { contentsOf } from "./summary";

let plans = 0;
// Registered once for the whole file. Only the count is reset before each test, so listeners don't
// pile up.
placeMade.also(() => {
  plans++;
});

beforeEach(() => {
  localStorage.clear();
  // Has to follow the clearing: Sess.d is shared by all tests and is emptied only by reading the
  // empty store.
  takeStoredPlaces();
  plans = 0;
  AM.me = null;
  Sess.pos = null;
  Auto.homePt = null;
});

// The limit of 40 m is itself too poor. A missing accuracy and 0 are both falsy, so they skip the
// comparison and the fix is used. The boat's home is set in each case, to take over when the fix
// is refused.
test.each([
  ["a good fix", { acc: 39.9 }, "tablet"],
  ["a fix without accuracy", {}, "tablet"],
  ["a fix of accuracy 0", { acc: 0 }, "tablet"],
  ["a poor fix", { acc: 40 }, "domov"],
])("%s of the tablet: the position is that of the %s", (_, fix, src) => {
  Auto.homePt = { lat: 1, lon: 1 };
  Sess.pos = { lat: 48, lon: 17, ...fix };
  expect(anglersPosition()?.src).toBe(src);
});

test("a place made for the first scan leaves the boat's route alone, a new one drops it", () => {
  addScanToPlace("live:1");
  expect([plans, currentPlace()?.scans]).toEqual([0, ["live:1"]]);
  createPlace();
  expect(plans).toBe(1);
  dropScanFromPlaces("live:1");
  // Reading the store again shows that the removal was saved and not just made in memory. The two
  // empty lists belong to the place made for the scan and to the one from createPlace.
  takeStoredPlaces();
  expect(Sess.d.list.map(({ scans }) => scans)).toEqual([[], []]);
});

test("a place that nobody could locate lies where its first scan was made, and stays there", () => {
  addScanToPlace("live:1");
  expect(currentPlace()?.lat).toBeNull();
  // Only this call changes something. The next one finds a latitude already set, and the last one
  // finds no place that holds its scan.
  locatePlaceOf("live:1", { la: 48.1, lo: 17.2 });
  locatePlaceOf("live:1", { la: 50, lo: 14 });
  locatePlaceOf("live:2", { la: 50, lo: 14 });
  expect(currentPlace()).toMatchObject({ lat: 48.1, lon: 17.2 });
});

// In turn: valid JSON without a store, broken JSON, a list that is no array, and a list whose
// entries aren't usable places.
test.each(["null", "{broken", '{"list":5}', '{"list":[null,{"name":"x"}],"cur":7}'])(
  "the stored text %s is an empty store, and is kept aside",
  (text) => {
    writeText("qlm-sess", text);
    takeStoredPlaces();
    expect(Sess.d.list).toEqual([]);
    expect(currentPlace()).toBeUndefined();
    // Saving overwrites the unreadable text, so it must have been copied to the spare key by then.
    savePlaces();
    expect(readText("qlm-spare-sess")).toBe(text);
  },
);

test("the current place counts every spot that its map shows, also those of a neighbour", () => {
  // The spot lies about 67 m north of the place and carries another id, so a search by the place's
  // own id would miss it. The pins are emptied at the end because beforeEach doesn't do that.
  app.allPins = [{ la: 48.0006, lo: 17, d: 3, note: "", t: 1, s: "other tablet" }];
  createPlace({ at: { lat: 48, lon: 17 } });
  expect(contentsOf(currentPlace()!)[0]).toBe("1 spot");
  app.allPins = [];
});
