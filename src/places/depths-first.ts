/**
 * The map of a place needs only the depths of its scans. Their sonar takes many times as long to read: it follows, one scan
 * after another, while the angler uses the map.
 */

import { app } from "../app/state";
import { eitherOf } from "../base/http";
import { dateFromFileName } from "../base/moments";
import { awaited } from "../echo/findings";
import { keepView } from "../live/build";
import type { ReadingOptions } from "../scan/import-worker";
import type { Intake } from "../scan/intake";
import type { Imported, LoadContext, LoadedScan } from "../scan/records";
import { importFile, importing, type ScanFile } from "../survey/import";
import { rebuildAwaited } from "../survey/rebuild";
import { renderScanList } from "../survey/scan-list";
import { addScanToMap } from "../survey/scans";
import type { Candidate } from "./candidate";
import { bringForPlace } from "./map-scans";

/** Scans that are on the map without their sonar, each with the function that reads it. */
const unheard = new WeakMap<LoadedScan, (signal: AbortSignal) => Promise<Imported>>();

interface Listening extends Pick<ReadingOptions, "report"> {
  signal: AbortSignal;
}

/** Like `importFile`, for a scan of a place: reads only the depths, `addSonar` reads the rest. */
export async function importDepths(
  candidate: Pick<Candidate, "id" | "num" | "srv" | "who" | "version">,
  file: ScanFile,
  how: Pick<LoadContext, "on" | "beside">,
  following: Listening,
): Promise<Imported> {
  const { id: key, num, srv, who, version } = candidate;
  const context = { num, key, srv, who, ...how };
  const { imported, isWhole } = await readDepths(file, context, following);
  if (!imported.scan) return imported;
  bringForPlace(imported.scan, version);
  const readAll = async (signal: AbortSignal) => {
    const whole = await importFile(file, context, { signal, report: () => {} });
    if (whole.scan) bringForPlace(whole.scan, version);
    return whole;
  };
  if (!isWhole) {
    unheard.set(imported.scan, readAll);
    awaited.add(imported.scan);
  }
  return imported;
}

async function readDepths(file: ScanFile, context: LoadContext, { signal, report }: Listening) {
  if (file.qlmSon) {
    const { name, type, lastModified } = file;
    const depths = new File([file], name, { type, lastModified });
    return { imported: await importFile(depths, context, { signal, report }), isWhole: false };
  }
  // An archive gives its depths before its sonar: the reading is aborted once the depths are there.
  const reading = new AbortController();
  const found: Intake[] = [];
  const early = (intake: Intake) => {
    found.push(intake);
    reading.abort();
  };
  try {
    return {
      imported: await importFile(file, context, { early, report, signal: eitherOf(signal, reading.signal) }),
      isWhole: true,
    };
  } catch (error) {
    const [intake] = found;
    if (!intake) throw error;
    return {
      imported: await addScanToMap({ intake, name: dateFromFileName(file), context }),
      isWhole: false,
    };
  } finally {
    reading.abort();
  }
}

/** Reads the missing sonar of the scans on the map. The signal aborts it; the next call goes on from there. */
export async function addSonar(signal: AbortSignal): Promise<void> {
  let isAdded = false;
  for (const scan of [...app.scans]) {
    // One import for each scan, so that files that the user imports meanwhile get their turn.
    if (unheard.has(scan)) isAdded = (await importing(() => addSonarTo(scan, signal))) || isAdded;
  }
  if (isAdded) await importing(() => rebuildAwaited(keepView));
}

async function addSonarTo(before: LoadedScan, signal: AbortSignal): Promise<boolean> {
  const readAll = unheard.get(before);
  if (signal.aborted || !readAll || !app.scans.includes(before)) return false;
  try {
    const { result, scan } = await readAll(signal);
    if (!scan) return false;
    scan.on = before.on;
    const isReplaced = result === "replaced";
    // Its row still hides and removes the scan without sonar.
    if (isReplaced) renderScanList();
    // The scan was taken off the map meanwhile, and must not come back.
    if (!isReplaced) app.scans = app.scans.filter((other) => other !== scan);
    return isReplaced;
  } catch (error) {
    if (signal.aborted) return false;
    console.warn("sonar of a scan:", error);
    unheard.delete(before);
    awaited.delete(before);
    return false;
  }
}
