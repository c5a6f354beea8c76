/** Logs how good the link and the boat's fix were along its way: one list a day in the device's scan store. */

import { steadyNow } from "../base/clock";
import { idbDo } from "../base/scan-store";
import { asList } from "../base/store";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";

/** Epoch ms, latitude, longitude, quality (0 good to 3 lost), then answer time, losses, HDOP and level of the connection. */
export type RideLogEntry = [t: number, la: number, lo: number, quality: number, ...rest: number[]];

const ENTRY_EVERY = 2000;
const SAVE_EVERY = 30_000;
const MOST_ENTRIES = 30_000;
const FIRST_READING = 3000;
/** An entry needs at least time, latitude, longitude and quality. */
const NEEDED = 4;

const GOOD = 0;
const WEAK = 1;
const BAD = 2;
const LOST = 3;
/** Above this HDOP the position is weak. */
const WEAK_HDOP = 2;

export const RideLog = {
  a: [] as RideLogEntry[],
};

let lastEntry = Number.NEGATIVE_INFINITY;
let lastSave = Number.NEGATIVE_INFINITY;
/** Midnight before the last save. */
let savedDay: number | null = null;
/** Promise of the day's stored entries. A failed reading is tried again before the next save. */
let reading: Promise<void> | null = null;

export function setUpRideLog(): void {
  setTimeout(() => void quietly(readRideLog), FIRST_READING);
  // Save when the page is hidden: while it is being unloaded there is no time for that.
  document.addEventListener("visibilitychange", () => {
    if (document.hidden && RideLog.a.length) void quietly(saveRideLog);
  });
}

async function quietly(work: () => Promise<void>): Promise<void> {
  try {
    await work();
  } catch (error) {
    console.info("ride log:", error);
  }
}

/** The link's present quality. Missing figures count as good. */
export function linkNow(): number {
  const { st, linkQ } = Auto;
  if (st?.gps === 0 || linkQ === "bad") return BAD;
  const isWeak = st?.gps === 1 || (st?.hdop ?? 0) > WEAK_HDOP;
  return isWeak || linkQ === "warn" ? WEAK : GOOD;
}

export const logRide = () => logQuality(linkNow());
export const logLostLink = () => logQuality(LOST);

const rounded = (degrees: number) => Math.round(degrees * 1e6) / 1e6;

export function logQuality(q: number): void {
  const { boat, st, rtt, loss } = Auto;
  const now = steadyNow();
  if (!boat || now - lastEntry < ENTRY_EVERY) return;
  lastEntry = now;
  RideLog.a.push([
    Date.now(),
    rounded(boat.lat),
    rounded(boat.lon),
    q,
    rtt ?? 0,
    loss,
    st?.hdop || 0,
    st?.conn ?? -1,
  ]);
  if (RideLog.a.length > MOST_ENTRIES) RideLog.a.shift();
  if (now - lastSave > SAVE_EVERY) void quietly(saveRideLog);
  if (AM.showLink) requestBoatMap();
}

const midnightOf = (t: number) => new Date(t).setHours(0, 0, 0, 0);

export function rideLogKey(t: number): string {
  const day = new Date(t);
  const digits = (value: number, count: number) => String(value).padStart(count, "0");
  return `blog:${digits(day.getFullYear(), 4)}${digits(day.getMonth() + 1, 2)}${digits(day.getDate(), 2)}`;
}

/** Each day gets its own entries; after midnight also yesterday's last ones. */
export async function saveRideLog(): Promise<void> {
  const today = midnightOf(Date.now());
  const days = new Set([savedDay ?? today, today]);
  savedDay = today;
  lastSave = steadyNow();
  await readRideLog();
  for (const day of days) {
    const nextDay = new Date(day).setHours(24);
    const text = JSON.stringify(RideLog.a.filter(([t]) => t >= day && t < nextDay));
    await idbDo("readwrite", (store) => {
      store.put(text, rideLogKey(day));
    });
  }
}

/** Joins the entries that were stored today with those added since the start. */
export function readRideLog(): Promise<void> {
  reading ??= joinStored().catch((error) => {
    reading = null;
    throw error;
  });
  return reading;
}

async function joinStored(): Promise<void> {
  const now = Date.now();
  const text = await idbDo<unknown>("readonly", (store) => store.get(rideLogKey(now)));
  if (typeof text !== "string") return;
  const byTime = (a: RideLogEntry, b: RideLogEntry) => a[0] - b[0];
  const today = readEntries(text).filter(([t]) => t >= midnightOf(now));
  RideLog.a = [...today, ...RideLog.a].sort(byTime).slice(-MOST_ENTRIES);
  if (AM.showLink) requestBoatMap();
}

/** An unreadable text counts as empty, or nothing more would be stored on this day. */
function readEntries(text: string): RideLogEntry[] {
  try {
    return (asList(JSON.parse(text)) ?? []).filter(isEntry);
  } catch {
    return [];
  }
}

const isEntry = (value: unknown): value is RideLogEntry =>
  Array.isArray(value) && value.length >= NEEDED && value.every(Number.isFinite);
