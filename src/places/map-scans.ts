/** Whose scans are on the map: those that came with a place may go when the tablet is carried on, the user's own stay. */

import { app } from "../app/state";
import type { LatLon } from "../base/geo";
import { centroid } from "../scan/intake";
import type { LoadedScan } from "../scan/records";
import { recordedTimes } from "../scan/times";
import type { Candidate } from "./candidate";
import { isAround } from "./place";

const ofPlaces = new WeakSet<LoadedScan>();

/** The app itself has brought this scan, for the place where the tablet was. */
export const bringForPlace = (scan: LoadedScan) => ofPlaces.add(scan);

/** Whether the user has loaded or recorded it himself. */
export const isUsers = (scan: LoadedScan) => !scan.live && !ofPlaces.has(scan);

/**
 * The map goes to another place: what lies elsewhere leaves it. The user's own scans are only switched off,
 * because nobody else could bring them back. Whether anything has changed.
 */
export function leaveBehind(place: LatLon): boolean {
  const elsewhere = app.scans.filter(
    ({ live, prep }) => !live && prep.pts.length && !isAround(place, centroid(prep)),
  );
  for (const scan of elsewhere) scan.on = false;
  app.scans = app.scans.filter((scan) => isUsers(scan) || !elsewhere.includes(scan));
  return elsewhere.length > 0;
}

/** A recording's key is older than its first position by as much, in ms. */
export const UNTIL_FIRST_POSITION = 60_000;

/** Whether what was found is among these scans, from wherever the user took it. */
export const isAmong = (scans: readonly LoadedScan[], { id, t, who }: Candidate) =>
  scans.some(
    ({ key, prep }) =>
      key === id ||
      (!who && recordedTimes(prep).some(([from, to]) => t >= from - UNTIL_FIRST_POSITION && t <= to)),
  );
