/** Scans that lie in the cloud, the account's own and those of others: their lists and their files. */

import { deleteCopiesOf } from "../app/scan-copies";
import { getJson } from "../base/http";
import { inDigits } from "../base/moments";
import { operation } from "../base/operation";
import { asList, asRecord, isRecord, readJson, writeJson } from "../base/store";

/** An entry of the service's lists. Beside these fields it keeps whatever else came with it. */
export interface CloudScan {
  id: string | number;
  /** Sent with its upload; empty for recordings of the boat. */
  name?: string;
  /** The middle of the scan. */
  lat: number | null;
  lon: number | null;
  /** Its start, epoch ms, and its length. */
  created_ms: number | null;
  dur_ms: number | null;
  size?: number;
  file?: string;
  /** The service reports deletions of this scan: if it is missing without a report, the service has lost it. */
  noted?: unknown;
  /** The service has lost its file. */
  missing?: unknown;
  /** The user who shares the scan, when it is somebody else's: id and name. */
  owner?: string | number;
  meno?: string;
}

export interface CloudList {
  scans: CloudScan[];
  /** The size of all scans in the account. */
  bytes: number;
  /** The service keeps them encrypted. */
  enc: boolean;
}

/** Uploads scans again that the service has lost, for example because its data was restored from an older copy. */
export const bringBack = operation(
  "bringBack",
  (_: readonly CloudScan[]): Promise<void> => Promise.resolve(),
);

/** Fails with a `ServiceError` after a refusal, with another error when nothing readable came. */
export async function fetchCloudList(which: CloudSource, options?: RequestInit): Promise<CloudList> {
  const answer = asRecord(await getJson(`api?a=${which}`, options));
  if (!answer || !asList(answer.scans)) throw new Error("The list of scans can't be read.");
  const scans = readCloudScans(answer.scans);
  const deleted = asList(answer.deleted);
  const lost = which === "list" ? lostScans(scans, deleted) : [];
  // Before the caller stores the new list, which no longer names the lost scans.
  if (lost.length) await bringBack(lost).catch((error) => console.warn("lost scans:", error));
  forgetCopies(which, scans, deleted ?? []);
  return {
    scans,
    bytes: numberOf(answer.bytes) ?? 0,
    enc: answer.enc === true,
  };
}

/** Scans whose file the service has lost, and scans that are missing in its list although nobody has deleted them. */
function lostScans(scans: readonly CloudScan[], deleted: unknown[] | null): CloudScan[] {
  if (!deleted) return [];
  const explained = new Set([...scans.map(({ id }) => id), ...deleted].map(String));
  return [
    ...scans.filter(({ missing }) => missing === true),
    ...keptList("list").filter(({ id, noted }) => noted === true && !explained.has(String(id))),
  ];
}

/** Deletes this device's copies of scans that were deleted on another device, or are no longer shared. */
function forgetCopies(which: CloudSource, scans: readonly CloudScan[], deleted: readonly unknown[]): void {
  const shared = new Set(scans.map(cloudKey));
  const gone = new Set(deleted.map((id) => `srv:${id}`));
  const isGone = (key: string) =>
    which === "list" ? gone.has(key) : key.startsWith("shr:") && !shared.has(key);
  deleteCopiesOf(isGone).catch((error) => console.warn("copies of scans:", error));
}

/** Where the latest lists are stored, for the time without a connection. */
const LISTS = { list: "qlm-srvlist", shared: "qlm-shrlist" } as const;
export type CloudSource = keyof typeof LISTS;

export const keptList = (source: CloudSource) => readCloudScans(readJson(LISTS[source], asList, []));

/** Stores a list. Of the account's own scans, which may be many, only the needed fields. */
export const keepList = (source: CloudSource, scans: readonly CloudScan[]): boolean =>
  writeJson(LISTS[source], source === "list" ? scans.map(shortened) : scans);

const shortened = ({ id, lat, lon, created_ms, dur_ms, file, noted }: CloudScan) => ({
  id,
  lat,
  lon,
  created_ms,
  dur_ms,
  file,
  noted,
});

/** Entries of a list, as it came or as it was stored. One that names no scan is left out. */
export const readCloudScans = (list: unknown): CloudScan[] =>
  (asList(list) ?? []).filter(isRecord).flatMap((entry) => {
    const { id, size, ...rest } = entry;
    if ((typeof id !== "string" && typeof id !== "number") || id === "") return [];
    return [
      {
        ...rest,
        id,
        lat: numberOf(entry.lat),
        lon: numberOf(entry.lon),
        created_ms: momentOf(entry.created_ms),
        dur_ms: numberOf(entry.dur_ms),
        ...(size !== undefined && { size: numberOf(size) ?? 0 }),
      },
    ];
  });

/** Numbers may come as text. */
function numberOf(value: unknown): number | null {
  if (typeof value !== "number" && typeof value !== "string") return null;
  return value === "" || !Number.isFinite(Number(value)) ? null : Number(value);
}

function momentOf(value: unknown): number | null {
  const ms = numberOf(value);
  return ms === null || Number.isNaN(new Date(ms).getTime()) ? null : ms;
}

/** Key of the scan's copy in the scan store, and of the name that the user gave it. */
export const cloudKey = ({ id, owner }: CloudScan) => `${owner === undefined ? "srv" : "shr"}:${id}`;

/** Where the service gives the scan's file. */
export const fileAddress = ({ id, owner }: CloudScan) =>
  `api?a=file&id=${encodeURIComponent(id)}${owner === undefined ? "" : `&owner=${encodeURIComponent(owner)}`}`;

const extensionOf = ({ file }: CloudScan) => (/\.csv$/i.test(String(file)) ? "csv" : "zip");

/** The import reads the scan's date from this name. Without a start time the name holds that of `instead`, or none. */
export function importName(scan: CloudScan, instead?: number): string {
  const start = scan.created_ms || instead;
  const [day, time] = start ? stampOf(start) : ["", ""];
  return `scan_data_${day}${time}.${extensionOf(scan)}`;
}

/** The name under which the user keeps the file. */
export const downloadName = (scan: CloudScan) =>
  `qlm_sken_${stampOf(scan.created_ms || Date.now()).join("_")}.${extensionOf(scan)}`;

/** Day and time in digits, without seconds. */
function stampOf(ms: number): [day: string, time: string] {
  const [day, time] = inDigits(ms);
  return [day, time.slice(0, 4)];
}
