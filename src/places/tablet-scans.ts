/** The recordings of this tablet that belong to the surroundings of a place. */

import { isAround, type PlaceSession } from "../app/place";
import { distKm, type LatLonPair } from "../base/geo";
import { isBeingRecorded } from "../boat/live";
import { loadSonarFile } from "../scan/recording-file";
import { startsOf } from "../scan/recording-starts";
import { readRecordings } from "../scan/recording-store";
import { storeAhead } from "../survey/ahead";
import { ScanNo } from "../survey/numbers";
import type { Candidate } from "./candidate";

/** What was recorded at the place itself may begin farther away, in km. */
const OWN_KM = 3;

/** In the order of their keys. */
export async function tabletScans(place: PlaceSession, centre: LatLonPair): Promise<Candidate[]> {
  const ahead = await storeAhead();
  // A failed read is logged and yields undefined, which the next line turns into an empty result,
  // so the caller gets no rejection.
  const recordings =
    ahead?.recordings ?? (await readRecordings().catch((error) => console.warn("recordings:", error)));
  if (!recordings?.size) return [];
  const numbers = ScanNo.ensure(recordings.keys());
  const starts = await startsOf(recordings);
  const found: Candidate[] = [];
  for (const [key, file] of [...recordings].reverse()) {
    const start = starts.get(key);
    if (!start || isBeingRecorded(key)) continue;
    const own = place.scans.includes(key);
    const at = [start.la, start.lo] as const;
    // A recording of the place itself that begins 2.5 km away stays even where isAround says no;
    // another one there is left out, and so is an own one at 3 km.
    if (!isAround(centre, at) && !(own && distKm(centre, at) < OWN_KM)) continue;
    const { t } = start;
    // A file without a time of change ends at its start, and the minimum below then makes it one
    // minute long. 100 s are rounded to 2 minutes.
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
      // The sonar data is loaded only when the scan is really read, and only if it wasn't fetched
      // ahead. It is attached to the file object itself, which is what the reader gets.
      read: async () => Object.assign(file, { qlmSon: ahead?.sonar.get(key) ?? (await loadSonarFile(key)) }),
    });
  }
  return found;
}
