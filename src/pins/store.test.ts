// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { notices } from "../app/message";
import type { Pin } from "../app/pin";
import { app, loadState } from "../app/state";
import { Tablet } from "../app/tablet";
import { render } from "../base/dom";
import { readText, writeText } from "../base/store";
import { followStoredChanges } from "../base/stored-changes";
import { createPlace } from "../places/create-place";
import { addPlace, currentPlace, Sess, takeStoredPlaces } from "../places/sess";
import { depthAt } from "../scan/grid";
import { testGrid } from "../scan/testing";
import { followSpots } from "./changed-elsewhere";
import { addPin, deletePin, removePin, savePins } from "./store";

const pin = (la: number, more: Partial<Pin> = {}): Pin => ({ la, lo: 17, d: 2, note: "", ...more });
const stored = () => JSON.parse(readText("qlm-pins") ?? "[]");

function start(): void {
  takeStoredPlaces();
  loadState();
}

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
  expect(stored()).toEqual([{ la: 48.001, lo: 17, d: 2, note: "", s: place?.id }]);
  start();
  expect(app.currentPins.map(({ la }) => la)).toEqual([48.001]);
});

test.each([
  ["at home", { lat: 48, lon: 17 }, null],
  ["at home, where a place is open", { lat: 48, lon: 17 }, "home"],
  ["who knows where", null, null],
])("pins at a lake far away share a place there, which isn't opened: the angler is %s", (_, fix, cur) => {
  Tablet.fix = fix;
  Sess.d = { list: [], cur };
  if (cur) addPlace(fix, 1, { id: cur });
  addPin(pin(50));
  addPin(pin(50.001));
  const there = Sess.d.list.at(-1);
  expect(there).toMatchObject({ lat: 50, lon: 17 });
  expect(stored().map(({ s }: Pin) => s)).toEqual([there?.id, there?.id]);
  expect([Sess.d.cur, app.currentPins.length]).toEqual([cur, 2]);
  takeStoredPlaces();
  expect(Sess.d.list.at(-1)?.id).toBe(there?.id);
});

test("pins of two lakes that come at once have a place each", () => {
  vi.spyOn(Date, "now").mockReturnValue(5);
  app.currentPins.push(pin(50), pin(52));
  savePins();
  expect(new Set(stored().map(({ s }: Pin) => s)).size).toBe(2);
  vi.restoreAllMocks();
});

test("a pin taken out of the list is gone; pins of other places stay, in front and in their order", () => {
  writeText("qlm-sess", JSON.stringify({ list: [{ id: "here", lat: 48, lon: 17 }], cur: "here" }));
  writeText("qlm-pins", JSON.stringify([pin(48, { s: "here" }), pin(50, { s: "b" }), pin(51, { s: "a" })]));
  start();
  removePin(app.currentPins[0]);
  addPin(pin(48.001));
  expect(stored().map(({ la, s }: Pin) => [la, s])).toEqual([
    [50, "b"],
    [51, "a"],
    [48.001, "here"],
  ]);
});

test("a deleted pin comes back to its place in the list, with all that it held", () => {
  render(notices(), document.body);
  for (const la of [48, 48.001, 48.002]) addPin(pin(la, { note: `${la}` }));
  const before = stored();
  deletePin(app.currentPins[1]);
  expect(stored()).toHaveLength(2);
  document.querySelector<HTMLElement>("#err button")!.click();
  expect(stored()).toEqual(before);
  expect(document.getElementById("err")!.hidden).toBe(true);
});

test("a deleted pin comes back to its own place, though another one is open by now", () => {
  render(notices(), document.body);
  addPin(pin(48));
  const home = currentPlace()!;
  deletePin(app.currentPins[0]);
  createPlace({ at: { lat: 50, lon: 17 } });
  document.querySelector<HTMLElement>("#err button")!.click();
  expect(app.currentPins).toEqual([]);
  expect(stored()).toMatchObject([{ la: 48, s: home.id }]);
});

test("what can't be read is kept aside before the first save, and unknown fields of a pin stay", () => {
  writeText("qlm-pins", '{"broken');
  start();
  addPin(pin(48));
  expect(readText("qlm-spare-pins")).toBe('{"broken');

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
  writeText("qlm-pins", JSON.stringify([...stored(), pin(49, { s: currentPlace()?.id })]));
  window.dispatchEvent(new StorageEvent("storage", { key: "qlm-pins" }));
  addPin(pin(50));
  expect(stored().map(({ la }: Pin) => la)).toEqual([48, 49, 50]);
});

test("the depth is that of the nearest cell; halves go up", () => {
  const grid = testGrid(3, 3, (i, j) => i + 10 * j);
  const at = (x: number, y: number) => depthAt(grid, x, y);
  expect([at(1.4, 1.4), at(-0.499, 0), at(2.51, 0)]).toEqual([11, 0, Number.NaN]);
});
