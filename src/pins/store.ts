/**
 * The one writer of the pins: a change is merged into the list of all places, stored, sent to the account, and shown in
 * the list and on the maps. False when the device didn't keep it.
 */

import { showMarkup, showMessage } from "../app/message";
import { notStored } from "../app/not-stored";
import { type Pin, type PinKind, pinKinds, readPins } from "../app/pin";
import { changedForAccount } from "../app/session";
import { app, pinsOfPlace, setCurrentPins } from "../app/state";
import { html } from "../base/dom";
import type { StoredPoint } from "../base/geo";
import { attempt } from "../base/guard";
import { asList, keepSpare, readJson, readText, writeJson, writeText } from "../base/store";
import { coordinates } from "../base/units";
import { requestBoatMap } from "../boat/am";
import { drawEcho } from "../echo/panes";
import { drawMap } from "../map/drawing";
import { ensurePlace } from "../places/create-place";
import { currentPlace, Sess, touchPlace } from "../places/sess";
import { eastOf, nodeAt, northOf } from "../scan/grid";
import { texts } from "../texts";
import { pinsChanged } from "./news";

const KEY = "qlm-pins";

/** The pin's kind; a stored name that is none gives null. */
export const kindOf = ({ k }: Pin): PinKind | null => pinKinds.find((kind) => kind === k) ?? null;

export function addPin(pin: Pin): boolean {
  app.currentPins.push(pin);
  return savePins();
}

export function removePin(pin: Pin): boolean {
  const i = app.currentPins.indexOf(pin);
  if (i >= 0) app.currentPins.splice(i, 1);
  return savePins();
}

/** A tap does it without a question, and may have been meant for the button beside it: another one brings the pin back. */
export function deletePin(pin: Pin): void {
  const i = app.currentPins.indexOf(pin);
  if (i < 0) return;
  removePin(pin);
  const place = Sess.d.cur;
  const bringBack = () => {
    end();
    // Another tablet has changed it meanwhile, and so it stayed.
    if (app.allPins.some(({ la, lo, t }) => la === pin.la && lo === pin.lo && t === pin.t)) return;
    // While the scans of another place are read, that one is open already.
    if (Sess.d.cur === place || pinsOfPlace(currentPlace(), [pin]).length) app.currentPins.splice(i, 0, pin);
    else app.allPins.push(pin);
    savePins();
  };
  const { deleted, undo } = texts.pins;
  const end = showMarkup(html`${deleted} <button type="button" @click=${bringBack}>${undo}</button>`, {
    refusal: true,
  });
}

let endRefusal = () => {};

/** Of a spot that the device didn't keep. It is stored with the next one that is: the message goes then. */
export function tellNotStored(): void {
  endRefusal = showMessage(notStored(texts.pins.notStored), { refusal: true });
}

/** After a change within a pin. */
export function savePins(): boolean {
  const stored = storePins();
  // What is stored stays stored when a view fails.
  for (const show of [pinsChanged, drawMap, drawEcho, requestBoatMap]) attempt("changed spots", show);
  return stored;
}

function storePins(): boolean {
  // Both are replaced when `ensure` makes the first place.
  const list = app.currentPins;
  const before = app.currentPinSet;
  const last = list.at(-1);
  const place = ensurePlace(last && { lat: last.la, lon: last.lo });
  for (const pin of list) pin.s ||= place;
  const kept = new Set(list);
  app.allPins = [...app.allPins.filter((pin) => !before.has(pin) && !kept.has(pin)), ...list];
  setCurrentPins(list);

  // First: without it the account would take a spot that fills the device for one that was deleted there.
  writeText("qlm-pd", "1");
  const stored = writePins(app.allPins);
  if (stored) endRefusal();
  touchPlace();
  changedForAccount();
  return stored;
}

/** Stores the pins of all places as they are, without a word to the account. */
export const writePins = (pins: Pin[]) => (readsWhole() || keepSpare(KEY)) && writeJson(KEY, pins);

/** Whether every stored entry is a pin: what isn't would go with the next save. */
function readsWhole(): boolean {
  const entries = readJson(KEY, asList, null);
  return entries ? readPins(entries)?.length === entries.length : readText(KEY) === null;
}

/** Depth for a pin: to the centimetre, 0 when nobody knows it. The gaps are filled here. */
export function pinDepthAt(la: number, lo: number): number {
  const grid = app.grid;
  if (!grid) return 0;
  const node = nodeAt(grid, eastOf(grid, lo), northOf(grid, la));
  const depth = node < 0 ? Number.NaN : (grid.zg ?? grid.z)[node];
  return Number.isFinite(depth) ? Math.round(depth * 100) / 100 : 0;
}

/** Its name in exported files. */
export const pinName = ({ d }: Pin, i: number) => `QLM ${i + 1} · ${d.toFixed(1)} m`;

/** What the angler calls the spot. */
export function pinLabel(pin: Pin, i: number): string {
  const kind = kindOf(pin);
  return pin.note || (kind ? texts.pins.kinds[kind] : `${texts.pins.spot} ${i + 1}`);
}

export const coordinatesOf = ({ la, lo }: StoredPoint) => coordinates(la, lo);
