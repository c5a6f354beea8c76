/** Where and when each recording of this tablet begins. Reading hundreds takes seconds: each is read once, and again when it has grown. */

import { asRecord, isRecord, readJson, writeJson } from "../base/store";
import { boatTrack } from "./boat-track";
import { parseLiveCsv } from "./recording-file";

const KEY = "qlm-scanpos";
/** Some minutes of a file, in bytes: a receiver may begin with the position of another lake, and repeat it for a while. */
const START_WITHIN = 50_000;

interface Start {
  /** Time of the first sample, which an upload gives to the account as `created`. */
  t: number;
  la: number;
  lo: number;
  /** Size of the file that it was read from. */
  n: number;
}

/** Recordings that can't be read are left out. */
export async function startsOf(recordings: ReadonlyMap<string, File>): Promise<Map<string, Start>> {
  const known = readJson(KEY, asRecord, {});
  const find = async ([key, file]: [string, File]) => {
    const last = known[key];
    return [key, isStart(last) && last.n === file.size ? last : await readStart(file)] as const;
  };
  const found = await Promise.all([...recordings].map(find));
  const starts = new Map(found.filter((entry): entry is [string, Start] => entry[1] !== null));
  const isNew = [...starts].some(([key, start]) => start !== known[key]);
  if (isNew) writeJson(KEY, { ...readJson(KEY, asRecord, {}), ...Object.fromEntries(starts) });
  return starts;
}

/** Earlier versions didn't keep the time. */
const isStart = (value: unknown): value is Start =>
  isRecord(value) && [value.t, value.la, value.lo, value.n].every(Number.isFinite);

async function readStart(file: File): Promise<Start | null> {
  const reading = file.slice(0, START_WITHIN).text();
  const rows = parseLiveCsv((await reading.catch((error) => console.warn(`${file.name}:`, error))) ?? "");
  const [start] = boatTrack(rows).fixes;
  return start ? { t: rows[0].t, la: start.la, lo: start.lo, n: file.size } : null;
}
