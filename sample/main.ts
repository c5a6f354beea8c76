/** The command that writes a sample survey to a file: `node build/sample.js lake.zip 20`. */

import { writeFileSync } from "node:fs";
import { recentMorning, surveyZip } from "./survey";

/**
 * Defaults fill only missing arguments, so a position needs the three before it.
 */
const [file = "sample.zip", minutes = "20", seed = "1", position] = process.argv.slice(2);
const lake = position?.split(",").map(Number);
const numbers = [Number(minutes), Number(seed), ...(lake ?? [])];
// A word in place of a number becomes NaN and is refused; `48.1` without a longitude is finite, so
// the length of `lake` is checked too.
if (!numbers.every(Number.isFinite) || Number(minutes) <= 0 || (lake && lake.length !== 2)) {
  console.error("node build/sample.js [FILE] [MINUTES] [SEED] [LATITUDE,LONGITUDE]");
  process.exit(1);
}
const bytes = surveyZip({
  minutes: Number(minutes),
  seed: Number(seed),
  lake: lake ? [lake[0], lake[1]] : undefined,
  start: recentMorning(Date.now()),
});
writeFileSync(file, bytes);
console.log(`${file}: ${minutes} minutes, ${(bytes.length / 1e6).toFixed(1)} MB`);
