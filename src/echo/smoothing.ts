/** How far the picture is smoothed and sharpened: kept as one record, which older versions wrote under another name. */

import { byId } from "../base/dom";
import { asRecord, readFlag, readJson, removeKey, writeFlag, writeJson } from "../base/store";
import { storedChanged } from "../base/stored-changes";

const KEY = "qlm-echo-sm";
const OLD_KEY = "qlm-echo-mine";
const MOVED = "qlm-echo-fix1";

/** Short names in the record, and the sliders. */
const sliders = { t: "eSmT", v: "eSmV", s: "eSharp" } as const;
type Name = keyof typeof sliders;
const names: readonly Name[] = ["t", "v", "s"];

export function setUpSmoothing(): void {
  if (!readFlag(MOVED, false)) moveOldRecord();
  showStored();
  storedChanged.also((keys) => {
    if (keys.includes(KEY)) showStored();
  });
  for (const name of names) byId(sliders[name]).addEventListener("input", store);
}

/** The sliders' initial values. */
export const usualSmoothing = { t: 80, v: 0.7, s: 1.5 } as const;

export function readSmoothing(value: unknown): Record<Name, number> | null {
  const stored = asRecord(value);
  const read = (name: Name) => numberOf(stored?.[name]) ?? usualSmoothing[name];
  return stored && { t: read("t"), v: read("v"), s: read("s") };
}

function showStored(): void {
  const stored = readJson(KEY, asRecord, {});
  const known = names.filter((name) => numberOf(stored[name]) !== null);
  for (const name of known) byId<HTMLInputElement>(sliders[name]).value = String(stored[name]);
  // Updates the figures beside the sliders.
  for (const name of known) byId(sliders[name]).dispatchEvent(new Event("input"));
}

function store(): void {
  const value = (name: Name) => byId<HTMLInputElement>(sliders[name]).valueAsNumber;
  writeJson(KEY, { t: value("t"), v: value("v"), s: value("s") });
}

/** Settings of other versions may hold figures as text. */
function numberOf(value: unknown): number | null {
  const number = typeof value === "string" && value ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : null;
}

/** Runs once on each device. A record of three zeros was written by mistake, and is dropped. */
function moveOldRecord(): void {
  const old = readJson(OLD_KEY, asRecord, null);
  const stored = readJson(KEY, asRecord, null);
  if (old) writeJson(KEY, Object.fromEntries(names.map((name) => [name, numberOf(old[sliders[name]])])));
  else if (stored && names.every((name) => numberOf(stored[name]) === 0)) removeKey(KEY);
  removeKey(OLD_KEY);
  removeKey("qlm-echo-dp");
  writeFlag(MOVED, true);
}
