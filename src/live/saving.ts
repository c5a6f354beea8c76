/** Keeps the running recording: every few seconds what is new, and at its end the whole. */

import { storeOwner } from "../app/owner";
import { sleep } from "../base/breathe";
import { Live } from "../boat/live";
import { linesOf } from "../scan/recording-file";
import { enter } from "./entry";
import { aheadOfClock } from "./recording-clock";
import { finishRecording, PartStore } from "./recording-store";
import { sonObj, takeSonarText, wholeSonarText } from "./sonar-recording";
import { keepUnsaved, noteSave } from "./unsaved";

/** Fewer samples make no scan. */
export const FEWEST_ROWS = 5;
const AGAIN = 600;

/** What the store has of the running recording. */
let parts: PartStore;
let savedRows = 0;

/** `rows` of its samples are stored already, or wait in `earlier`. */
export function beginSaving(key: string, rows = 0, earlier = newParts(key)): void {
  parts = earlier;
  savedRows = rows;
}

function newParts(key: string): PartStore {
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
  return own;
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
  if (isStored) enter(key);
  if (own === parts) noteSave(isStored);
  return isStored;
}

/** Makes the recording's files. One that finds no space is tried again later, and offered as a file. */
export async function finish(key: string): Promise<boolean> {
  if (await finishNow(key)) return true;
  // There may be space a moment later.
  await sleep(AGAIN);
  if (await finishNow(key)) return true;
  const { rows, sim: simulated } = Live;
  keepUnsaved({ key, parts, rows, sonar: sonObj(), simulated });
  return false;
}

async function finishNow(key: string): Promise<boolean> {
  try {
    return (await save()) && (await finishRecording(key)) !== null;
  } catch (error) {
    console.warn("recording:", error);
    return false;
  }
}
