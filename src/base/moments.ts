/** Dates and times in the page's language, as the device writes them. */

import { texts } from "../texts";

/**
 * The device's own variant of the language: "en-GB" has the day first and "en-US" the month. A device in another language may
 * list "en-US" only because its user can read English: there the day comes first.
 */
function variant(): string {
  const { lang } = texts;
  const isOfPage = (tag: string) => new RegExp(`^${lang}(-\\w+)*$`).test(tag);
  const { languages } = navigator;
  if (lang === "en" && !isOfPage(languages[0])) return "en-GB";
  return languages.find(isOfPage) ?? lang;
}

/** Keeps the format: making one is slow, and canvases write times in every frame. */
function writer(parts: Intl.DateTimeFormatOptions): (ms: number) => string {
  let format: Intl.DateTimeFormat | null = null;
  return (ms) => {
    format ??= new Intl.DateTimeFormat(variant(), parts);
    return format.format(ms);
  };
}

const CLOCK: Intl.DateTimeFormatOptions = { hour: "2-digit", minute: "2-digit" };
const DAY: Intl.DateTimeFormatOptions = { day: "numeric", month: "numeric", year: "numeric" };

export const fmtClock = writer(CLOCK);
export const fmtClockSeconds = writer({ hour: "2-digit", minute: "2-digit", second: "2-digit" });
export const fmtDay = writer(DAY);
/** For labels on the map. */
export const fmtShortDay = writer({ day: "numeric", month: "numeric", year: "2-digit" });
export const fmtDayMonth = writer({ day: "numeric", month: "numeric" });
/** For recent events. A place is called after its moment until the angler names it. */
export const fmtShortMoment = writer({
  day: "numeric",
  month: "numeric",
  hour: "2-digit",
  minute: "2-digit",
});

export const fmtDateTime = (ms: number) => `${fmtDay(ms)} ${fmtClock(ms)}`;
/** The same in the language of another edition. */
export const dateTimeIn = (language: string, ms: number) =>
  [DAY, CLOCK].map((parts) => new Intl.DateTimeFormat(language, parts).format(ms)).join(" ");
export const fmtExactMoment = (ms: number) => `${fmtDay(ms)} ${fmtClockSeconds(ms)}`;

/** Minutes and seconds, without hours. */
export function fmtMinSec(ms: number): string {
  const seconds = Math.max(0, Math.round(ms / 1000));
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, "0")}`;
}

/** In seconds; in minutes from 90 s on. */
export function fmtSpan(ms: number): string {
  const seconds = Math.round(ms / 1000);
  return seconds < 90 ? `${seconds} s` : `${Math.round(seconds / 60)} min`;
}

/** Local day and time for the name of a file: "20260517" and "053000". */
export function inDigits(ms: number): [day: string, time: string] {
  const date = new Date(ms);
  const digits = (...parts: number[]) => parts.map((part) => String(part).padStart(2, "0")).join("");
  return [
    digits(date.getFullYear(), date.getMonth() + 1, date.getDate()),
    digits(date.getHours(), date.getMinutes(), date.getSeconds()),
  ];
}

/**
 * The date and time in a file's name, empty without twelve digits in a row. The user's own name for the scan is stored under this
 * text, so it must be the same on every device; for display there is `asWrittenHere`.
 */
export function dateFromFileName({ name }: { name: string }): string {
  const found = /(\d{4})(\d\d)(\d\d)(\d\d)(\d\d)/.exec(name);
  if (!found) return "";
  const [, year, month, day, hour, minute] = found;
  return `${Number(day)}. ${Number(month)}. ${year} ${hour}:${minute}`;
}

/** Rewrites a date from `dateFromFileName` within a text as the device writes dates. */
export const asWrittenHere = (text: string) =>
  text.replace(/(\d+)\. (\d+)\. (\d{4}) (\d\d):(\d\d)/, (written, day, month, year, hour, minute) => {
    const moment = new Date(year, month - 1, day, hour, minute);
    // The digits of a name need not be a date.
    return moment.getDate() === Number(day) ? fmtDateTime(moment.getTime()) : written;
  });
