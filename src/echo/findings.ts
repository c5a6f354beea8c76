/**
 * What was found in each recording: levels of its water, fish, snags. The search runs in the background: until it has ended
 * the last result stands, then everything that shows fish or snags is drawn again.
 */

import { showMessage } from "../app/message";
import { news } from "../base/operation";
import { optionNumber } from "../map/option-values";
import { compose } from "../map/overlays";
import type { LoadedScan, SonarLog } from "../scan/records";
import { texts } from "../texts";
import type { FishTrack, WaterLevels } from "./fish";
import type { SnagGroup } from "./snags";
import { echo } from "./state";
import { typedTrack } from "./track";
import { EchoWorkers } from "./workers";

/** The findings in the shown recording have changed, or it can't be read any more: its picture is out of date. */
export const shownChanged = news();
/** All scans have been searched: drawings that show the findings of several scans are out of date. */
export const searchEnded = news();

interface Findings {
  water: Promise<WaterLevels>;
  fish: FishTrack[];
  /** Sensitivity of the search that has found the fish, and that of the latest search. */
  fishS: number;
  wanted: number;
  snags: SnagGroup[] | null;
}

const known = new WeakMap<SonarLog, Findings>();

/** For a recording that has grown a little: keeps its findings, so that it isn't searched again. */
export function keepFindings(before: SonarLog, now: SonarLog): void {
  const findings = known.get(before);
  if (findings) known.set(now, findings);
}

/** A log computed from depths has quiet water. */
export const QUIET_WATER = 80;

function findingsOf(scan: LoadedScan): Findings | null {
  const log = scan.sonar;
  if (!log?.t.length) return null;
  let findings = known.get(log);
  if (!findings) {
    findings = {
      water: EchoWorkers.water(log, typedTrack(scan.prep.pts)),
      fish: [],
      fishS: 0,
      wanted: 0,
      snags: null,
    };
    known.set(log, findings);
  }
  return findings;
}

/** Rejects when the recording can't be read. */
export const waterOf = async (scan: LoadedScan): Promise<WaterLevels | null> =>
  (await findingsOf(scan)?.water) ?? null;

/** Scans whose recording the browser has lost. */
export const silenced = new WeakSet<LoadedScan>();
/** Scans whose recorded sonar is still to be read. */
export const awaited = new WeakSet<LoadedScan>();

/** Removes a recording that can't be read from its scan. Any other error is thrown again. */
export function loseSonar(scan: LoadedScan, log: SonarLog, error: unknown): void {
  if (!(error instanceof DOMException)) throw error;
  console.warn("sonar:", error);
  // Another reader of the same recording may have reported it already.
  if (scan.sonar !== log) return;
  scan.sonar = null;
  silenced.add(scan);
  showMessage(`${scan.name}: ${texts.echo.lost}`, { refusal: true });
  shownChanged();
}

/** Always the same arrays, because cached drawings compare them by identity. */
const NO_FISH: FishTrack[] = [];
const NO_SNAGS: SnagGroup[] = [];

/** The fish of the scan's recording in the order of their times; empty during the first search. */
export function detectFish(scan: LoadedScan): FishTrack[] {
  const findings = findingsOf(scan);
  if (!findings) return NO_FISH;
  const sensitivity = optionNumber("eFishS");
  if (findings.wanted !== sensitivity) void look(scan, findings, sensitivity);
  return findings.fish;
}

export function detectSnags(scan: LoadedScan): SnagGroup[] {
  const findings = findingsOf(scan);
  if (findings && !findings.wanted) void look(scan, findings, optionNumber("eFishS"));
  return findings?.snags ?? NO_SNAGS;
}

/** How many searches are running, and how often all had ended: cached drawings of the findings are then out of date. */
export const searches = { running: 0, ended: 0 };

async function look(scan: LoadedScan, findings: Findings, sensitivity: number): Promise<void> {
  findings.wanted = sensitivity;
  const { pts } = scan.prep;
  const log = scan.sonar!;
  searches.running++;
  try {
    const water = await findings.water;
    const search = { track: typedTrack(pts), water, sensitivity, snags: !findings.snags };
    const { fish, snags } = await EchoWorkers.search(log, search);
    // Drop the result when another sensitivity was chosen meanwhile.
    if (findings.wanted === sensitivity) {
      findings.fish = fish.map((found) => ({ ...found, p: pts[found.p] }));
      findings.fishS = sensitivity;
      if (snags) findings.snags = snags.map((found) => ({ ...found, p: pts[found.p] }));
      const inSight = echo.shown?.r.sc?.sonar;
      if (inSight && known.get(inSight) === findings) shownChanged();
    }
  } catch (error) {
    loseSonar(scan, log, error);
  } finally {
    searches.running--;
  }
  // Only the last search to end redraws the map, or each would.
  if (searches.running) return;
  searches.ended++;
  compose();
  searchEnded();
}
