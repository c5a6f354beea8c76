/** The boat's homes that the device remembers: one for each place on the shore. */

import { timeInOrder } from "../base/clock";
import { kmBetween, type LatLon } from "../base/geo";
import { asList, isNumber, isRecord, keepSpare, readJson, writeJson } from "../base/store";
import { readLatLon, readWhole } from "../base/stored-positions";

const KEY = "qlm-homes";
/** How far the homes of two places are apart at least, in km. */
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

  /** The nearest one to a place, within so many kilometres. */
  near(place: LatLon | null, km = APART): SavedHome | null {
    let nearest: SavedHome | null = null;
    let distance = km;
    for (const home of Number.isFinite(place?.lat) ? HomeStore.all() : []) {
      const away = kmBetween(home, place!);
      if (away >= distance) continue;
      distance = away;
      nearest = home;
    }
    return nearest;
  },

  /** Takes the place of the homes around it. False when there is no room for it. */
  put(lat: number, lon: number, byHand = false): boolean {
    const homes = HomeStore.all();
    if (!readWhole(KEY, homes.length) && !keepSpare(KEY)) return false;
    const home = { lat, lon, t: Date.now(), ...(byHand && { byHand }) };
    return writeJson(KEY, [...homes.filter((other) => kmBetween(other, home) >= APART), home]);
  },
};

/** Two tablets may each have stored one at the same place: there the one set by hand counts, else the later one. */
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
    const place = readLatLon(entry);
    return place && isRecord(entry) ? [{ ...entry, ...place, t: isNumber(entry.t) ? entry.t : 0 }] : [];
  }) ?? null;
