/**
 * A boat that scans is recorded. When the link breaks, or the angler takes the button that saves for STOP, the recording goes
 * on by itself once the boat is back, as the same scan; and the scan's end tells how much is missing.
 */

import { app } from "../app/state";
import { toast } from "../app/toast";
import { every } from "../base/beat";
import { steadyNow } from "../base/clock";
import { attempt } from "../base/guard";
import { fmtSpan } from "../base/moments";
import { Auto } from "../boat/auto";
import { believedSpeed } from "../boat/belief";
import { isScanning } from "../boat/course";
import { isAnswering } from "../boat/link-quality";
import { Live, runningKey } from "../boat/live";
import { boatToast, panelMessage } from "../boat/messages";
import { DRIVING } from "../boat/standing";
import type { DepthRow } from "../scan/records";
import { texts } from "../texts";
import type { CutOff } from "./earlier";
import { measurementEnded } from "./news";
import { goOnWith } from "./recording";
import { aheadOfClock } from "./recording-clock";

const CHECK = 1000;
/** Without a new sample for so long a part of the bottom is missing, in ms. */
const SILENCE = 10_000;
const NOTICE = 10_000;

/** The scan that is under way, or the last one. Times are those of `steadyNow`, but for that of the newest sample. */
let scan = newScan();
let isUnderWay = false;

function newScan() {
  const now = steadyNow();
  return {
    recording: null as Omit<CutOff, "until"> | null,
    newest: Live.rows.at(-1)?.t ?? Date.now(),
    /** When the last new sample was found, and when the code last looked for one. */
    measured: now,
    looked: now,
    /** The gaps that are over, in ms. */
    missing: 0,
  };
}

export function setUpScanRecording(): void {
  every(CHECK, () => attempt("recording of the scan", follow));
  measurementEnded.also(() => {
    // A preview has no key.
    if (Live.key && isScanning() && !Auto.connected && Live.sim === Auto.simulated) tellBoatSailsOn();
  });
}

function follow(): void {
  if (isScanning() && !isUnderWay) scan = newScan();
  isUnderWay = isScanning();
  if (!isUnderWay) return;
  scan.looked = steadyNow();
  if (Live.recording) look();
  else if (isSailing()) goOn();
}

function goOn(): void {
  if (!Live.on || scan.recording?.simulated !== Auto.simulated) return;
  goOnWith({ ...scan.recording, until: steadyNow() + CHECK });
}

/**
 * The boat goes on with its scan, which was stopped. `key` is that of its recording, which this page may not know. False when
 * nothing of it was recorded.
 */
export function recordOn(key?: string): boolean {
  if (Live.recording) return true;
  const { simulated } = Auto;
  if (key && key !== scan.recording?.key) scan.recording = { key, simulated, ahead: 0 };
  isUnderWay = scan.recording?.simulated === simulated;
  scan.measured = steadyNow();
  // At once: until its speed is known, the boat would leave metres of its lane unmeasured.
  if (isScanning()) goOn();
  return isUnderWay;
}

function look(): void {
  const key = runningKey();
  if (key) scan.recording = { key, simulated: Live.sim, ahead: aheadOfClock() };
  const newest = Live.rows.at(-1)?.t ?? scan.newest;
  if (newest === scan.newest) return;
  scan.missing += Math.min(gap(), unmeasured(Live.rows, scan.newest));
  scan.newest = newest;
  scan.measured = scan.looked;
}

function gap(): number {
  const silent = scan.looked - scan.measured;
  return silent > SILENCE ? silent : 0;
}

/** Gaps by the samples' own times: after the page was frozen they may all come late, with none missing. */
function unmeasured(rows: readonly DepthRow[], since: number): number {
  let next = rows[rows.length - 1].t;
  // The tablet's clock was set back.
  if (next < since) return Number.POSITIVE_INFINITY;
  let missing = 0;
  for (let i = rows.length - 2; next > since; i--) {
    const t = Math.max(since, rows[i]?.t ?? since);
    if (next - t > SILENCE) missing += next - t;
    next = t;
  }
  return missing;
}

/** By the boat's present status: out of reach it may have been paused, taken out of the water, on its way home, or at its end. */
function isSailing(): boolean {
  const { st, hold } = Auto;
  if (!isAnswering() || !st?.water || st.emerg || st.paused || hold) return false;
  return believedSpeed() > DRIVING;
}

/** Tells the angler how much of the running or just ended scan isn't recorded; empty when nothing is missing. */
export function whatScanLacks(): string {
  if (Live.recording) look();
  const missing = scan.missing + gap();
  return missing ? texts.live.recording.missing(fmtSpan(missing)) : "";
}

function tellBoatSailsOn(): void {
  const text = `${texts.boat.stopByHand} ${texts.live.recording.goesOn}`;
  panelMessage(text);
  if (app.boatMode) boatToast(text, NOTICE);
  else toast(text, NOTICE);
}
