// @vitest-environment happy-dom

import { beforeEach, expect, test } from "vitest";
import { notices } from "../app/message";
import type { Pin } from "../app/pin";
import { app, loadState } from "../app/state";
import { Tablet } from "../app/tablet";
import { render } from "../base/dom";
import { readText, writeText } from "../base/store";
import { followStoredChanges } from "../base/stored-changes";
import { Live } from "../boat/live";
import { createPlace } from "../places/create-place";
import { currentPlace, takeStoredPlaces } from "../places/sess";
import { depthAt } from "../scan/grid";
import { testGrid } from "../scan/testing";
import { followSpots } from "./changed-elsewhere";
import { addPin, deletePin, pinDepthAt, removePin, savePins } from "./store";

/**
 * The fields in `more` are spread last and so replace the defaults. Most tests tell their pins
 * apart by latitude alone.
 */
const pin = (la: number, more: Partial<Pin> = {}): Pin => ({ la, lo: 17, d: 2, note: "", ...more });
const stored = () => JSON.parse(readText("qlm-pins") ?? "[]");

/**
 * Stands for a new start of the app: places and pins are read from the storage again, so whatever
 * was only in memory is gone.
 */
function start(): void {
  takeStoredPlaces();
  loadState();
}

// The modules keep their state between tests, so the storage is emptied first and the state then
// read anew from it.
beforeEach(() => {
  localStorage.clear();
  app.grid = null;
  Tablet.fix = { lat: 48, lon: 17 };
  start();
});

test("the first pin makes a place where the angler is, and is still there after the next start", () => {
  expect(addPin(pin(48.001))).toBe(true);
  const place = currentPlace();
  expect(place).toMatchObject({ lat: 48, lon: 17 });
  // Saving has written the id of the new place into the pin's `s`.
  expect(stored()).toEqual([{ la: 48.001, lo: 17, d: 2, note: "", s: place?.id }]);
  start();
  expect(app.currentPins.map(({ la }) => la)).toEqual([48.001]);
});

test("while nobody knows where the angler is, the first pin makes a place where it lies", () => {
  Tablet.fix = null;
  addPin(pin(50));
  // Without a position the next start would look for no scans there.
  expect(currentPlace()).toMatchObject({ lat: 50, lon: 17 });
});

test("a pin at a lake far away belongs to the open place, and shows at that lake, too", () => {
  const home = createPlace();
  addPin(pin(50));
  start();
  expect([stored()[0].s, app.currentPins.length]).toEqual([home, 1]);
  // The new place lies about half a kilometre from the pin. The pin shows there although its `s`
  // still names the first place.
  createPlace({ at: { lat: 50.005, lon: 17 } });
  expect(app.currentPins).toEqual(stored());
});

test("a pin taken out of the list is gone; pins of other places stay, in front and in their order", () => {
  writeText("qlm-sess", JSON.stringify({ list: [{ id: "here", lat: 48, lon: 17 }], cur: "here" }));
  writeText("qlm-pins", JSON.stringify([pin(48, { s: "here" }), pin(50, { s: "b" }), pin(51, { s: "a" })]));
  start();
  // Works because `start` has filled the current list with these very objects; `removePin` looks
  // for the object, not for equal values.
  removePin(app.currentPins[0]);
  addPin(pin(48.001));
  // `storePins` puts the pins of other places first, in their old order, and appends the current
  // list.
  expect(stored().map(({ la, s }: Pin) => [la, s])).toEqual([
    [50, "b"],
    [51, "a"],
    [48.001, "here"],
  ]);
});

test("deleted pins come back one by one to their places in the list, each by its name, with all that they held", () => {
  render(notices(), document.body);
  for (const la of [48, 48.001, 48.002]) addPin(pin(la, { note: `${la}` }));
  const before = stored();
  // The higher index goes first, so the second deletion still finds its pin at index 0. The names
  // are fixed at deletion: "2. 48.001", then "1. 48".
  for (const i of [1, 0]) deletePin(app.currentPins[i]);
  expect(stored()).toHaveLength(1);
  // The undo runs backwards, the latest deletion first. Each pin then returns to the index it had
  // when it was deleted, which restores the old order.
  for (const name of ["1. 48", "2. 48.001"]) {
    const message = document.getElementById("err")!;
    expect(message.textContent).toContain(`${name}.`);
    message.querySelector("button")!.click();
  }
  expect(stored()).toEqual(before);
  expect(document.getElementById("err")!.hidden).toBe(true);
});

test("a deleted pin comes back to its own place, though another one is open by now", () => {
  render(notices(), document.body);
  addPin(pin(48));
  const home = currentPlace()!;
  deletePin(app.currentPins[0]);
  // Another place is current now, and the pin is too far from it to show there. The undo must
  // therefore put it into the list of all places and not into the current one.
  createPlace({ at: { lat: 50, lon: 17 } });
  document.querySelector<HTMLElement>("#err button")!.click();
  expect(app.currentPins).toEqual([]);
  expect(stored()).toMatchObject([{ la: 48, s: home.id }]);
});

test("what can't be read is kept aside before the first save, and unknown fields of a pin stay", () => {
  // Broken JSON gives no list although there is a text, so the raw text has to be kept before it
  // is overwritten.
  writeText("qlm-pins", '{"broken');
  start();
  addPin(pin(48));
  expect(readText("qlm-spare-pins")).toBe('{"broken');

  // One of three entries can be read as a pin. The differing counts make `writePins` keep the
  // whole text aside, under a second key, so that the first spare isn't lost.
  const mixed = JSON.stringify([{ la: 48, lo: 17, colour: "red" }, { la: "x" }, null]);
  writeText("qlm-pins", mixed);
  start();
  savePins();
  expect(stored()).toMatchObject([{ la: 48, colour: "red" }]);
  expect(readText("qlm-spare-pins-2")).toBe(mixed);
});

test("a pin saved in another page of the app survives the next save in this one", () => {
  document.body.innerHTML = '<div id="mpop"></div>';
  followStoredChanges();
  followSpots();
  addPin(pin(48));
  // Written past the store, as another page would do it: this page's lists don't know of the pin
  // at 49 yet.
  writeText("qlm-pins", JSON.stringify([...stored(), pin(49, { s: currentPlace()?.id })]));
  // Browsers send this event only to the other pages, so the test has to raise it itself. Without
  // taking the change over, the next save would write the older list and lose that pin.
  window.dispatchEvent(new StorageEvent("storage", { key: "qlm-pins" }));
  addPin(pin(50));
  expect(stored().map(({ la }: Pin) => la)).toEqual([48, 49, 50]);
});

test("new water has the depth that the boat has just measured there", () => {
  // Three positions, each one metre east of the last; dividing by `kx` turns metres into degrees
  // of longitude.
  const depths = () => [0, 1, 2].map((x) => pinDepthAt(48, 17 + x / testGrid(1, 1, () => 0).kx));
  app.grid = testGrid(2, 1, () => 1.234);
  // 1.234 is rounded to 1.23, and the third position lies outside the grid of two cells, which
  // gives 0.
  expect(depths()).toEqual([1.23, 1.23, 0]);
  // The boat's grid has no value in its first cell, so the depth of the scanned grid still counts
  // there; elsewhere the boat's 4 wins.
  Live.S2 = testGrid(3, 1, (i) => (i ? 4 : Number.NaN));
  expect(depths()).toEqual([1.23, 4, 4]);
  // `beforeEach` doesn't reset this one, and it would change the depths in later tests.
  Live.S2 = null;
});

test("the depth is that of the nearest cell; halves go up", () => {
  // Each depth names its cell: 11 is column 1 in row 1. So (1.4, 1.4) must give 11 and -0.499
  // still column 0, while 2.51 rounds to column 3, beyond the last one.
  const grid = testGrid(3, 3, (i, j) => i + 10 * j);
  const at = (x: number, y: number) => depthAt(grid, x, y);
  expect([at(1.4, 1.4), at(-0.499, 0), at(2.51, 0)]).toEqual([11, 0, Number.NaN]);
});
