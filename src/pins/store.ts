/**
 * The one writer of the pins: a change is merged into the list of all places, stored, sent to the account, and shown in
 * the list and on the maps. The writers return false when the device couldn't store it.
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
import { depthOnBoatMap, requestBoatMap } from "../boat/am";
import { drawEcho } from "../echo/panes";
import { drawMap } from "../map/drawing";
import { ensurePlace } from "../places/create-place";
import { currentPlace, Sess, touchPlace } from "../places/sess";
import { texts } from "../texts";
import { pinsChanged } from "./news";

const KEY = "qlm-pins";

/** The pin's kind; null when the stored one is unknown. */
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

/**
 * Deletes the pin without a question. The message offers an undo, because the tap may have been meant for the button
 * beside it.
 */
export function deletePin(pin: Pin): void {
  const i = app.currentPins.indexOf(pin);
  if (i < 0) return;
  const name = `${i + 1}. ${pinLabel(pin, i)}`;
  removePin(pin);
  const place = Sess.d.cur;
  const bringBack = () => {
    end();
    // Another tablet has changed the pin meanwhile, which has kept it.
    if (app.allPins.some(({ la, lo, t }) => la === pin.la && lo === pin.lo && t === pin.t)) return;
    // The place that opens is the current one already while its scans are still being read.
    if (Sess.d.cur === place || pinsOfPlace(currentPlace(), [pin]).length) app.currentPins.splice(i, 0, pin);
    else app.allPins.push(pin);
    savePins();
  };
  const { deleted, undo } = texts.pins;
  const end = showMarkup(html`${deleted(name)} <button type="button" @click=${bringBack}>${undo}</button>`, {
    refusal: true,
    series: "deleted spots",
  });
}

let endRefusal = () => {};

/** Tells that a spot wasn't stored. The next successful save includes it, and removes the message. */
export function tellNotStored(): void {
  endRefusal = showMessage(notStored(texts.pins.notStored), { refusal: true });
}

/** Call it after changing a field of a pin. */
export function savePins(): boolean {
  const stored = storePins();
  // The pins are stored by now: a view that fails must not hide that.
  for (const show of [pinsChanged, drawMap, drawEcho, requestBoatMap]) attempt("changed spots", show);
  return stored;
}

function storePins(): boolean {
  // `ensurePlace` replaces both when it makes the first place.
  const list = app.currentPins;
  const before = app.currentPinSet;
  for (const pin of list) pin.s ||= ensurePlace({ lat: pin.la, lon: pin.lo });
  const kept = new Set(list);
  app.allPins = [...app.allPins.filter((pin) => !before.has(pin) && !kept.has(pin)), ...list];
  setCurrentPins(list);

  // Flag the unsent change before the pins fill the storage. Without the flag the account would take a spot that doesn't
  // fit for a deleted one.
  writeText("qlm-pd", "1");
  const stored = writePins(app.allPins);
  if (stored) endRefusal();
  touchPlace();
  changedForAccount();
  return stored;
}

/** Stores the pins of all places as they are, without telling the account. */
export const writePins = (pins: Pin[]) => (readsWhole() || keepSpare(KEY)) && writeJson(KEY, pins);

/** Whether every stored entry can be read as a pin: the next save would lose the others. */
function readsWhole(): boolean {
  const entries = readJson(KEY, asList, null);
  return entries ? readPins(entries)?.length === entries.length : readText(KEY) === null;
}

/** Depth for a pin, rounded to centimetres; 0 when it isn't known. */
export const pinDepthAt = (la: number, lo: number) => Math.round(100 * depthOnBoatMap(la, lo)) / 100 || 0;

/** Its name in exported files. */
export const pinName = ({ d }: Pin, i: number) => `QLM ${i + 1} · ${d.toFixed(1)} m`;

/** The angler's name for the spot. */
export function pinLabel(pin: Pin, i: number): string {
  const kind = kindOf(pin);
  return pin.note || (kind ? texts.pins.kinds[kind] : `${texts.pins.spot} ${i + 1}`);
}

export const coordinatesOf = ({ la, lo }: StoredPoint) => coordinates(la, lo);
