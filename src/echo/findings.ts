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

/** What was found in the recording that is in sight, or that it can't be read any more: its picture is out of date. */
export const shownChanged = news();
/** All scans have been looked through: what they have in common is out of date. */
export const searchEnded = news();

interface Findings {
  water: Promise<WaterLevels>;
  fish: FishTrack[];
  /** Sensitivity that the fish were found with, and the one that they are being looked for with. */
  fishS: number;
  wanted: number;
  snags: SnagGroup[] | null;
}

const known = new WeakMap<SonarLog, Findings>();

/** For a recording that has grown a little: what was found in it so far stands, and isn't looked for again. */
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

/** Fails when the recording can't be read. */
export const waterOf = async (scan: LoadedScan): Promise<WaterLevels | null> =>
  (await findingsOf(scan)?.water) ?? null;

/** Scans whose recording the browser has no more. */
export const silenced = new WeakSet<LoadedScan>();
/** Scans whose recorded sonar is still to be read. */
export const awaited = new WeakSet<LoadedScan>();

/** After a recording couldn't be read the scan goes on without it. Any other failure stays one. */
export function loseSonar(scan: LoadedScan, log: SonarLog, error: unknown): void {
  if (!(error instanceof DOMException)) throw error;
  console.warn("sonar:", error);
  // Whoever else has tried to read it may have told already.
  if (scan.sonar !== log) return;
  scan.sonar = null;
  silenced.add(scan);
  showMessage(`${scan.name}: ${texts.echo.lost}`, { refusal: true });
  shownChanged();
}

/** Always the same lists, so that who keeps a drawing of them sees that nothing has changed. */
const NO_FISH: FishTrack[] = [];
const NO_SNAGS: SnagGroup[] = [];

/** The fish of the scan's recording in the order of their times; empty while they are first looked for. */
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

/** How many scans are being looked through, and how often all had ended: what shows the findings then has an old picture. */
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
    // Else another sensitivity was chosen meanwhile.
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
  // The others would draw it all again, each for its own few.
  if (searches.running) return;
  searches.ended++;
  compose();
  searchEnded();
}
