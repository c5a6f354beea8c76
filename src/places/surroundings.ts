/** Looks for the scans around a place: recordings of this tablet, scans of the account, and those of friends. */

import type { PlaceSession } from "../app/place";
import { session } from "../app/session";
import type { LatLon } from "../base/geo";
import { type Candidate, latestOf } from "./candidate";
import { CloudScans } from "./cloud-scans";
import type { LoadMode } from "./scan-load-mode";
import { tabletScans } from "./tablet-scans";

export interface Surroundings {
  /** What lies on this device. */
  found: Candidate[];
  /** Its other recordings, the latest first, where one is enough. */
  older: Candidate[];
  rest: Rest | null;
}

/** Where more scans may be than on this device. */
export interface Rest {
  cloud: CloudScans;
  /** Those of the device too. `tell` hears how the downloads go on. */
  findAll: (tell: (text: string) => void) => Promise<Candidate[]>;
}

export async function lookAround(
  place: PlaceSession,
  centre: LatLon,
  mode: LoadMode,
  signal: AbortSignal,
): Promise<Surroundings> {
  // Its lists are fetched in any case: they serve when there is no connection.
  const cloud = session.QLM_SRV ? new CloudScans(signal) : null;
  const recordings = await tabletScans(place, centre);
  if (mode === "none") return { found: [], older: [], rest: null };
  const onlyLatest = mode === "last";
  const find = async (tell?: (text: string) => void) => {
    const found = [...recordings];
    for (const source of ["list", "shared"] as const) {
      // One on the tablet is enough then.
      if (!cloud || (onlyLatest && found.length)) break;
      found.push(...(await cloud.find(source, centre, { recordings, onlyLatest, tell })));
    }
    const latest = latestOf(found);
    return onlyLatest && latest ? [latest] : found;
  };
  const found = await find();
  const isEnough = onlyLatest && recordings.length > 0;
  const others = recordings.filter((recording) => !found.includes(recording));
  return {
    found,
    older: others.sort((a, b) => b.end - a.end),
    rest: cloud && !isEnough ? { cloud, findAll: find } : null,
  };
}
