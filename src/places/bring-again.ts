/** Brings a scan back onto the map that lies on this device, under the key that it had there. */

import { storedCopy } from "../app/scan-copies";
import { type CloudScan, cloudKey, importName, keptList } from "../library/cloud";
import { loadSonarFile } from "../scan/recording-file";
import { readRecording } from "../scan/recording-store";
import type { ScanFile } from "../survey/import";
import { ScanNo } from "../survey/numbers";
import { importDepths } from "./depths-first";
import { OPEN_LAST } from "./map-scans";

/** Its sonar follows, as with the scans of a place. False when the device has it no longer. */
export async function bringAgain(key: string): Promise<boolean> {
  const cloud = [...keptList("list"), ...keptList("shared")].find((scan) => cloudKey(scan) === key);
  const file = await (cloud ? copyOf(cloud) : recordingOf(key));
  if (!file) return false;
  const source = cloud ? { srv: true, who: cloud.meno } : { num: ScanNo.of(key) };
  const { signal } = new AbortController();
  await importDepths(
    { id: key, version: OPEN_LAST, ...source },
    file,
    { on: true, beside: true },
    { signal },
  );
  return true;
}

async function copyOf(scan: CloudScan): Promise<ScanFile | null> {
  const copy = await storedCopy(cloudKey(scan));
  return copy && new File([copy], importName(scan));
}

async function recordingOf(key: string): Promise<ScanFile | null> {
  const file = key.startsWith("live:") ? await readRecording(key) : null;
  return file && Object.assign(file, { qlmSon: await loadSonarFile(key) });
}
