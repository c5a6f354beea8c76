/** Dates and times in the page's language. */

import { texts } from "../texts";

/** A format is dear to make, and canvases write times in every frame. */
function writer(parts: Intl.DateTimeFormatOptions): (ms: number) => string {
  let format: Intl.DateTimeFormat | null = null;
  return (ms) => {
    format ??= new Intl.DateTimeFormat(texts.lang, parts);
    return format.format(ms);
  };
}

export const fmtClock = writer({ hour: "2-digit", minute: "2-digit" });
export const fmtClockSeconds = writer({ hour: "2-digit", minute: "2-digit", second: "2-digit" });
export const fmtDay = writer({ day: "numeric", month: "numeric", year: "numeric" });
/** For labels on the map. */
export const fmtShortDay = writer({ day: "numeric", month: "numeric", year: "2-digit" });
export const fmtDayMonth = writer({ day: "numeric", month: "numeric" });
/** For what happened lately. Places are called after it, and known by that as long as nobody has named them. */
export const fmtShortMoment = writer({
  day: "numeric",
  month: "numeric",
  hour: "2-digit",
  minute: "2-digit",
});

export const fmtDateTime = (ms: number) => `${fmtDay(ms)} ${fmtClock(ms)}`;
export const fmtExactMoment = (ms: number) => `${fmtDay(ms)} ${fmtClockSeconds(ms)}`;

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
