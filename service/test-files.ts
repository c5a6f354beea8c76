/** What the pages find beside them in test mode. */

import { readFile } from "node:fs/promises";

let sample: Promise<Uint8Array> | undefined;

/** The scan served as `test.zip`: the file named in `TEST_ZIP`, else a sample lake, made when it is first asked for. */
export function testZip(): Promise<Uint8Array | null> {
  const path = process.env.TEST_ZIP;
  if (path) return readFile(path).catch(() => null);
  sample ??= makeSample();
  return sample;
}

async function makeSample(): Promise<Uint8Array> {
  const { recentMorning, surveyZip } = await import("../sample/survey");
  return surveyZip({ start: recentMorning(Date.now()) });
}
