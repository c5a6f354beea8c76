/** Recordings that nobody has ended: the page was closed, or the tablet died. They are saved, named, and offered on the map. */

import { QDlg } from "../app/dialogs";
import { showMessage } from "../app/message";
import { isOwn } from "../app/owner";
import { app } from "../app/state";
import { ageOf, steadyNow } from "../base/clock";
import { fmtDateTime } from "../base/moments";
import { isBeingRecorded } from "../boat/live";
import { STILL_OUT } from "../boat/measures";
import { arePlacesShared } from "../library/agreement";
import { openRecording } from "../library/open-recording";
import { dropScanFromPlaces, Sess } from "../places/sess";
import { parseLiveCsv } from "../scan/recording-file";
import { recordingKeys } from "../scan/recording-store";
import { importing } from "../survey/import";
import { ScanNo } from "../survey/numbers";
import { texts } from "../texts";
import { isClaimed } from "./claims";
import { enter, queueUpload } from "./entry";
import { recordingBegun } from "./news";
import { goOnWith } from "./recording";
import { finishRecording, ownerOf, unfinishedRecordings } from "./recording-store";

/** A recording is offered only after this time, in ms: a boat that reconnects by then continues it. */
const PATIENCE = 12_000;

export const setUpCutOffRecordings = (): Promise<void> =>
  saveAll()
    .then(forgetEmpty)
    .catch((error) => console.warn("cut-off recordings:", error));

async function saveAll(): Promise<void> {
  for (const key of await unfinishedRecordings()) {
    try {
      // What another account has recorded waits for its next sign-in.
      if (!isBeingRecorded(key) && !(await isClaimed(key)) && isOwn(await ownerOf(key))) await save(key);
    } catch (error) {
      // Its parts stay for the next start.
      console.warn(`${key}:`, error);
      showMessage(texts.live.notSaved, { refusal: true });
    }
  }
}

async function save(key: string): Promise<void> {
  const finished = await finishRecording(key);
  if (!finished) return;
  const { file, ahead } = finished;
  const rows = parseLiveCsv(await file.text());
  if (!rows.length) return;
  const simulated = file.name.startsWith("sim_");
  enter(key, rows);
  if (!simulated) queueUpload(key, rows);
  const age = ageOf(rows[rows.length - 1].t - ahead);
  if (age < STILL_OUT) goOnWith({ key, simulated, ahead, until: steadyNow() + STILL_OUT - age });
  setTimeout(() => void offer(key, file, rows.length), PATIENCE);
}

async function offer(key: string, file: File, points: number): Promise<void> {
  // Wait for running imports: the current place may be loading this very recording.
  await importing(async () => {});
  // Another page that continues the recording has saved new parts by now.
  if ((await unfinishedRecordings()).includes(key) || isBeingRecorded(key)) return;
  const { cutOff, ask, show } = texts.live.recording;
  const num = ScanNo.of(key);
  const when = fmtDateTime(Number(key.slice("live:".length)) || file.lastModified);
  const told = cutOff(num, when, points);
  if (app.scans.some((scan) => scan.key === key && scan.on)) {
    showMessage(told);
    return;
  }
  const question = new AbortController();
  recordingBegun.also(() => isBeingRecorded(key) && question.abort());
  const isWanted = await QDlg.confirm(`${told} ${ask}`, { ok: show, signal: question.signal });
  if (isWanted) await openRecording(key, file);
}

/** Earlier versions also listed recordings without a single sample among the scans of their place. */
async function forgetEmpty(): Promise<void> {
  const listed = Sess.d.list.flatMap(({ scans }) => scans).filter((key) => key.startsWith("live:"));
  // In a shared list, a recording may be missing here because another device has made it.
  if (!listed.length || arePlacesShared()) return;
  const stored = new Set([...(await recordingKeys()), ...(await unfinishedRecordings())]);
  for (const key of listed) if (!stored.has(key)) dropScanFromPlaces(key);
}
