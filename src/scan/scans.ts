/** The list of loaded scans: how one comes in, and how it leaves every trace of the app. */

import { app } from "../app/state";
import { distKm } from "../base/geo";
import { attempt } from "../base/guard";
import { idbDo } from "../base/scan-store";
import { drawEcho } from "../echo/operations";
import { Sess } from "../places/sess";
import { texts } from "../texts";
import { slovak } from "../texts/shared";
import { bottomAttributes } from "./attributes";
import { parseScanDataCsv } from "./bathymetry";
import { fmtDateTime } from "./format";
import { centroid, type Intake, makeIntake, spanOf } from "./intake";
import { ScanNames } from "./names";
import { rebuild } from "./operations";
import type { Imported, LoadContext, LoadedScan, SonarLog } from "./records";
import { UpQ } from "./upload-queue";

/** A scan farther away than this is another lake. */
const NEW_LAKE_KM = 3;
/** An overlapping scan replaces the older one when it is at least this long, compared with it. */
const REPLACING_SHARE = 0.8;

interface NewScan {
  /** The scan made ready, or the text of a scan-data file. */
  intake?: Intake;
  text?: string;
  /** Empty for its date and time. */
  name: string;
  sonar?: SonarLog | null;
  context?: LoadContext | null;
}

/** Adds one scan. The callers rebuild the map, once for all their scans. */
export function addScanToMap({
  text = "",
  name,
  sonar = null,
  intake = makeIntake(parseScanDataCsv(text, texts.scan.errors), sonar, texts.scan.errors),
  context = null,
}: NewScan): Imported {
  const { prep, span, centre } = intake;
  if (!prep.pts.length) throw new Error(texts.scan.noPoints);

  let notice = "";
  if (app.scans.length && distKm(centre, centroid(app.scans[0].prep)) > NEW_LAKE_KM) {
    app.scans = [];
    notice = texts.scan.newLake;
  }
  const older = app.scans.find((scan) => overlaps(spanOf(scan.prep), span));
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
  const [olderStart, olderEnd] = spanOf(older.prep);
  if (span[1] - span[0] < REPLACING_SHARE * (olderEnd - olderStart)) {
    return { result: "refused", scan: null, notice: slovak.scan.shownAlready(scan.name, older.name) };
  }
  takeOver(scan, older);
  app.scans[app.scans.indexOf(older)] = scan;
  return { result: "replaced", scan, notice: sonar ? texts.scan.sonarAdded : "" };
}

/** Whether the map has anything to show. */
export const isAnyShown = () => app.scans.some((scan) => scan.on && scan.prep.pts.length > 0);

/** Whether they share more than half of the shorter one. */
function overlaps([a0, a1]: [number, number], [b0, b1]: [number, number]): boolean {
  return Math.min(a1, b1) - Math.max(a0, b0) > 0.5 * Math.min(a1 - a0, b1 - b0);
}

function prefixOf(context: LoadContext | null): string {
  if (context?.who) return `👤 ${context.who} · `;
  if (context?.num) return `#${context.num} · `;
  return context?.srv ? "☁ " : "";
}

/** What the older entry had and the new one lacks. */
function takeOver(scan: LoadedScan, older: LoadedScan): void {
  if (older.num && !scan.num) {
    const { num, key, name, base, on } = older;
    Object.assign(scan, { num, key, name, base, on });
  }
  if (!scan.sonar && older.sonar) {
    scan.sonar = older.sonar;
    scan.name = older.name;
    scan.base = older.base;
    bottomAttributes(scan.prep, older.sonar);
  }
}

/** Removes the scan with this store key from the map, the places, the upload queue and the device. */
export function dropScan(key: string): void {
  const before = app.scans.length;
  app.scans = app.scans.filter((scan) => scan.key !== key);
  Sess.forgetScan(key);
  UpQ.drop(key);
  idbDo("readwrite", (store) => {
    store.delete(key);
  }).catch((error) => console.warn("scan store:", error));
  if (app.scans.length === before) return;
  if (!app.scans.length) app.echo = null;
  rebuild();
  if (!app.scans.length) attempt("sonar", drawEcho);
}
