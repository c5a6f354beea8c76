/** A ride can be picked twice: its depths alone, and with their sonar. The account keeps the more complete one. */

import { distKm } from "../base/geo";
import { ServiceError } from "../base/http";
import type { ScanMeta } from "../scan/recording-file";
import { texts } from "../texts";
import { type CloudScan, fetchCloudList } from "./cloud";
import { isPicked, type Picked, readPicked } from "./picked-files";
import { isSameFile } from "./same-file";
import { replaceCopies } from "./server-copies";

/** Both begin and end at once, in ms, and lie at the same place. */
const SAME_TIME = 4000;
const SAME_PLACE_KM = 0.08;

const isArchive = (name: unknown) => /\.zip$/i.test(String(name));

/** Whether these are depths alone, and the account has an archive of their ride. */
export async function wholeOf(key: string, scans: readonly CloudScan[]): Promise<CloudScan | undefined> {
  const picked = isPicked(key) ? await readPicked(key) : null;
  if (!picked || picked.sonar || isArchive(picked.file.name)) return undefined;
  return scans.find((scan) => isArchive(scan.file) && isSameRide(scan, picked.meta));
}

function isSameRide({ created_ms, dur_ms, lat, lon }: CloudScan, meta: ScanMeta): boolean {
  if (created_ms === null || dur_ms === null || lat === null || lon === null) return false;
  const [start, duration] = [Number(meta.created), Number(meta.dur)];
  return (
    Math.abs(created_ms - start) < SAME_TIME &&
    Math.abs(created_ms + dur_ms - start - duration) < SAME_TIME &&
    distKm([lat, lon], [Number(meta.lat), Number(meta.lon)]) < SAME_PLACE_KM
  );
}

/** The account has got this scan: the copy of its depths alone is to be deleted there. False when nobody could be asked. */
export async function replaceDepths(key: string): Promise<boolean> {
  if (!isPicked(key)) return true;
  try {
    const picked = await readPicked(key);
    const size = picked && (await sizeOfDepths(picked));
    if (!size) return true;
    const { scans } = await fetchCloudList("list");
    replaceCopies(scans.filter((scan) => isSameFile(scan, picked.meta, size)).map(({ id }) => id));
    return true;
  } catch (error) {
    console.info("depths alone:", error);
    return error instanceof ServiceError;
  }
}

/** As they would be picked alone; null when there is nothing else in the file. */
async function sizeOfDepths({ file, sonar }: Picked): Promise<number | null> {
  if (sonar) return file.size;
  if (!isArchive(file.name)) return null;
  const { findEntry, listZip } = await import("../scan/zip");
  const entries = await listZip(file, texts.scan.zip).catch(() => []);
  return findEntry(entries, "bathymetry.csv")?.size ?? null;
}
