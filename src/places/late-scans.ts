/**
 * The map of a place comes from what lies on this device. What the account and friends have beyond that is brought later,
 * while the angler uses the map: nothing covers it, and what he has switched or removed meanwhile stays so.
 */

import { isAround } from "../app/place";
import { app } from "../app/state";
import type { LatLon } from "../base/geo";
import { centroid } from "../scan/intake";
import { type Candidate, failureOf } from "./candidate";
import { importDepths } from "./depths-first";
import { broughtFrom, isAmong, isUsers } from "./map-scans";

/** What was found around a place, and which of it is to be shown. */
export interface Found {
  scans: readonly Candidate[];
  isShown: (candidate: Candidate) => boolean;
}

/** Gives what couldn't be read, and whether the list of scans has changed. */
export async function bringLate(before: Found, now: Found, centre: LatLon, signal: AbortSignal) {
  const problems: string[] = [];
  const isElsewhere = app.scans.some(
    (scan) => scan.on && isUsers(scan) && !isAround(centre, centroid(scan.prep)),
  );
  if (isElsewhere) return { problems, isChanged: false };

  const gone = without(before.scans, now.scans).flatMap(({ version }) => broughtFrom(version) ?? []);
  const staying = app.scans.filter((scan) => !gone.includes(scan));
  const late = without(now.scans, before.scans).filter((candidate) => !isAmong(staying, candidate));
  let added = 0;
  for (const candidate of late) {
    if (signal.aborted) break;
    const context = { on: now.isShown(candidate), beside: true };
    try {
      const { scan } = await importDepths(candidate, context, { signal, report() {} });
      if (scan) added++;
    } catch (error) {
      if (!signal.aborted) problems.push(failureOf(candidate, error));
    }
  }
  // An older map of the water is better than none.
  if (added < late.length) return { problems, isChanged: added > 0 };
  for (const candidate of now.scans) {
    const scan = late.includes(candidate) ? null : broughtFrom(candidate.version);
    const on = now.isShown(candidate);
    if (scan && before.isShown(candidate) !== on) scan.on = on;
  }
  app.scans = app.scans.filter((scan) => !gone.includes(scan));
  return { problems, isChanged: added + gone.length > 0 };
}

const without = (scans: readonly Candidate[], others: readonly Candidate[]) =>
  scans.filter(({ version }) => !others.some((other) => other.version === version));
