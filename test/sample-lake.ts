/** The lake of the test mode: nearly every journey opens it, so it is a small one, made once for all of them. */

import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { recentMorning, surveyZip } from "../sample/survey";

export default function makeSampleLake(): () => void {
  const folder = mkdtempSync(join(tmpdir(), "lake-"));
  const scan = join(folder, "scan.zip");
  writeFileSync(scan, surveyZip({ minutes: 2, start: recentMorning(Date.now()) }));
  process.env.TEST_ZIP = scan;
  return () => rmSync(folder, { recursive: true });
}
