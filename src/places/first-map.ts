/** The first map of a place: what lies on this device, read under the loading dialog. It builds a new list of scans. */

import { showLoading } from "../app/loading";
import { app } from "../app/state";
import { GridWorker } from "../scan/grid-worker";
import type { LoadedScan } from "../scan/records";
import { texts } from "../texts";
import { type Candidate, failureOf } from "./candidate";
import { importDepths } from "./depths-first";
import { broughtFrom, isAmong } from "./map-scans";
import { tellProblems } from "./problems";
import { ScanLoadMode } from "./scan-load-mode";

interface Wanted {
  found: readonly Candidate[];
  /** Tried one after another when none of `found` can be read. */
  others: readonly Candidate[];
  isShown: (candidate: Candidate) => boolean;
  /** Whether a scan of the last map is on this one, too. */
  stays: (scan: LoadedScan) => boolean;
}

/** Problems are told this much later, as the place's own message comes first, in ms. */
const REPORT_AFTER = 600;

interface Read {
  loaded: number;
  /** What the user is told of scans that couldn't be read. */
  problems: string[];
}

/** Returns the number of scans that could be read. */
export async function showFound(wanted: Wanted, signal: AbortSignal): Promise<number> {
  const { found, others, isShown, stays } = wanted;
  const kept = app.scans.filter(stays);
  const missing = found.filter((candidate) => !isAmong(kept, candidate));
  GridWorker.prepare();
  const read = await readEach(missing, isShown, signal);
  // A recording holds nothing to show if the tablet died soon after its start.
  for (const candidate of missing.length ? others : []) {
    if (read.loaded || signal.aborted) break;
    const next = await readEach([candidate], () => true, signal);
    read.loaded = next.loaded;
    read.problems.push(...next.problems);
  }
  // The recorder may have put its scan on the new list meanwhile.
  const isRecorded = app.scans.some(({ live }) => live);
  app.scans.push(...kept.filter(({ live }) => !(live && isRecorded)));
  signal.throwIfAborted();
  ScanLoadMode._forceOn = null;
  if (read.problems.length) setTimeout(tellProblems, REPORT_AFTER, read.problems);
  return read.loaded;
}

/** Scans that are on the map already aren't read again. */
async function readEach(
  found: readonly Candidate[],
  isShown: (candidate: Candidate) => boolean,
  signal: AbortSignal,
): Promise<Read> {
  const ready = found.map(({ version }) => broughtFrom(version));
  const failures: string[] = [];
  const refusals: string[] = [];
  let loaded = 0;
  app.scans = [];
  for (const [i, candidate] of found.entries()) {
    if (signal.aborted) break;
    const known = ready[i];
    if (known) {
      known.on = isShown(candidate);
      app.scans.push(known);
      loaded++;
      continue;
    }
    showLoading(texts.places.loading(i + 1, found.length));
    try {
      const file = await candidate.read();
      if (signal.aborted) break;
      if (!file) continue;
      const { result, notice } = await importDepths(candidate, file, { on: isShown(candidate) }, { signal });
      if (result === "no access") break;
      loaded++;
      if (result === "refused") refusals.push(notice);
    } catch (error) {
      failures.push(failureOf(candidate, error));
    }
  }
  return { loaded, problems: [...failures, ...refusals] };
}
