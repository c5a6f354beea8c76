/** The account's scans by lakes. */

import { distKm, type LatLonPair } from "../base/geo";
import type { CloudScan } from "./cloud";

const LAKE_KM = 1.5;
/** A shorter or smaller scan is a try, not a survey: it is loaded only by itself. In ms and bytes. */
const SURVEY_LENGTH = 60_000;
const SURVEY_SIZE = 200_000;

export interface AccountLake {
  /** The position of its first scan, so that the lake never moves. Null for the scans without a position. */
  at: LatLonPair | null;
  name: string;
  scans: CloudScan[];
}

/** Each scan goes to the first lake within reach; lakes and scans keep the order of the list. */
export function lakesOf(scans: readonly CloudScan[]): AccountLake[] {
  const lakes: AccountLake[] = [];
  for (const scan of scans) {
    const at = scan.lat === null || scan.lon === null ? null : ([scan.lat, scan.lon] as const);
    let lake = lakes.find((other) => (at && other.at ? distKm(other.at, at) < LAKE_KM : at === other.at));
    if (!lake) {
      lake = { at, name: "", scans: [] };
      lakes.push(lake);
    }
    lake.scans.push(scan);
    lake.name ||= scan.name ?? "";
  }
  return lakes;
}

export const surveysOf = ({ scans }: AccountLake) =>
  scans.filter(({ dur_ms, size }) => (dur_ms ?? 0) >= SURVEY_LENGTH && (size ?? 0) > SURVEY_SIZE);
