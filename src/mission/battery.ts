/** How far the boat's battery lasts. Its consumption is learned from the charge that it loses over the distance driven. */

import { kmBetween, type LatLon } from "../base/geo";
import { asRecord, isNumber, readJson, readText, writeJson } from "../base/store";
import { storedChanged } from "../base/stored-changes";
import { Auto } from "../boat/auto";
import type { Waypoint } from "../boat/frames";
import type { BoatBattery } from "../boat/status";
import { texts } from "../texts";

const KEY = "qlm-batk";
/** A longer step between two positions is a jump, in km. */
const JUMP = 0.05;
/** A sample needs a drop of so many percent over so many km. */
const LEAST_DROP = 3;
const LEAST_WAY = 0.3;
/** Limits of a plausible consumption, in percent a kilometre. */
const THRIFTIEST = 1.5;
const HUNGRIEST = 15;
/** Until something is learned, a full battery lasts 22.4 km. */
const USUAL_RATE = 100 / 22.4;
/** Earlier samples weigh at most as much as so many new ones. */
const MOST_WEIGHT = 4;
/** Below this, in percent, the question before an order warns of the battery. */
const WEAK = 25;
/** Percent that should be left when the angler has switched the reserve off. */
const SPARE = 15;

/** Where the reserve is stored. */
export const RESERVE = "qlm-lowbat";
const USUAL_RESERVE = 8;

/** What a way costs, there and back: kilometres, percent of the battery, and its level now and afterwards (NaN for unknown). */
export interface BatteryPlan {
  km: number;
  pct: number;
  now: number;
  after: number;
}

export const QLMBat = {
  def: USUAL_RATE,
  /** Kilometres since the start of the app. */
  odo: 0,
};

/** Percent a kilometre, and the number of samples. */
let learned = { r: 0, n: 0 };
/** Battery level and odometer at the start of the current sample. */
let anchor: { level: number; odo: number } | null = null;
let last: LatLon | null = null;

export function setUpBattery(): void {
  load();
  storedChanged.also((keys) => {
    if (keys.includes(KEY)) load();
  });
}

/** The boat is called home before its battery falls below so many percent; 0 for never. */
export function homeReserve(): number {
  const stored = readText(RESERVE);
  if (stored === null) return USUAL_RESERVE;
  const percent = Number(stored);
  return percent > 0 && percent <= 100 ? percent : 0;
}

/** Percent a kilometre, and whether that was learned from this boat. */
export const batteryRate = () => (learned.r > 0 ? learned.r : QLMBat.def);
export const isRateLearned = () => learned.n > 0;

function load(): void {
  const { r, n } = readJson(KEY, asRecord, {});
  learned = { r: isNumber(r) ? r : 0, n: isNumber(n) ? n : 0 };
}

export function addWay(position: LatLon): void {
  const step = last ? kmBetween(last, position) : 0;
  last = position;
  if (step < JUMP) QLMBat.odo += step;
}

export function learnRate({ boat: level, boatChg }: BoatBattery): void {
  if (!(level > 0)) return;
  if (boatChg) {
    anchor = null;
    return;
  }
  const { odo } = QLMBat;
  const drop = anchor ? anchor.level - level : 0;
  if (anchor && drop >= 0 && drop < LEAST_DROP) return;
  const way = anchor ? odo - anchor.odo : 0;
  // A drop while the boat hardly moved tells nothing about the way.
  if (drop >= LEAST_DROP && way >= LEAST_WAY) takeSample(drop / way);
  anchor = { level, odo };
}

function takeSample(rate: number): void {
  const sample = Math.min(HUNGRIEST, Math.max(THRIFTIEST, rate));
  const weight = Math.min(learned.n, MOST_WEIGHT);
  learned = { r: (learned.r * weight + sample) / (weight + 1), n: learned.n + 1 };
  writeJson(KEY, learned);
}

export function kmAlong(way: readonly LatLon[]): number {
  let km = 0;
  for (let i = 1; i < way.length; i++) km += kmBetween(way[i - 1], way[i]);
  return km;
}

/** The cost of a route with the way to it and home; null without a route. */
export function batteryPlan(wps: readonly Waypoint[]): BatteryPlan | null {
  if (!wps.length) return null;
  const { boat, homePt } = Auto;
  const home = homePt ?? boat;
  const km = kmAlong([...(boat ? [boat] : []), ...wps, ...(home ? [home] : [])]);
  const pct = km * batteryRate();
  const now = Auto.bat && Auto.bat.boat > 0 ? Auto.bat.boat : Number.NaN;
  return { km, pct, now, after: now - pct };
}

/** Reasons not to send the boat off. With the cost of its way, the battery must last for that. */
export function warningsOf(cost: BatteryPlan | null = null): string[] {
  const { weakBattery, notInWater } = texts.mission.commands;
  const level = Auto.bat?.boat ?? Number.NaN;
  const battery = batteryWarning(cost) || (level < WEAK ? weakBattery(level) : "");
  return [battery, Auto.st?.water === false ? notInWater : ""].filter(Boolean);
}

/** The warning that the battery may not last; else empty. */
export function batteryWarning(cost: BatteryPlan | null): string {
  if (!cost || Number.isNaN(cost.now) || cost.after >= (homeReserve() || SPARE)) return "";
  const { pct, now, after } = cost;
  return `⚠️ ${texts.mission.plan.batteryShort(Math.round(pct), now, Math.max(0, Math.round(after)))}`;
}

/** Why the boat was called home. */
export const lowBattery = (percent: number) => `${texts.mission.guard.lowBattery}, ${Math.round(percent)} %`;
