/** The list of loaded scans, and how one comes in. */

import { app } from "../app/state";
import { distKm } from "../base/geo";
import { fmtDateTime } from "../base/moments";
import { bottomAttributes, dropIdleStretches } from "../scan/attributes";
import { parseScanDataCsv } from "../scan/bathymetry";
import { centroid, type Intake, makeIntake } from "../scan/intake";
import { isShown } from "../scan/merge";
import type { Imported, LoadContext, LoadedScan, SonarLog } from "../scan/records";
import { recordedTimes, sharedLength, type Times, totalLength } from "../scan/times";
import { texts } from "../texts";
import { ScanNames } from "./names";

/** A scan farther away than this is another lake. */
const NEW_LAKE_KM = 3;
/** An overlapping scan replaces the older one when it is at least this long, compared with it. */
const REPLACING_SHARE = 0.8;
/** When the older one is shorter than this share of it, they aren't the same recording: each has its own name and number. */
const SAME_SHARE = 0.8;

export interface NewScan {
  /** The scan made ready, or the text of a scan-data file. */
  intake?: Intake;
  text?: string;
  /** Empty for its date and time. */
  name: string;
  sonar?: SonarLog | null;
  context?: LoadContext | null;
}

/** Adds one scan. The callers rebuild the map, once for all their scans. */
export async function addScanToMap({
  text,
  name,
  sonar = null,
  intake = makeIntake(parseScanDataCsv(text ?? "", texts.scan.errors), texts.scan.errors),
  context = null,
}: NewScan): Promise<Imported> {
  const { prep, times, centre } = intake;
  if (!prep.pts.length) throw new Error(texts.survey.noPoints);

  let notice = "";
  if (!context?.beside && app.scans.length && distKm(centre, centroid(app.scans[0].prep)) > NEW_LAKE_KM) {
    app.scans = [];
    notice = texts.survey.newLake;
  }
  const older = app.scans.find((scan) => overlaps(recordedTimes(scan.prep), times));
  const scan: LoadedScan = {
    name: `${prefixOf(context)}${name || fmtDateTime(prep.start)}${sonar ? " · sonar" : ""}`,
    prep,
    on: context?.on !== false,
    sonar,
    num: context?.num,
    key: context?.key,
  };
  ScanNames.apply(scan);

  if (!older) {
    app.scans.push(scan);
    return { result: "added", scan, notice };
  }
  if (totalLength(times) < REPLACING_SHARE * totalLength(recordedTimes(older.prep))) {
    return { result: "refused", scan: null, notice: texts.survey.shownAlready(scan.name, older.name) };
  }
  takeOver(scan, older);
  app.scans[app.scans.indexOf(older)] = scan;
  if (!sonar && scan.sonar) await bottomAttributes(prep, scan.sonar);
  return { result: "replaced", scan, notice: sonar && !older.sonar ? texts.survey.sonarAdded : "" };
}

/** Whether the map has anything to show. */
export const isAnyShown = () => app.scans.some(isShown);

/** Whether they share more than half of the shorter one. */
const overlaps = (a: Times, b: Times) => sharedLength(a, b) > 0.5 * Math.min(totalLength(a), totalLength(b));

function prefixOf(context: LoadContext | null): string {
  if (context?.who) return `👤 ${context.who} · `;
  if (context?.num) return `#${context.num} · `;
  return context?.srv ? "☁ " : "";
}

/** What the older entry had and the new one lacks. */
function takeOver(scan: LoadedScan, older: LoadedScan): void {
  const { sonar } = older;
  const lacksSonar = !scan.sonar && sonar !== null;
  if (lacksSonar) {
    scan.sonar = sonar;
    dropIdleStretches(scan.prep, sonar.t);
  }
  // Idle stretches are gone from both by now.
  const [length, olderLength] = [scan, older].map(({ prep }) => totalLength(recordedTimes(prep)));
  const { num, key, name, base, on } = older;
  if (olderLength < SAME_SHARE * length) {
    if (lacksSonar) scan.name += " · sonar";
    return;
  }
  if (num && !scan.num) Object.assign(scan, { num, key, name, base, on });
  if (lacksSonar) Object.assign(scan, { name, base });
}
