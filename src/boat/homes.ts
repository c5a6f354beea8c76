/** The boat's homes that the device remembers: one for each stretch of shore. */

import { timeInOrder } from "../base/clock";
import { kmBetween, type LatLon } from "../base/geo";
import { asList, isNumber, isRecord, keepSpare, readJson, writeJson } from "../base/store";
import { readLatLon, readWhole } from "../base/stored-positions";

const KEY = "qlm-homes";
/** Least distance between two saved homes, in km. */
const APART = 0.06;

interface SavedHome extends LatLon {
  /** When it was stored, epoch ms. */
  t: number;
  /** The angler has set it himself. */
  byHand?: boolean;
}

export const HomeStore = {
  k: KEY,
  R: APART,

  all: (): SavedHome[] => readJson(KEY, readHomes, []),

  /** The saved home that is nearest to a point, within so many kilometres. */
  near(point: LatLon | null, km = APART): SavedHome | null {
    let nearest: SavedHome | null = null;
    let distance = km;
    for (const home of Number.isFinite(point?.lat) ? HomeStore.all() : []) {
      const away = kmBetween(home, point!);
      if (away >= distance) continue;
      distance = away;
      nearest = home;
    }
    return nearest;
  },

  /** Saves a home, which replaces those around it. False when the storage is full. */
  put(lat: number, lon: number, byHand = false): boolean {
    const homes = HomeStore.all();
    if (!readWhole(KEY, homes.length) && !keepSpare(KEY)) return false;
    const home = { lat, lon, t: Date.now(), ...(byHand && { byHand }) };
    return writeJson(KEY, [...homes.filter((other) => kmBetween(other, home) >= APART), home]);
  },
};

/** Two tablets may each have saved a home on the same stretch of shore: the one set by hand counts, else the later one. */
export function onePerPlace(homes: readonly SavedHome[]): SavedHome[] {
  const order = homes.toSorted(
    (a, b) => Number(!a.byHand) - Number(!b.byHand) || timeInOrder(b.t) - timeInOrder(a.t),
  );
  const kept: SavedHome[] = [];
  for (const home of order) if (kept.every((other) => kmBetween(other, home) >= APART)) kept.push(home);
  return homes.filter((home) => kept.includes(home));
}

export const readHomes = (value: unknown): SavedHome[] | null =>
  asList(value)?.flatMap((entry) => {
    const position = readLatLon(entry);
    return position && isRecord(entry) ? [{ ...entry, ...position, t: isNumber(entry.t) ? entry.t : 0 }] : [];
  }) ?? null;
