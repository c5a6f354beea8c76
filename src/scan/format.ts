/** Dates and times as the scans show them, in the page's language. */

import { texts } from "../texts";

/** Made once: the replay writes the time in every frame. */
let clock: Intl.DateTimeFormat | null = null;

export function fmtClock(ms: number): string {
  clock ??= new Intl.DateTimeFormat(texts.lang, { hour: "2-digit", minute: "2-digit" });
  return clock.format(ms);
}

export const fmtDateTime = (ms: number) => `${new Date(ms).toLocaleDateString(texts.lang)} ${fmtClock(ms)}`;

/** Minutes and seconds, without hours. */
export function fmtMinSec(ms: number): string {
  const seconds = Math.max(0, Math.round(ms / 1000));
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;
}

/** The date and time in a file's name, empty without twelve digits in a row. */
export function dateFromFileName({ name }: { name: string }): string {
  const found = /(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)/.exec(name);
  if (!found) return "";
  const [, year, month, day, hour, minute] = found;
  return `${Number(day)}. ${Number(month)}. ${year} ${hour}:${minute}`;
}
