/** Reads what the last map was made of, and grids it, while the page is still being built. */

import { database } from "../base/database";
import { parseScanDataCsv } from "./bathymetry";
import type { GridSet } from "./grid";
import { gridsOf } from "./gridding";
import { makeIntake } from "./intake";
import { joinScans, type PlacedTrack, placed } from "./merge";
import type { ScanMessages } from "./messages";
import { type PackedIntake, packIntake } from "./packed";
import { readSonarFile } from "./recording-file";
import { readRecordings } from "./recording-store";

/** What the last map was made of: recordings of this device, in their order, and the smoothing in metres. */
export interface MadeOf {
  recordings: string[];
  smoothing: number;
}

export interface GriddedTrack extends PlacedTrack {
  set: GridSet;
}

export interface ReadAhead extends GriddedTrack {
  /** All recordings of this device, as `readRecordings` gives them. */
  recordings: Map<string, File>;
  /** The sonar of the recordings in `files`, by key, where there is any. */
  sonar: Map<string, Blob>;
  files: { name: string; size: number; lastModified: number; intake: PackedIntake }[];
  smoothing: number;
}

/** Never shown: the page reads a damaged file again, and tells the user then. */
const MESSAGES: ScanMessages = { fewFixes: "", bathymetry: "", columns: "", sonar: "" };

async function madeOf(): Promise<MadeOf | undefined> {
  // Opening a database that doesn't exist would create it.
  const present = await indexedDB.databases();
  if (!present.some(({ name }) => name === "qlm-lastmap")) return undefined;
  const last = await database("qlm-lastmap", "maps")<{ madeOf?: MadeOf }>("readonly", (store) =>
    store.get("last"),
  );
  return last?.madeOf;
}

/** Null when there is nothing to read. */
export async function readAhead(): Promise<ReadAhead | null> {
  const last = await madeOf();
  if (!last) return null;
  const { smoothing } = last;
  const recordings = await readRecordings();
  const sonar = new Map<string, Blob>();
  const scans = await Promise.all(
    last.recordings.map(async (key) => {
      const file = recordings.get(key)!;
      const pings = await readSonarFile(key);
      if (pings) sonar.set(key, pings);
      const { name, size, lastModified } = file;
      return {
        name,
        size,
        lastModified,
        intake: makeIntake(parseScanDataCsv(await file.text(), MESSAGES), MESSAGES),
      };
    }),
  );
  const track = joinScans(scans.map(({ intake: { prep } }) => ({ name: "", prep, on: true, sonar: null })));
  const { frame, job } = placed(track);
  const set = gridsOf({ ...job, smoothing });
  return {
    recordings,
    sonar,
    files: scans.map(({ intake, ...file }) => ({ ...file, intake: packIntake(intake) })),
    smoothing,
    frame,
    job,
    set,
  };
}
