/** Whether the account has a file already: then it needn't go over a weak signal again. */

import type { ScanMeta } from "../scan/recording-file";
import { type CloudScan, fileAddress } from "./cloud";
import { keepServerCopy } from "./server-copies";

/** Packed by another version of the app it may differ by a few bytes: no sample is as short. */
const SAME_SIZE = 8;

/** What the sender says of a scan leaves out samples that are of no use: so its start may differ, and its time must overlap. */
export function isSameFile(scan: CloudScan, { created, dur }: ScanMeta, size: number): boolean {
  const { created_ms, dur_ms, size: stored } = scan;
  const from = created || 0;
  const to = from + (dur || 0);
  return (
    created_ms !== null &&
    created_ms <= to &&
    created_ms + (dur_ms ?? 0) >= from &&
    Math.abs((stored ?? 0) - size) < SAME_SIZE
  );
}

/** The list may know a copy, and its file be lost. */
export async function isStillThere(copy: CloudScan): Promise<boolean> {
  const { ok } = await fetch(fileAddress(copy), { method: "HEAD" });
  if (ok) keepServerCopy(copy.id);
  return ok;
}
