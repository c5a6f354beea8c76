/** Whose scans are on the map: those that came with a place may go when the tablet is carried on, the user's own stay. */

import { isAround } from "../app/place";
import { app } from "../app/state";
import type { LatLonPair } from "../base/geo";
import { centroid } from "../scan/intake";
import type { LoadedScan } from "../scan/records";
import { recordedTimes } from "../scan/times";
import type { Candidate } from "./candidate";

/** Each with what it was read from, as far as that is known. */
const ofPlaces = new WeakMap<LoadedScan, string>();

/** The app itself has brought this scan, for the place where the tablet was. */
export function bringForPlace(scan: LoadedScan, from = ""): void {
  ofPlaces.set(scan, from);
}

/** Tells what the map is made of; empty when the app hasn't brought all of it. */
export function shownVersions(): string {
  const versions = app.scans.filter(({ on }) => on).map((scan) => ofPlaces.get(scan));
  return versions.every(Boolean) ? versions.join("\n") : "";
}

/** The scan on the map that was read from the same. */
export const broughtFrom = (from: string) => app.scans.find((scan) => ofPlaces.get(scan) === from);

/** Whether the user has loaded or recorded it himself. */
export const isUsers = (scan: LoadedScan) => !scan.live && !ofPlaces.has(scan);

/**
 * The map goes to another place: what lies elsewhere leaves it. The user's own scans are only switched off, because nobody
 * else could bring them back; or they stay as they are. Whether anything has changed.
 */
export function leaveBehind(place: LatLonPair, usersStay = false): boolean {
  const elsewhere = app.scans.filter(
    (scan) =>
      !scan.live &&
      !(usersStay && isUsers(scan)) &&
      scan.prep.pts.length > 0 &&
      !isAround(place, centroid(scan.prep)),
  );
  for (const scan of elsewhere) scan.on = false;
  app.scans = app.scans.filter((scan) => isUsers(scan) || !elsewhere.includes(scan));
  return elsewhere.length > 0;
}

/** A recording's key is older than its first position by as much, in ms. */
const UNTIL_FIRST_POSITION = 60_000;

/** Whether what was found is among these scans, from wherever the user took it. */
export const isAmong = (scans: readonly LoadedScan[], { id, t, who }: Pick<Candidate, "id" | "t" | "who">) =>
  scans.some(
    ({ key, prep }) =>
      key === id ||
      (!who && recordedTimes(prep).some(([from, to]) => t >= from - UNTIL_FIRST_POSITION && t <= to)),
  );
