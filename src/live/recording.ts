/**
 * The life of a measurement. A preview only shows what the boat sends; a recording is saved every few seconds, and becomes a
 * scan of this device at its end. While one is being ended, the next one waits.
 */

import { isUnsaved, saveRecording } from "../app/leave";
import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { showMessage } from "../app/message";
import { session } from "../app/session";
import { after } from "../base/beat";
import { attempt } from "../base/guard";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { UpQ } from "../library/upload-queue";
import { startOf } from "../scan/recording-store";
import { ScanNo } from "../survey/numbers";
import { texts } from "../texts";
import { buildFinished, buildLiveMap } from "./build";
import { claimRecording } from "./claims";
import { type CutOff, expectToGoOn, readEarlier, toGoOnWith } from "./earlier";
import { enter, queueUpload } from "./entry";
import { ScanJoinMode } from "./join-mode";
import { measurementBegins, measurementEnded, recordingContinued, recordingSaved } from "./news";
import { goOnBehind } from "./recording-clock";
import { beginSaving, endSaving, FEWEST_ROWS, finish, isRefused, save } from "./saving";
import { continueSonar, moveSonar } from "./sonar-recording";

/** The preview is back so long after a stop. */
const PREVIEW = 600;

/** Pending while a new recording looks for an earlier scan to continue. */
let continuing: Promise<void> | null = null;
/** Pending while a recording is being saved; and what begins after that. */
let ending: Promise<boolean> | null = null;
let next: "preview" | "recording" | null = null;

const hasSource = () => Boolean(window.AndroidLive);

export function setUpRecording(): void {
  saveRecording.perform(saveRunning);
  document.addEventListener("visibilitychange", () => document.hidden && saveRunning());
  window.addEventListener("pagehide", saveRunning);
  window.addEventListener("beforeunload", (event) => {
    // Save already now: there is time for it until the next page has loaded.
    void saveRunning();
    if (isRefused() || isUnsaved()) event.preventDefault();
  });
}

/** Shows what the sonar sees, without recording; or records. A preview needs a live source. */
export function startMeasuring(preview: boolean): void {
  if (Live.on || (preview && !hasSource())) return;
  if (ending) next = preview && next !== "recording" ? "preview" : "recording";
  else begin(preview && !toGoOnWith());
}

/** Continues a recording: at once, or as soon as the boat is back. */
export function goOnWith(recording: CutOff): void {
  if (Live.recording) return;
  expectToGoOn(recording);
  if (Live.on && toGoOnWith()) void startRecording();
}

/** A preview turns into a recording without a pause. */
export async function startRecording(): Promise<void> {
  if (Live.recording) return;
  if (Live.on) endPreview();
  startMeasuring(false);
}

function begin(preview: boolean): void {
  Object.assign(Live, {
    on: true,
    preview,
    sim: Auto.simulated,
    key: preview ? null : `live:${Date.now()}`,
    num: preview ? "–" : "…",
    cont: 0,
    rows: [],
    last: { la: Number.NaN, lo: Number.NaN },
    scan: null,
  });
  measurementBegins();
  if (Live.key) {
    beginSaving(Live.key);
    navigator.storage?.persist?.().catch(() => console.info("The browser may delete stored scans."));
    const reading = goOn(Live.key).finally(() => {
      if (continuing === reading) continuing = null;
      void saveRunning();
    });
    continuing = reading;
  }
  attempt("live: start", () => window.AndroidLive?.start?.());
}

/** Resolves once a new recording knows whether it continues an earlier scan. */
export const hasJoined = () => continuing ?? Promise.resolve();

/** Continues the scan that was just cut off or, if the angler wants that, the last one of the day. */
async function goOn(key: string): Promise<void> {
  const before = await readEarlier().catch((error) => console.warn("earlier scan:", error));
  if (before) {
    const beginning = Math.min(startOf(key), Live.rows[0]?.t ?? Number.POSITIVE_INFINITY);
    const span = goOnBehind(before.rows.at(-1)!.t, beginning, before.ahead);
    if (span) moveSonar(span);
    Live.rows = [...before.rows, ...Live.rows.map((row) => ({ ...row, t: row.t + span }))];
    Live.cont = before.rows.length;
    Live.key = before.key;
    beginSaving(before.key, Live.cont);
    if (before.sonar) continueSonar(before.sonar);
    UpQ.unmark([before.key]);
  }
  const own = Live.key ?? key;
  claimRecording(own);
  Live.num = String(ScanNo.foreseen(own));
  if (!Live.cont) return;
  recordingContinued();
  showMessage(texts.live.recording.continued(Live.num, Live.cont));
  buildLiveMap(true);
}

/** Waits also for a recording that is just beginning or ending. */
async function saveRunning(): Promise<void> {
  await continuing;
  if (!Live.on) await ending;
  else if (!continuing) await save();
}

function endPreview(): void {
  Object.assign(Live, { on: false, preview: false });
  attempt("live: stop", () => window.AndroidLive?.stop?.());
  measurementEnded();
}

/**
 * Ends the measuring, and saves what was recorded. False when there was a recording, and it isn't saved. `opening` replaces
 * the first words of the message that the angler reads then.
 */
export async function stopMeasuring(opening?: string): Promise<boolean> {
  next = null;
  if (Live.on && Live.preview) endPreview();
  else if (Live.on) ending = end(opening);
  try {
    return (await ending) !== false;
  } finally {
    ending = null;
    after(PREVIEW, () => Auto.connected && startMeasuring(true));
    const wanted = next;
    next = null;
    if (wanted) startMeasuring(wanted === "preview");
  }
}

async function end(opening?: string): Promise<boolean> {
  Live.on = false;
  attempt("live: stop", () => window.AndroidLive?.stop?.());
  measurementEnded();
  await continuing;
  const words = texts.live.recording;
  const { rows, key, cont, sim } = Live;
  if (!key || rows.length < FEWEST_ROWS) {
    showMessage(words.tooShort);
    return false;
  }
  enter(key, rows);
  const isSaved = await finish(key);
  // Queue the upload before drawing the map: nothing would queue it later if the page died meanwhile.
  const isQueued = isSaved && !sim && queueUpload(key, rows);
  showLoading(isSaved ? words.savedDrawing(Live.num, cont > 0) : words.drawing);
  await yieldToPaint();
  const scan = await buildFinished();
  endLoading(scan !== null);
  endSaving(key, isSaved);
  if (!isSaved) return false;
  recordingSaved();
  const points = rows.length;
  if (sim) {
    Live.sim = false;
    showMessage(texts.live.simulatedSaved(points, opening));
    return true;
  }
  const { uploads, uploadByHand, onDevice } = words;
  showMessage(
    `${words.saved(points, opening)}${isQueued ? uploads(ScanJoinMode.mode() === "auto") : session.QLM_SRV ? uploadByHand : onDevice}`,
  );
  return true;
}
