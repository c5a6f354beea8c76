// @vitest-environment happy-dom
import { beforeEach, expect, test } from "vitest";
import { app, loadState } from "../app/state";
import { readText, writeText } from "../base/store";
import { Sess } from "../places/sess";
import { testGrid } from "../scan/testing";
import { followOtherPages } from "./other-pages";
import type { Pin } from "./pin";
import { depthAtLatLon, savePins } from "./store";

const pin = (la: number, more: Partial<Pin> = {}): Pin => ({ la, lo: 17, d: 2, note: "", ...more });
const stored = () => JSON.parse(readText("qlm-pins") ?? "[]");

function start(): void {
  Sess.init();
  loadState();
}

beforeEach(() => {
  localStorage.clear();
  app.grid = null;
  start();
});

test("the first pin makes a place and is still there after the next start", () => {
  app.currentPins.push(pin(48));
  expect(savePins()).toBe(true);
  const place = Sess.cur();
  expect(stored()).toEqual([{ la: 48, lo: 17, d: 2, note: "", s: place?.id }]);
  start();
  expect(app.currentPins.map(({ la }) => la)).toEqual([48]);
});

test("a pin taken out of the list is gone; pins of other places stay, in front and in their order", () => {
  writeText("qlm-sess", JSON.stringify({ list: [{ id: "here", lat: 48, lon: 17 }], cur: "here" }));
  writeText("qlm-pins", JSON.stringify([pin(48, { s: "here" }), pin(50, { s: "b" }), pin(51, { s: "a" })]));
  start();
  app.currentPins[0] = pin(48.001);
  savePins();
  expect(stored().map(({ la, s }: Pin) => [la, s])).toEqual([
    [50, "b"],
    [51, "a"],
    [48.001, "here"],
  ]);
});

test("what can't be read is kept aside before the first save, and unknown fields of a pin stay", () => {
  writeText("qlm-pins", '{"broken');
  start();
  app.currentPins.push(pin(48));
  savePins();
  expect(readText("qlm-spare-pins")).toBe('{"broken');

  const mixed = JSON.stringify([{ la: 48, lo: 17, colour: "red" }, { la: "x" }, null]);
  writeText("qlm-pins", mixed);
  start();
  savePins();
  expect(stored()).toMatchObject([{ la: 48, colour: "red" }]);
  expect(readText("qlm-spare-pins")).toBe(mixed);
});

test("a pin saved in another page of the app survives the next save in this one", () => {
  followOtherPages();
  app.currentPins.push(pin(48));
  savePins();
  writeText("qlm-pins", JSON.stringify([...stored(), pin(49, { s: Sess.cur()?.id })]));
  window.dispatchEvent(new StorageEvent("storage", { key: "qlm-pins" }));
  app.currentPins.push(pin(50));
  savePins();
  expect(stored().map(({ la }: Pin) => la)).toEqual([48, 49, 50]);
});

test("the depth is that of the nearest cell; halves go up", () => {
  const grid = testGrid(3, 3, (i, j) => i + 10 * j);
  app.grid = grid;
  const at = (x: number, y: number) => depthAtLatLon(grid.lat0 + y / grid.ky, grid.lon0 + x / grid.kx);
  expect([at(1.4, 1.4), at(-0.499, 0), at(2.51, 0)]).toEqual([11, 0, Number.NaN]);
});
