/**
 * Figures and lengths as the user reads them. All lengths are held in metres and all temperatures in °C: only the screen follows
 * his units.
 */

import { texts } from "../texts";
import { news } from "./operation";
import { asRecord, readJson, writeJson } from "./store";

export const U = {
  ft: false,
  f: false,

  load(): void {
    const stored = readJson("qlm-units", readUnits, null);
    if (!stored) return;
    U.ft = stored.len === "ft";
    U.f = stored.temp === "F";
  },
  save: () => writeJson("qlm-units", { len: U.ft ? "ft" : "m", temp: U.f ? "F" : "C" }),

  /** Length factor and unit. */
  k: () => (U.ft ? 3.28084 : 1),
  l: () => (U.ft ? "ft" : "m"),
  /** Length as a number, and with its unit. */
  n: (metres: number, decimals: number) => figure(metres * U.k(), decimals),
  d: (metres: number, decimals: number) => `${U.n(metres, decimals)} ${U.l()}`,
  /** Area, with the digits grouped as the device does it, but not by points: the figures beside it have decimal points. */
  a: (squareMetres: number) =>
    `${Math.round(squareMetres * U.k() * U.k())
      .toLocaleString()
      .replaceAll(".", "\u00a0")} ${U.l()}²`,
  t: (degrees: number, decimals: number) =>
    U.f ? `${figure((degrees * 9) / 5 + 32, decimals)} °F` : celsius(degrees, decimals),
};

export function readUnits(value: unknown): { len: "m" | "ft"; temp: "C" | "F" } | null {
  const stored = asRecord(value);
  return stored && { len: stored.len === "ft" ? "ft" : "m", temp: stored.temp === "F" ? "F" : "C" };
}

/** The user has chosen other units. Follow it to update lengths that nothing else redraws. */
export const unitsChanged = news();

/** A figure for the user: no minus before a zero, and a dash for what is missing. */
export function figure(value: number | null | undefined, decimals = 0): string {
  if (value === null || value === undefined || Number.isNaN(value)) return "–";
  const text = value.toFixed(decimals);
  return Number(text) === 0 ? text.replace("-", "") : text;
}

/** For temperatures that are shown in °C whatever the user's units are. */
export const celsius = (degrees: number | null | undefined, decimals = 0) =>
  `${figure(degrees, decimals)} °C`;

/** For the figures that have a decimal comma in every edition. */
export const withComma = (text: string) => text.replace(".", ",");

/** Long distances are shown in kilometres and large areas in hectares, even to a user who has chosen feet. */
const KILOMETRE = 1000;
const HECTARE = 10_000;

/** How far something is, or how long a way: "85 m", "1.25 km". */
export const wayText = (metres: number, decimals = 2) =>
  metres < KILOMETRE ? U.d(metres, 0) : `${figure(metres / KILOMETRE, decimals)} km`;

/** Kilometres on their own: "2,3". */
export const kilometres = (metres: number) => withComma(figure(metres / KILOMETRE, 1));

/** "4800 m²", "1.50 ha". */
export const areaText = (squareMetres: number) =>
  squareMetres < HECTARE
    ? `${figure(squareMetres * U.k() * U.k())} ${U.l()}²`
    : `${figure(squareMetres / HECTARE, 2)} ha`;

/** The height of something on the bottom: "25 cm", "0.8 ft". */
export const heightText = (metres: number) => (U.ft ? U.d(metres, 1) : `${figure(100 * metres)} cm`);

/** The smallest of 1, 2 and 5 times a power of ten that isn't below the value. */
function niceStep(value: number): number {
  const power = 10 ** Math.floor(Math.log10(value));
  return power * ([1, 2, 5].find((step) => step * power >= value) ?? 10);
}

/** The round length for a scale bar that covers `least` metres or more. */
export function scaleLength(least: number): { metres: number; text: string } {
  const length = niceStep(least * U.k());
  const metres = length / U.k();
  if (metres < KILOMETRE) return { metres, text: `${length} ${U.l()}` };
  const long = niceStep(least / KILOMETRE);
  return { metres: long * KILOMETRE, text: `${long} km` };
}

export const coordinates = (latitude: number, longitude: number) =>
  `${latitude.toFixed(6)}, ${longitude.toFixed(6)}`;

/** By their number of decimals. They are kept because every frame of the map writes many numbers. */
const writers: Intl.NumberFormat[] = [];

/** As the page's language writes numbers: "12 345", "23,9". */
export function numberText(value: number, decimals = 0): string {
  writers[decimals] ??= new Intl.NumberFormat(texts.lang, {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals,
  });
  return writers[decimals].format(value);
}
