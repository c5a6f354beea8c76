/** The boat's homes that the device remembers: one for each place on the shore. */

import { kmBetween, type Place } from "../base/geo";
import { asList, isNumber, isRecord, keepSpare, readJson, writeJson } from "../base/store";
import { readPlace, readWhole } from "../base/stored-places";

const KEY = "qlm-homes";
/** How far the homes of two places are apart at least, in km. */
const APART = 0.06;

interface SavedHome extends Place {
  /** When it was stored, epoch ms. */
  t: number;
}

export const HomeStore = {
  k: KEY,
  R: APART,

  all: (): SavedHome[] => readJson(KEY, readHomes, []),

  /** The nearest one to a place, within so many kilometres. */
  near(place: Place | null, km = APART): SavedHome | null {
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
  put(lat: number, lon: number): boolean {
    const homes = HomeStore.all();
    if (!readWhole(KEY, homes.length) && !keepSpare(KEY)) return false;
    const home = { lat, lon, t: Date.now() };
    return writeJson(KEY, [...homes.filter((other) => kmBetween(other, home) >= APART), home]);
  },
};

const readHomes = (value: unknown): SavedHome[] | null =>
  asList(value)?.flatMap((entry) => {
    const place = readPlace(entry);
    return place && isRecord(entry) ? [{ ...entry, ...place, t: isNumber(entry.t) ? entry.t : 0 }] : [];
  }) ?? null;
