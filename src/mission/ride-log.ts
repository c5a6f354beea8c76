/** How good the link and the boat's position were, along its way: one list a day in the device's scan store. */

import { steadyNow } from "../base/clock";
import { errand } from "../base/errand";
import { idbDo } from "../base/scan-store";
import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { packed, type RideLogEntry, type RideLogTask, unpacked } from "./ride-log-text";

const ENTRY_EVERY = 2000;
const SAVE_EVERY = 30_000;
const MOST_ENTRIES = 30_000;
const FIRST_READING = 3000;

const GOOD = 0;
const WEAK = 1;
const BAD = 2;
const LOST = 3;
/** Above this HDOP the position is weak. */
const WEAK_HDOP = 2;

/** The day's quality of the link, along the boat's way. */
export const RideLog = {
  a: [] as RideLogEntry[],
};

let lastEntry = Number.NEGATIVE_INFINITY;
let lastSave = Number.NEGATIVE_INFINITY;
/** Midnight before the last save. */
let savedDay: number | null = null;
/** The stored part of the day; a failed reading is tried again before the next save. */
let reading: Promise<void> | null = null;

export function setUpRideLog(): void {
  setTimeout(() => void quietly(readRideLog), FIRST_READING);
  // A page that is being unloaded has no time left for the worker; most are hidden first.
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

/** Figures that aren't there say nothing. */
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
    const text = await inWorker(packed(RideLog.a, day, new Date(day).setHours(24)));
    await idbDo("readwrite", (store) => {
      store.put(text, rideLogKey(day));
    });
  }
}

/** What was stored today comes before what has been added since the start. */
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
  const numbers = await inWorker(text);
  if (typeof numbers === "string") return;
  const byTime = (a: RideLogEntry, b: RideLogEntry) => a[0] - b[0];
  const today = unpacked(numbers).filter(([t]) => t >= midnightOf(now));
  RideLog.a = [...today, ...RideLog.a].sort(byTime).slice(-MOST_ENTRIES);
  if (AM.showLink) requestBoatMap();
}

async function inWorker(task: RideLogTask): Promise<RideLogTask> {
  const worker = new Worker(new URL("./ride-log.worker.ts", import.meta.url), { type: "module" });
  return errand(worker, task, (reply: RideLogTask) => reply);
}
