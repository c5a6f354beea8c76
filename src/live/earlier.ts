/** The scan that a new recording goes on with: one that was cut off a moment ago, or the last one of the day. */

import { steadyNow } from "../base/clock";
import { idbDo } from "../base/scan-store";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { currentPlace } from "../places/sess";
import { parseLiveCsv } from "../scan/recording-file";
import type { DepthRow, SonarLog } from "../scan/records";
import { readOwnSonar } from "../survey/import";
import { ScanJoinMode } from "./join-mode";
import { type PartStore, readWhole } from "./recording-store";
import { takeUnsaved } from "./unsaved";

export interface CutOff {
  key: string;
  simulated: boolean;
  /** By how much its times were ahead of the tablet's clock, in ms. */
  ahead: number;
  /** It can be continued until then, by `steadyNow`. */
  until: number;
}

export interface Earlier {
  key: string;
  rows: DepthRow[];
  sonar: SonarLog | null;
  ahead: number;
  /** What the store has refused of it, and this page still keeps. */
  parts?: PartStore;
}

let cutOff: CutOff | null = null;

export function expectToGoOn(recording: CutOff): void {
  cutOff = recording;
}

export const toGoOnWith = () =>
  cutOff && steadyNow() < cutOff.until && cutOff.simulated === Auto.simulated ? cutOff : null;

/** A recording that was cut off can be continued only once. */
export function readEarlier(): Promise<Earlier | null> {
  const last = toGoOnWith();
  cutOff = null;
  return last ? read(last.key, last.ahead) : lastOfDay();
}

/** Null unless the angler has chosen to join the scans of a day. */
async function lastOfDay(): Promise<Earlier | null> {
  if (Live.sim || ScanJoinMode.mode() !== "auto") return null;
  const keys = currentPlace()?.scans.filter((other) => other.startsWith("live:")) ?? [];
  for (const other of keys.reverse()) {
    const file = await idbDo<File>("readonly", (store) => store.get(other));
    // A recording of another device isn't stored here.
    if (!file) continue;
    const isToday = new Date(file.lastModified).toDateString() === new Date().toDateString();
    return isToday ? read(other) : null;
  }
  return null;
}

/** Rejects when the recording can't be read whole, so that it stays as it is. Simulated and real samples are never joined. */
async function read(key: string, ahead = 0): Promise<Earlier | null> {
  const unsaved = await takeUnsaved(key);
  if (unsaved) return { ...unsaved, ahead };
  const stored = await readWhole(key);
  if (!stored || stored.file.name.startsWith("sim_") !== Live.sim) return null;
  const { file, sonar } = stored;
  const rows = parseLiveCsv(await file.text());
  if (!rows.length) return null;
  return { key, rows, sonar: sonar && (await readOwnSonar(sonar)), ahead: stored.ahead || ahead };
}
