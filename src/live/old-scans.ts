/** Joins the recordings of one day and lake that earlier versions have left apart; once on each device. */

import { showMessage } from "../app/message";
import { isAround } from "../app/place";
import type { LatLonPair } from "../base/geo";
import { idbDo } from "../base/scan-store";
import { readText, writeText } from "../base/store";
import { isBeingRecorded } from "../boat/live";
import { openPlace } from "../places/choose";
import { currentPlace } from "../places/sess";
import { parseLiveCsv, readSonarFile } from "../scan/recording-file";
import { texts } from "../texts";
import { mergeLiveScans } from "./merge-scans";

const DONE = "qlm-merge1";
const AFTER_START = 2500;
/** The first sample lies within so many bytes of the file. */
const HEAD = 4000;

interface Group {
  day: string;
  point: LatLonPair;
  keys: string[];
}

export function setUpOldScans(): void {
  setTimeout(() => {
    mergeOldScansOnce().catch((error) => console.warn("joining of old recordings:", error));
  }, AFTER_START);
}

/** After a failure it starts over at the next start of the app. */
export async function mergeOldScansOnce(): Promise<void> {
  if (readText(DONE) !== null) return;
  const keys = ((await idbDo<IDBValidKey[]>("readonly", (store) => store.getAllKeys())) ?? []).map(String);
  const groups: Group[] = [];
  for (const key of keys) {
    if (!key.startsWith("live:") || isBeingRecorded(key)) continue;
    const start = await startOf(key);
    if (!start) continue;
    const day = new Date(start.t).toDateString();
    const point = [start.la, start.lo] as const;
    const group = groups.find((other) => other.day === day && isAround(other.point, point));
    if (group) group.keys.push(key);
    else groups.push({ day, point, keys: [key] });
  }

  let scans = 0;
  let joined = 0;
  for (const { keys } of groups) {
    if (keys.length < 2 || !(await mergeLiveScans(keys))) continue;
    scans += keys.length;
    joined++;
  }
  writeText(DONE, "1");
  if (!joined) return;
  showMessage(texts.live.upkeep.joined(scans, joined));
  const place = currentPlace();
  if (place) await openPlace(place.id);
}

/** The first sample; null for what isn't to be joined: simulated, empty, or with a sonar recording that can't be read. */
async function startOf(key: string) {
  const file = await idbDo<unknown>("readonly", (store) => store.get(key));
  if (!(file instanceof Blob) || (file instanceof File && file.name.startsWith("sim_"))) return null;
  try {
    await (await readSonarFile(key))?.slice(0, 1).arrayBuffer();
    const [first] = parseLiveCsv(await file.slice(0, HEAD).text());
    return first ?? null;
  } catch (error) {
    console.warn(`${key} can't be read:`, error);
    return null;
  }
}
