/** Units on screen. All lengths are held in metres and all temperatures in °C; `U` only converts for display. */

import { asRecord, readJson, writeJson } from "./store";

export const U = {
  ft: false,
  f: false,

  load(): void {
    const stored = readJson("qlm-units", asRecord, { len: U.ft ? "ft" : "m", temp: U.f ? "F" : "C" });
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
  /** Area, grouped as the device groups digits. */
  a: (squareMetres: number) => `${Math.round(squareMetres * U.k() * U.k()).toLocaleString()} ${U.l()}²`,
  t: (degrees: number, decimals: number) =>
    U.f ? `${figure((degrees * 9) / 5 + 32, decimals)} °F` : celsius(degrees, decimals),
};

/** A figure for the user: no minus before a zero, and a dash for what is missing. */
export function figure(value: number | null | undefined, decimals = 0): string {
  if (value === null || value === undefined || Number.isNaN(value)) return "–";
  const text = value.toFixed(decimals);
  return Number(text) === 0 ? text.replace("-", "") : text;
}

/** For what is told in °C whatever the user's units are. */
export const celsius = (degrees: number | null | undefined, decimals = 0) =>
  `${figure(degrees, decimals)} °C`;
