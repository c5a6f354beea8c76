/**
 * Brings scans onto the map of a place one after another, while the angler uses it. Scans that he has switched off or
 * removed meanwhile don't come back.
 */

import { isAround } from "../app/place";
import { app } from "../app/state";
import type { LatLonPair } from "../base/geo";
import { keepView } from "../live/build";
import { centroid } from "../scan/intake";
import { importing, type ScanFile } from "../survey/import";
import { rebuildAwaited } from "../survey/rebuild";
import { type Candidate, failureOf, type Tell } from "./candidate";
import { addSonar, importDepths } from "./depths-first";
import { broughtFrom, isAmong, isUsers } from "./map-scans";
import type { LoadMode } from "./scan-load-mode";
import { type Chosen, latestAlone, shownBy } from "./shown";

/** When a download takes longer, the sonar of the scans on the map is read meanwhile, in ms. */
const SONAR_AFTER = 500;

export interface Arrival {
  /** Scans that the map has or has had; the user may have removed them since. */
  known: readonly Candidate[];
  chosen: Chosen;
  mode: LoadMode;
  centre: LatLonPair;
  /** False once the map shows the user's own scans, and needs no others. */
  isWanted: () => boolean;
}

/** How the caller follows the scans that are being brought. */
export interface ArrivalFollower {
  signal: AbortSignal;
  tell: Tell;
  /** Collects what the user is told of scans that can't be read. */
  problems: string[];
}

/**
 * Brings all scans, and returns false when some are missing. Until all are there, scans that are gone from the account stay:
 * an older map is better than none.
 */
export async function bringAll(
  arrival: Arrival,
  all: readonly Candidate[],
  following: ArrivalFollower,
): Promise<boolean> {
  const gone = without(arrival.known, all);
  const isShown = shownAmong(arrival, all);
  let isWhole = true;
  // Scans that are shown come before hidden ones.
  for (const candidate of all.toSorted((a, b) => Number(isShown(b)) - Number(isShown(a)))) {
    isWhole = (await bring(candidate, gone, arrival, following)) && isWhole;
  }
  if (isWhole) await remove(gone, arrival, following);
  return isWhole;
}

/** Brings the first scan that can be had, which replaces any other. */
export async function bringFirst(
  arrival: Arrival,
  all: readonly Candidate[],
  following: ArrivalFollower,
): Promise<boolean> {
  for (const candidate of all) {
    const others = without(arrival.known, [candidate]);
    if (!(await bring(candidate, others, arrival, following))) continue;
    await remove(others, arrival, following);
    return true;
  }
  return false;
}

/**
 * Brings a scan, unless the map has it or has had it. Scans that are about to be removed (`gone`) don't count. Returns false
 * when it is missing.
 */
async function bring(
  candidate: Candidate,
  gone: readonly Candidate[],
  arrival: Arrival,
  following: ArrivalFollower,
): Promise<boolean> {
  const { signal, tell, problems } = following;
  signal.throwIfAborted();
  const leaving = scansOf(gone);
  const staying = app.scans.filter((scan) => !leaving.includes(scan));
  if (isIn(arrival.known, candidate) || isAmong(staying, candidate)) return true;
  if (!isMapFree(arrival)) return false;
  const listening = setTimeout(addSonar, SONAR_AFTER, signal);
  const file = await candidate.read(tell).finally(() => clearTimeout(listening));
  if (!file) return false;
  return importing(async () => {
    if (signal.aborted || !isMapFree(arrival)) return false;
    try {
      return await add(candidate, file, arrival, signal);
    } catch (error) {
      if (!signal.aborted) problems.push(failureOf(candidate, error));
      return false;
    }
  });
}

async function add(candidate: Candidate, file: ScanFile, arrival: Arrival, signal: AbortSignal) {
  const before = arrival.known;
  const wasShown = shownAmong(arrival, before);
  arrival.known = [...before, candidate];
  const isShown = shownAmong(arrival, arrival.known);
  const context = { on: isShown(candidate), beside: true };
  const { scan } = await importDepths(candidate, file, context, { signal, report() {} });
  if (!scan) return false;
  const changed = before.filter((other) => wasShown(other) !== isShown(other));
  switchScans(changed, isShown);
  return true;
}

const remove = (candidates: readonly Candidate[], arrival: Arrival, { signal }: ArrivalFollower) =>
  importing(async () => {
    const gone = scansOf(candidates);
    if (signal.aborted || !gone.length || !isMapFree(arrival)) return;
    app.scans = app.scans.filter((scan) => !gone.includes(scan));
    drawLate();
  });

/** Switches the scans that are on the map, and draws it anew. */
export function switchScans(candidates: readonly Candidate[], isShown: (candidate: Candidate) => boolean) {
  for (const candidate of candidates) {
    for (const scan of scansOf([candidate])) scan.on = isShown(candidate);
  }
  drawLate();
}

function drawLate(): void {
  void rebuildAwaited(() => {
    if (!app.grid?.empty) keepView();
  });
}

/** Whether the map can still take the scans: they are wanted, and the user looks at no scan of another water. */
const isMapFree = ({ centre, isWanted }: Arrival) =>
  isWanted() && !app.scans.some((scan) => scan.on && isUsers(scan) && !isAround(centre, centroid(scan.prep)));

const shownAmong = ({ mode, chosen }: Arrival, present: readonly Candidate[]) =>
  shownBy(mode === "list" ? latestAlone(present) : chosen, mode);

const scansOf = (candidates: readonly Candidate[]) =>
  candidates.flatMap(({ version }) => broughtFrom(version) ?? []);
const isIn = (candidates: readonly Candidate[], { version }: Candidate) =>
  candidates.some((other) => other.version === version);
const without = (candidates: readonly Candidate[], others: readonly Candidate[]) =>
  candidates.filter((candidate) => !isIn(others, candidate));
