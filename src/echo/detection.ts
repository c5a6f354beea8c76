/** Everything that is looked for in a recording, one after the other. */

import type { Pings } from "../scan/records";
import { type FishTrack, findFish, type WaterLevels } from "./fish";
import { findSnags, type SnagGroup } from "./snags";
import type { Track } from "./track";

export interface Search {
  track: Track;
  water: WaterLevels;
  /** From 1 to 10: how weak an echo may be a fish. */
  sensitivity: number;
  /** False when the snags are known: they don't depend on the sensitivity. */
  snags: boolean;
}

export interface Found {
  fish: FishTrack<number>[];
  snags: SnagGroup<number>[] | null;
}

export function search(pings: Pings, { track, water, sensitivity, snags }: Search): Found {
  return {
    fish: findFish(pings, track, water, sensitivity),
    snags: snags ? findSnags(pings, track, water) : null,
  };
}
