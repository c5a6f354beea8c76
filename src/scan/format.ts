/** Dates and times as the scans show them, in the page's language. */

import { texts } from "../texts";

/** Made once: the replay writes the time in every frame. */
let clock: Intl.DateTimeFormat | null = null;
let clockSeconds: Intl.DateTimeFormat | null = null;
let moment: Intl.DateTimeFormat | null = null;

export function fmtClock(ms: number): string {
  clock ??= new Intl.DateTimeFormat(texts.lang, { hour: "2-digit", minute: "2-digit" });
  return clock.format(ms);
}

export function fmtClockSeconds(ms: number): string {
  clockSeconds ??= new Intl.DateTimeFormat(texts.lang, {
    hour: "2-digit",
    minute: "2-digit",
    second: "2-digit",
  });
  return clockSeconds.format(ms);
}

/** Day, month and year in figures, and the time. */
export function fmtMoment(ms: number): string {
  moment ??= new Intl.DateTimeFormat(texts.lang, {
    day: "numeric",
    month: "numeric",
    year: "numeric",
    hour: "2-digit",
    minute: "2-digit",
  });
  return moment.format(ms);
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
