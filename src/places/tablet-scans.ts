/** The recordings of this tablet that belong to the surroundings of a place. */

import { isAround, type PlaceSession } from "../app/place";
import { distKm, type LatLon } from "../base/geo";
import { asRecord, isRecord, readJson, writeJson } from "../base/store";
import { Live } from "../boat/live";
import { boatTrack } from "../scan/boat-track";
import { loadSonarFile, parseLiveCsv } from "../scan/recording-file";
import { readRecordings } from "../scan/recording-store";
import { storeAhead } from "../survey/ahead";
import { ScanNo } from "../survey/numbers";
import { isTooLarge } from "../survey/too-large";
import type { Candidate } from "./candidate";

const KEY = "qlm-scanpos";
/** The first position comes early in a file, in bytes. */
const START_WITHIN = 4000;
/** What was recorded at the place itself may begin farther away, in km. */
const OWN_KM = 3;

/** Where a recording begins, and the size of the file that it was read from: a recording may go on. */
interface Start {
  la: number;
  lo: number;
  n: number;
}

/** In the order of their keys. */
export async function tabletScans(place: PlaceSession, centre: LatLon): Promise<Candidate[]> {
  const ahead = await storeAhead();
  const recordings =
    ahead?.recordings ?? (await readRecordings().catch((error) => console.warn("recordings:", error)));
  if (!recordings?.size) return [];
  const numbers = ScanNo.ensure(recordings.keys());
  const starts = await startsOf(recordings);
  const found: Candidate[] = [];
  for (const [key, file] of [...recordings].reverse()) {
    const start = starts[key];
    if (!start || (Live.on && key === Live.key) || isTooLarge(file.name)) continue;
    const own = place.scans.includes(key);
    const at = [start.la, start.lo] as const;
    if (!isAround(centre, at) && !(own && distKm(centre, at) < OWN_KM)) continue;
    const t = Number(key.slice("live:".length)) || 0;
    const end = file.lastModified || t;
    found.push({
      id: key,
      version: `${key} ${file.size} ${file.lastModified}`,
      num: numbers[key],
      own,
      t,
      end,
      minutes: Math.max(1, Math.round((end - t) / 60_000)),
      simulated: file.name.startsWith("sim_"),
      read: async () => Object.assign(file, { qlmSon: ahead?.sonar.get(key) ?? (await loadSonarFile(key)) }),
    });
  }
  return found;
}

/** Each file is read once, and again when it has grown. */
async function startsOf(recordings: ReadonlyMap<string, File>): Promise<Record<string, Start>> {
  const stored = readJson(KEY, asRecord, {});
  const known = new Map(
    Object.entries(stored).filter((entry): entry is [string, Start] => isStart(entry[1])),
  );
  const starts: Record<string, Start> = {};
  const find = async ([key, file]: [string, File]) => {
    const last = known.get(key);
    const start = last?.n === file.size ? last : await readStart(file);
    if (start) starts[key] = start;
  };
  await Promise.all([...recordings].map(find));
  const isNew = Object.keys(starts).some((key) => starts[key] !== known.get(key));
  if (isNew || Object.keys(stored).length !== Object.keys(starts).length) writeJson(KEY, starts);
  return starts;
}

const isStart = (value: unknown): value is Start =>
  isRecord(value) && [value.la, value.lo, value.n].every(Number.isFinite);

async function readStart(file: File): Promise<Start | null> {
  const text = await file
    .slice(0, START_WITHIN)
    .text()
    .catch((error) => console.warn(`${file.name}:`, error));
  const [start] = boatTrack(parseLiveCsv(text ?? "")).fixes;
  return start ? { la: start.la, lo: start.lo, n: file.size } : null;
}
