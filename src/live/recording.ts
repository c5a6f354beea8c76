/**
 * The life of a measurement. A preview only shows what the boat sends; a recording is saved every few seconds, and becomes a
 * scan of this device at its end. The next one begins when the last one is saved.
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
import { type CutOff, type Earlier, expectToGoOn, readEarlier, toGoOnWith } from "./earlier";
import { enter, queueUpload } from "./entry";
import { ScanJoinMode } from "./join-mode";
import { measurementBegins, measurementEnded, recordingBegun, recordingSaved } from "./news";
import { goOnBehind } from "./recording-clock";
import { beginSaving, FEWEST_ROWS, finish, save } from "./saving";
import { continueSonar, moveSonar } from "./sonar-recording";

/** The preview is back so long after a stop. */
const PREVIEW = 600;

/** Pending while a new recording looks for an earlier scan to continue. */
let joining: Promise<void> | null = null;
/** Pending while a recording is being saved after its end. */
let ending: Promise<boolean> | null = null;
/** The angler has started the next recording meanwhile. */
let isNextWanted = false;

export function setUpRecording(): void {
  saveRecording.perform(saveRunning);
  document.addEventListener("visibilitychange", () => document.hidden && saveRunning());
  window.addEventListener("pagehide", saveRunning);
  window.addEventListener("beforeunload", (event) => {
    // Save already now: there is time for it until the next page has loaded.
    void saveRunning();
    if (isUnsaved()) event.preventDefault();
  });
}

/** Shows what the sonar sees, without recording; or records. A preview needs a live source. */
export function startMeasuring(preview: boolean): void {
  if (Live.on || (preview && !window.AndroidLive)) return;
  if (!ending) begin(preview && !toGoOnWith());
  // A preview comes back by itself.
  else if (!preview) isNextWanted = true;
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
  if (Live.on) endMeasuring();
  startMeasuring(false);
}

function begin(preview: boolean): void {
  const key = preview ? null : `live:${Date.now()}`;
  Object.assign(Live, {
    on: true,
    preview,
    sim: Auto.simulated,
    key,
    num: preview ? "–" : "…",
    cont: 0,
    rows: [],
    last: { la: Number.NaN, lo: Number.NaN },
    scan: null,
  });
  measurementBegins();
  if (key) beginRecording(key);
  attempt("live: start", () => window.AndroidLive?.start?.());
}

function beginRecording(key: string): void {
  beginSaving(key);
  navigator.storage?.persist?.().catch(() => console.info("The browser may delete stored scans."));
  joining = join(key).finally(() => {
    joining = null;
    void saveRunning();
  });
}

/** Resolves once a new recording knows whether it continues an earlier scan. */
export const hasJoined = () => joining ?? Promise.resolve();

/** Continues the scan that was just cut off or, if the angler wants that, the last one of the day. */
async function join(newKey: string): Promise<void> {
  const earlier = await readEarlier().catch((error) => console.warn("earlier scan:", error));
  if (earlier) putInFront(earlier, startOf(newKey));
  const key = earlier?.key ?? newKey;
  claimRecording(key);
  Live.num = String(ScanNo.foreseen(key));
  recordingBegun();
  if (!earlier) return;
  showMessage(texts.live.recording.continued(Live.num, Live.cont));
  buildLiveMap(true);
}

/** The running recording, which began at `begun`, takes over the key and the data of an earlier one. */
function putInFront({ key, rows, sonar, ahead, parts }: Earlier, begun: number): void {
  const span = goOnBehind(rows[rows.length - 1].t, Math.min(begun, Live.rows[0]?.t ?? begun), ahead);
  if (span) moveSonar(span);
  if (sonar) continueSonar(sonar);
  const news = Live.rows.map((row) => ({ ...row, t: row.t + span }));
  Object.assign(Live, { key, rows, cont: rows.length });
  beginSaving(key, rows.length, parts);
  rows.push(...news);
  UpQ.unmark([key]);
}

/** Waits also for a recording that is just beginning or ending. */
async function saveRunning(): Promise<void> {
  await joining;
  if (Live.on) await save();
  else await ending;
}

function endMeasuring(): void {
  Object.assign(Live, { on: false, preview: false });
  attempt("live: stop", () => window.AndroidLive?.stop?.());
  measurementEnded();
}

/**
 * Ends the measuring, and saves what was recorded. False when there was a recording, and it isn't saved. `opening` replaces
 * the first words of the message that the angler reads then.
 */
export async function stopMeasuring(opening?: string): Promise<boolean> {
  isNextWanted = false;
  if (Live.recording) ending = endRecording(opening);
  else if (Live.on) endMeasuring();
  try {
    return (await ending) !== false;
  } finally {
    ending = null;
    after(PREVIEW, () => Auto.connected && startMeasuring(true));
    if (isNextWanted) startMeasuring(false);
  }
}

async function endRecording(opening?: string): Promise<boolean> {
  endMeasuring();
  await joining;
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
  endLoading((await buildFinished()) !== null);
  if (!isSaved) return false;
  recordingSaved();
  Live.sim = false;
  showMessage(
    sim
      ? texts.live.simulatedSaved(rows.length, opening)
      : words.saved(rows.length, opening) + whereItGoes(isQueued),
  );
  return true;
}

function whereItGoes(isQueued: boolean): string {
  const { uploads, uploadByHand, onDevice } = texts.live.recording;
  if (isQueued) return uploads(ScanJoinMode.mode() === "auto");
  return session.QLM_SRV ? uploadByHand : onDevice;
}
