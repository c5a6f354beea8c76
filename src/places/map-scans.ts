/**
 * Tells scans that the app has brought for a place from the user's own: when the tablet is carried on, only the former may
 * go.
 */

import { isAround } from "../app/place";
import { app } from "../app/state";
import type { LatLonPair } from "../base/geo";
import { centroid } from "../scan/intake";
import type { LoadedScan } from "../scan/records";
import { recordedTimes } from "../scan/times";
import type { Candidate } from "./candidate";

/** Scans that were brought for a place, each with the version of its source, as far as that is known. */
const ofPlaces = new WeakMap<LoadedScan, string>();

/** Marks a scan that the app itself has brought, for the place where the tablet was. */
export function bringForPlace(scan: LoadedScan, from: string): void {
  ofPlaces.set(scan, from);
}

/** Stands for the version of scans that the app has opened again after its start. */
export const OPEN_LAST = "";

/** Marks a scan that is on the map because it was open when the app was left. */
export function bringBack(scan: LoadedScan): void {
  ofPlaces.set(scan, OPEN_LAST);
}

export const wasOpenLast = (scan: LoadedScan) => ofPlaces.get(scan) === OPEN_LAST;

/** The versions of all shown scans; empty when one isn't known, for example of the user's own. */
export function shownVersions(): string {
  const versions = app.scans.filter(({ on }) => on).map((scan) => ofPlaces.get(scan));
  return versions.every(Boolean) ? versions.join("\n") : "";
}

/** The scan on the map that was read from this version. */
export const broughtFrom = (from: string) => app.scans.find((scan) => ofPlaces.get(scan) === from);

/** Whether the user has loaded or recorded the scan himself. */
export const isUsers = (scan: LoadedScan) => !scan.live && !ofPlaces.has(scan);

/**
 * Removes scans that lie elsewhere when the map goes to another place. The user's own are only switched off, because the app
 * couldn't bring them back; with `usersStay` they stay as they are, and so do those that he had open last. Returns whether
 * anything has changed.
 */
export function leaveBehind(position: LatLonPair, usersStay = false): boolean {
  const elsewhere = app.scans.filter(
    (scan) =>
      !scan.live &&
      !(usersStay && (isUsers(scan) || wasOpenLast(scan))) &&
      scan.prep.pts.length > 0 &&
      !isAround(position, centroid(scan.prep)),
  );
  for (const scan of elsewhere) scan.on = false;
  app.scans = app.scans.filter((scan) => isUsers(scan) || !elsewhere.includes(scan));
  return elsewhere.length > 0;
}

/** A recording's key may be this much older than its first position, in ms. */
const UNTIL_FIRST_POSITION = 60_000;

/** Whether the candidate is among these scans, also when the user has loaded it from another source. */
export const isAmong = (scans: readonly LoadedScan[], { id, t, who }: Pick<Candidate, "id" | "t" | "who">) =>
  scans.some(
    ({ key, prep }) =>
      key === id ||
      (!who && recordedTimes(prep).some(([from, to]) => t >= from - UNTIL_FIRST_POSITION && t <= to)),
  );
