/**
 * The life of a measurement. A preview only shows what the boat sends; a recording is saved every few seconds, and becomes a
 * scan of this device at its end. While one is being ended, the next one waits.
 */

import { out } from "../app/hand-over";
import { isUnsaved, saveRecording } from "../app/leave";
import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { showMarkup, showMessage } from "../app/message";
import { notStored } from "../app/not-stored";
import { storeOwner } from "../app/owner";
import { session } from "../app/session";
import { steadyNow } from "../base/clock";
import { html } from "../base/dom";
import { attempt } from "../base/guard";
import { idbDo } from "../base/scan-store";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { replaceServerCopies, serverCopiesOf } from "../library/server-copies";
import { UpQ } from "../library/upload-queue";
import { addScanToPlace } from "../places/create-place";
import { currentPlace, locatePlaceOf, Sess } from "../places/sess";
import { boatTrack } from "../scan/boat-track";
import { linesOf, metaOf, parseLiveCsv, readSonarFile, recordingFile } from "../scan/recording-file";
import type { DepthRow, SonarLog } from "../scan/records";
import { readOwnSonar } from "../survey/import";
import { ScanNo } from "../survey/numbers";
import { texts } from "../texts";
import { buildFinished, buildLiveMap } from "./build";
import { claimRecording } from "./claims";
import { ScanJoinMode } from "./join-mode";
import { measurementBegins, measurementEnded, recordingContinued, recordingSaved } from "./news";
import { finishRecording, PartStore } from "./recording-store";
import { continueSonar, takeSonarText } from "./sonar-recording";

const FEWEST_ROWS = 5;
/** Among so many is one with the right position. */
const FIRST_ROWS = 200;
const AGAIN = 600;
/** The preview is back so long after a stop. */
const PREVIEW = 600;
/** The angler may make room in the store: what didn't fit is tried again so often. */
const ROOM_EVERY = 60_000;

/** What the store has of the running recording. */
let parts = new PartStore("");
let savedRows = 0;
/** A scan that this one goes on with is being read. */
let continuing: Promise<void> | null = null;
/** A recording on its way into the store, and what is to begin after it. */
let ending: Promise<boolean> | null = null;
let next: "preview" | "recording" | null = null;
/** The store had no room for the last part. */
let isRefused = false;
/** Takes away what the angler was told of it. */
let endNotice = () => {};
/** Recordings that had no room in the end. */
let unsaved: Unsaved[] = [];
/** A recording that the end of the page cut off a moment ago. */
let cutOff: CutOff | null = null;

interface Unsaved {
  key: string;
  /** What is new is only here. */
  parts: PartStore;
  rows: readonly DepthRow[];
  simulated: boolean;
  /** For the angler; null once taken. */
  file: File | null;
}

interface CutOff {
  key: string;
  simulated: boolean;
  /** From then on it is over, by `steadyNow`. */
  until: number;
}

const hasSource = () => Boolean(window.AndroidLive);
const toGoOnWith = () =>
  cutOff && steadyNow() < cutOff.until && cutOff.simulated === Auto.simulated ? cutOff : null;

export function setUpRecording(): void {
  saveRecording.perform(saveRunning);
  isUnsaved.perform(() => unsaved.some(({ file }) => file));
  document.addEventListener("visibilitychange", () => document.hidden && saveRunning());
  window.addEventListener("pagehide", saveRunning);
  window.addEventListener("beforeunload", (event) => {
    // While the next page is on its way there is still time for it.
    void saveRunning();
    if (isRefused || isUnsaved()) event.preventDefault();
  });
  setInterval(() => void saveLate(), ROOM_EVERY);
}

/** Shows what the sonar sees, without recording; or records. A preview needs a live source. */
export function startMeasuring(preview: boolean): void {
  if (Live.on || (preview && !hasSource())) return;
  if (ending) next = preview && next !== "recording" ? "preview" : "recording";
  else begin(preview && !toGoOnWith());
}

/** It goes on as soon as the boat is back, or at once. */
export function goOnWith(recording: CutOff): void {
  if (Live.recording) return;
  cutOff = recording;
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
    parts = new PartStore(Live.key);
    savedRows = 0;
    isRefused = false;
    navigator.storage?.persist?.().catch(() => console.info("The browser may delete stored scans."));
    const reading = goOn(Live.key).finally(() => {
      if (continuing === reading) continuing = null;
      void saveRunning();
    });
    continuing = reading;
  }
  // The shell's sonar is that of a real boat.
  attempt("live: start", () => window.AndroidLive?.start?.());
}

/** The recording joins the last scan of the day when the angler wants that. */
async function goOn(key: string): Promise<void> {
  const last = toGoOnWith();
  cutOff = null;
  const reading = last ? readEarlier(last.key) : lastOfDay();
  const before = await reading.catch((error) => console.warn("earlier scan:", error));
  if (before && before.rows.at(-1)!.t < (Live.rows[0]?.t ?? Number.POSITIVE_INFINITY)) {
    Live.rows = [...before.rows, ...Live.rows];
    Live.cont = before.rows.length;
    Live.key = before.key;
    savedRows = Live.cont;
    parts = new PartStore(before.key);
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

interface Earlier {
  key: string;
  rows: DepthRow[];
  sonar: SonarLog | null;
}

async function lastOfDay(): Promise<Earlier | null> {
  if (Live.sim || ScanJoinMode.mode() !== "auto") return null;
  const keys = currentPlace()?.scans.filter((other) => other.startsWith("live:")) ?? [];
  for (const other of keys.reverse()) {
    const file = await idbDo<File>("readonly", (store) => store.get(other));
    // Another device has recorded it.
    if (!file) continue;
    const isToday = new Date(file.lastModified).toDateString() === new Date().toDateString();
    return isToday ? readEarlier(other) : null;
  }
  return null;
}

/** Fails when it can't be read whole: then it stays as it is. Simulated and real samples never meet. */
async function readEarlier(key: string): Promise<Earlier | null> {
  const file = await idbDo<File>("readonly", (store) => store.get(key));
  if (!file || file.name.startsWith("sim_") !== Live.sim) return null;
  const sonar = await readSonarFile(key);
  const rows = parseLiveCsv(await file.text());
  return rows.length ? { key, rows, sonar: sonar && (await readOwnSonar(sonar)) } : null;
}

/** Also one that is just beginning or ending. */
async function saveRunning(): Promise<void> {
  await continuing;
  if (Live.on) await save();
  else await ending;
}

/** Keeps what is new since the last time. False when there is no room for it: it waits for the next one. */
async function save(): Promise<boolean> {
  const { key, preview, rows, sim: simulated } = Live;
  if (!key || preview || continuing || rows.length < FEWEST_ROWS) return false;
  const own = parts;
  const sonar = takeSonarText();
  if (rows.length > savedRows || sonar) {
    const depths = linesOf(rows.slice(savedRows));
    own.add({ t: rows[0].t, simulated, owner: storeOwner(), depths, sonar });
    savedRows = rows.length;
  }
  const isStored = await own.store();
  if (isStored) enter(key, rows);
  if (own !== parts) return isStored;
  if (isStored) endNotice();
  else if (Live.on && !isRefused) endNotice = showMessage(notStored(texts.live.notSaved), { refusal: true });
  isRefused = !isStored;
  return isStored;
}

/** What was recorded gets its place and its number with its first save: one that has measured nothing leaves no trace. */
export function enter(key: string, rows: readonly DepthRow[]): void {
  if (!Sess.d.list.some(({ scans }) => scans.includes(key))) addScanToPlace(key);
  locatePlaceOf(key, boatTrack(rows.slice(0, FIRST_ROWS)).fixes[0]);
  const num = String(ScanNo.of(key));
  if (key === Live.key) Live.num = num;
}

function endPreview(): void {
  Object.assign(Live, { on: false, preview: false });
  attempt("live: stop", () => window.AndroidLive?.stop?.());
  measurementEnded();
}

/** Ends the measuring, and saves what was recorded. False when there was a recording, and it isn't saved. */
export async function stopMeasuring(): Promise<boolean> {
  next = null;
  if (Live.on && Live.preview) endPreview();
  else if (Live.on) ending = end();
  try {
    return (await ending) !== false;
  } finally {
    ending = null;
    setTimeout(() => Auto.connected && startMeasuring(true), PREVIEW);
    const wanted = next;
    next = null;
    if (wanted) startMeasuring(wanted === "preview");
  }
}

async function end(): Promise<boolean> {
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
  const isSaved = (await finish(key)) || (await finishLater(key));
  // Before the map is drawn: nothing would do it after a sudden end.
  const isQueued = isSaved && !sim && queueUpload(key, rows);
  showLoading(isSaved ? words.savedDrawing(Live.num, cont > 0) : words.drawing);
  await yieldToPaint();
  const scan = await buildFinished();
  endLoading(scan !== null);
  isRefused = false;
  if (!isSaved) {
    const file = recordingFile(rows, sim, Date.now());
    unsaved.push({ key, parts, rows, simulated: sim, file });
    offerDownload();
    return false;
  }
  recordingSaved();
  const points = rows.length;
  if (sim) {
    Live.sim = false;
    showMessage(texts.live.simulatedSaved(points));
    return true;
  }
  const { uploads, uploadByHand, onDevice } = words;
  showMessage(
    `${words.saved(points)}${isQueued ? uploads(ScanJoinMode.mode() === "auto") : session.QLM_SRV ? uploadByHand : onDevice}`,
  );
  return true;
}

/** Does so when the user wants that, or when the account has a copy of its beginning, which it then replaces. */
export function queueUpload(key: string, rows: readonly DepthRow[]): boolean {
  const start = [rows[0].t];
  const replaces = serverCopiesOf(start).length > 0;
  if (!session.QLM_SRV || !(UpQ.auto() || replaces) || !UpQ.add(key, metaOf(rows), true)) return false;
  if (replaces) replaceServerCopies(start);
  return true;
}

async function finishLater(key: string): Promise<boolean> {
  await new Promise((resolve) => setTimeout(resolve, AGAIN));
  return finish(key);
}

async function finish(key: string): Promise<boolean> {
  try {
    return (await save()) && (await finishRecording(key)) !== null;
  } catch (error) {
    console.warn("recording:", error);
    return false;
  }
}

/** What the store doesn't take leaves as a file; until then the page asks before it closes. */
function offerDownload(): void {
  const take = () => {
    endNotice();
    for (const recording of unsaved) {
      const { file } = recording;
      if (!file) continue;
      recording.file = null;
      void out(file, file.name, "").catch(() => {
        recording.file = file;
        offerDownload();
      });
    }
  };
  const { notSaved, download } = texts.live;
  const markup = html`${notStored(notSaved)} <button id="lvDl" type="button" @click=${take}>${download}</button>`;
  endNotice();
  endNotice = showMarkup(markup, { refusal: true });
}

/** The file has only the depths: also one that was taken is saved when there is room. */
async function saveLate(): Promise<void> {
  for (const recording of [...unsaved]) {
    const { key, parts, rows, simulated, file } = recording;
    try {
      if (!(await parts.store()) || !(await finishRecording(key))) throw new Error("There is still no room.");
    } catch (error) {
      console.info("recording:", error);
      if (file) offerDownload();
      return;
    }
    unsaved = unsaved.filter((other) => other !== recording);
    if (!unsaved.length) endNotice();
    recordingSaved();
    if (!simulated) queueUpload(key, rows);
    const { saved, onDevice } = texts.live.recording;
    showMessage(saved(rows.length) + onDevice);
  }
}
