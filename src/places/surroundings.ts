/** Looks for the scans around a place: recordings of this tablet, scans of the account, and those of friends. */

import type { PlaceSession } from "../app/place";
import { session } from "../app/session";
import { timeInOrder } from "../base/clock";
import type { LatLonPair } from "../base/geo";
import { CloudScans } from "./account-scans";
import type { Candidate } from "./candidate";
import { type LoadMode, ScanLoadMode } from "./scan-load-mode";
import { tabletScans } from "./tablet-scans";

export interface Surroundings {
  /** What lies on this device. */
  found: Candidate[];
  /** When only one scan is wanted, those to try if it can't be read, the best first. */
  others: Candidate[];
  rest: Rest | null;
}

/** The search beyond this device. */
export interface Rest {
  cloud: CloudScans;
  /** Finds the scans on the device too. When only one is wanted, the best comes first. */
  findAll: () => Promise<Candidate[]>;
}

const SOURCES = ["list", "shared"] as const;

export async function lookAround(
  place: PlaceSession,
  centre: LatLonPair,
  mode: LoadMode,
  signal: AbortSignal,
): Promise<Surroundings> {
  // The lists are fetched in every mode, as they are stored for the time without a connection.
  const cloud = session.QLM_SRV ? new CloudScans(signal) : null;
  const recordings = await tabletScans(place, centre);
  // The angler has just asked for it, whatever the mode says.
  const wanted = recordings.filter(({ id }) => id === ScanLoadMode._forceOn);
  if (mode === "none") return { found: wanted, others: [], rest: null };
  const onlyLatest = mode === "last";
  const all = async (find: "findHere" | "findAll") => {
    const found = [recordings];
    for (const source of SOURCES) {
      if (cloud) found.push(await cloud[find](source, { centre, recordings }));
    }
    // What the tablet has recorded itself comes first, then the account's, however old they are.
    return found.flatMap((scans) =>
      onlyLatest ? scans.toSorted((a, b) => timeInOrder(b.end) - timeInOrder(a.end)) : scans,
    );
  };
  const here = await all("findHere");
  const isEnough = onlyLatest && recordings.length > 0;
  return {
    found: onlyLatest ? [...new Set([...here.slice(0, 1), ...wanted])] : here,
    others: onlyLatest ? here.slice(1) : [],
    rest: cloud && !isEnough ? { cloud, findAll: () => all("findAll") } : null,
  };
}
