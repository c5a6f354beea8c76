/** Keeps the running recording: every few seconds what is new, and at its end the whole. */

import { storeOwner } from "../app/owner";
import { sleep } from "../base/breathe";
import { Live } from "../boat/live";
import { linesOf, recordingFile } from "../scan/recording-file";
import { enter } from "./entry";
import { aheadOfClock } from "./recording-clock";
import { finishRecording, PartStore } from "./recording-store";
import { takeSonarText, wholeSonarText } from "./sonar-recording";
import { endFullNotice, keepUnsaved, tellFull } from "./unsaved";

export const FEWEST_ROWS = 5;
const AGAIN = 600;

/** What the store has of the running recording. */
let parts: PartStore;
let savedRows = 0;
/** The store was full when the last part came. */
let refused = false;

export const isRefused = () => refused;

/** `rows` of its samples are stored already. */
export function beginSaving(key: string, rows = 0): void {
  const { rows: all, sim: simulated } = Live;
  const owner = storeOwner();
  const own = new PartStore(key, async () => {
    const isRunning = own === parts;
    if (isRunning) {
      savedRows = all.length;
      takeSonarText();
    }
    const depths = linesOf(all);
    // The page has only the sonar of the running recording.
    return {
      t: all[0].t,
      simulated,
      owner,
      ahead: aheadOfClock(),
      depths,
      sonar: isRunning ? await wholeSonarText() : null,
    };
  });
  parts = own;
  savedRows = rows;
  refused = false;
}

/** Keeps what is new since the last time. False when the store is full: the part then waits for the next save. */
export async function save(): Promise<boolean> {
  const { key, preview, rows, sim: simulated } = Live;
  if (!key || preview || rows.length < FEWEST_ROWS) return false;
  const own = parts;
  const sonar = takeSonarText();
  if (rows.length > savedRows || sonar) {
    const depths = linesOf(rows.slice(savedRows));
    own.add({ t: rows[0].t, simulated, owner: storeOwner(), ahead: aheadOfClock(), depths, sonar });
    savedRows = rows.length;
  }
  const isStored = await own.store();
  if (isStored) enter(key, rows);
  if (own !== parts) return isStored;
  if (isStored) endFullNotice();
  else if (Live.on && !refused) tellFull();
  refused = !isStored;
  return isStored;
}

/** Makes the recording's files. Tries twice, because there may be space a moment later. */
export const finish = async (key: string) => (await finishNow(key)) || (await finishLater(key));

async function finishLater(key: string): Promise<boolean> {
  await sleep(AGAIN);
  return finishNow(key);
}

async function finishNow(key: string): Promise<boolean> {
  try {
    return (await save()) && (await finishRecording(key)) !== null;
  } catch (error) {
    console.warn("recording:", error);
    return false;
  }
}

/** A recording that wasn't saved is tried again later, and offered as a file. */
export function endSaving(key: string, isSaved: boolean): void {
  refused = false;
  const { rows, sim: simulated } = Live;
  if (!isSaved) {
    keepUnsaved({ key, parts, rows, simulated, file: recordingFile(rows, simulated, Date.now()) });
  }
}
