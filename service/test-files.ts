/** What the pages find beside them in test mode. */

import { readFile } from "node:fs/promises";

let sample: Promise<Uint8Array> | undefined;

/** The scan served as `test.zip`: the file that the settings name, else a sample lake, made when it is first asked for. */
export function testZip(path: string | null): Promise<Uint8Array | null> {
  if (path) return readFile(path).catch(() => null);
  sample ??= makeSample();
  return sample;
}

async function makeSample(): Promise<Uint8Array> {
  const { recentMorning, surveyZip } = await import("../sample/survey");
  return surveyZip({ start: recentMorning(Date.now()) });
}
