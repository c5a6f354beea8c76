/** Keeps the middle of the boat's map on the boat; while the sonar is scrolled back, on where the boat was then. */

import { AM, requestBoatMap } from "../boat/am";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";

export function mapFollow(): void {
  if (!Auto.active) return;
  const column = Live.eoff > 0 ? Live.hist[Live.hist.length - 1 - Live.eoff] : undefined;
  const { la = Number.NaN, lo = Number.NaN } = column ?? {};
  const target = Number.isFinite(la + lo) ? { lat: la, lon: lo } : Auto.boat;
  if (AM.follow && target) [AM.cx, AM.cy] = AM.xy(target.lat, target.lon);
  requestBoatMap();
}
