/**
 * What an angler has after three years: hundreds of spots, his own scans and those that friends share, a few of them of one
 * lake and up to six hours long.
 */

import { between, randomFrom } from "./random";
import { surveyZip } from "./survey";

/** The south-western corner of what he surveys again and again. */
export const HOME_LAKE = [48.789, 22.012] as const;

export interface KeptScan {
  /** Epoch ms. */
  start: number;
  minutes: number;
  lake: readonly [latitude: number, longitude: number];
  bytes(): Uint8Array<ArrayBuffer>;
}

const FIRST = Date.UTC(2023, 3, 1, 5);
const WEEK = 7 * 24 * 3_600_000;
/** How long he was on his lake, in minutes. */
const OUTINGS = [360, 30, 45, 15, 60, 20, 30, 15, 45, 20];

/** The first `atHome` scans are surveys of the home lake. The others were made elsewhere, and only the lists show them. */
export function keptScans(count: number, atHome: number, seed = 1): KeptScan[] {
  const random = randomFrom(seed);
  return Array.from({ length: count }, (_, i) => {
    const start = FIRST + i * WEEK;
    if (i < atHome) {
      const minutes = OUTINGS[i % OUTINGS.length];
      return { start, minutes, lake: HOME_LAKE, bytes: () => surveyZip({ start, minutes, lake: HOME_LAKE }) };
    }
    const lake = [between(random, 47, 50), between(random, 14, 21)] as const;
    return { start, minutes: 30, lake, bytes: () => new TextEncoder().encode(`${seed}, ${i}`) };
  });
}

/** Spots all over the home lake, as the app stores them. */
export function spots(count: number): { la: number; lo: number; d: number; note: string }[] {
  const random = randomFrom(count);
  const [latitude, longitude] = HOME_LAKE;
  return Array.from({ length: count }, () => ({
    la: latitude + between(random, 0, 0.001),
    lo: longitude + between(random, 0, 0.002),
    d: 2,
    note: "",
  }));
}
