/** How long the way from the sonar's files to the finished grid takes, against a bare loop over the same bytes. */

import { type Survey, sampleSurvey } from "../sample/survey";
import { dropIdleStretches, Sounding } from "../src/scan/attributes";
import { parseBath } from "../src/scan/bathymetry";
import { feedScore } from "../src/scan/feed-score";
import { finished } from "../src/scan/finish";
import { gridsOf } from "../src/scan/gridding";
import { mergeScans } from "../src/scan/merge";
import { prepareScan } from "../src/scan/prepare";
import { findShapes } from "../src/scan/shapes";
import { parseSonar } from "../src/scan/sonar-file";
import { en } from "../src/texts/en";

/**
 * Both run counts are odd, so the median is a measured value.
 */
const RECORDINGS = [
  { name: "20 minutes", minutes: 20, runs: 9 },
  { name: "3 hours", minutes: 180, runs: 5 },
];
const SMOOTHING = 1.25;
const TRIP_GAP = 30_000;

const FLOOR = "bare loop over sonar.csv";
const READING = "reading sonar.csv";
const WHOLE = "bytes to finished grid";
/** At most this many times as long as the bare loop. */
const AIMS: Record<string, number> = { [READING]: 2.5, [WHOLE]: 15 };

/**
 * Milliseconds by stage. A Map keeps the order of insertion, which is also the order of the
 * printed rows.
 */
type Times = Map<string, number>;

function run({ bathymetry, sonar }: Survey): Times {
  const times: Times = new Map();
  // Hands on the result of the work, so that each stage can feed the next. The work must be
  // synchronous: of a promise, only the time until it is returned would count.
  const timed = <T>(stage: string, work: () => T): T => {
    const started = performance.now();
    const result = work();
    times.set(stage, performance.now() - started);
    return result;
  };

  // Runs before the clock of the whole starts, so the bare loop is not part of that figure.
  timed(FLOOR, () => sumOf(sonar));
  const started = performance.now();
  const pings = timed(READING, () => parseSonar(sonar, en.scan.errors));
  const rows = timed("reading bathymetry.csv", () => parseBath(bathymetry, en.scan.errors));
  const prep = timed("preparation", () => prepareScan(rows, en.scan.errors));
  timed("attributes", () => {
    dropIdleStretches(prep, pings.t);
    new Sounding().measure(prep.pts, pings, true);
  });
  const grid = timed("gridding", () => {
    const { job, fin } = mergeScans([{ name: "", prep, on: true, sonar: null }], TRIP_GAP);
    return fin(gridsOf(job));
  });
  // Copies the finished fields into the same grid, which the two stages below then read.
  timed("finishing", () => Object.assign(grid, finished(grid, SMOOTHING)));
  // Set before the feeding score and the shapes, which therefore stay out of the whole.
  times.set(WHOLE, performance.now() - started);
  timed("feeding score", () => feedScore(grid));
  timed("shapes", () => findShapes(grid));
  return times;
}

/** The least that any reader must do. The sum is used, or the compiler would leave out the loop. */
function sumOf(bytes: Uint8Array): number {
  let sum = 0;
  for (let i = 0; i < bytes.length; i++) sum = (sum + bytes[i]) | 0;
  return sum;
}

/**
 * Sorts the given array in place, so callers pass one of their own. Nine values give index 4, the
 * middle; an even count gives the upper of the two.
 */
function median(values: number[]): number {
  return values.sort((a, b) => a - b)[values.length >> 1];
}

function report(name: string, survey: Survey, runs: Times[]): void {
  const megabytes = survey.sonar.length / 1e6;
  console.log(
    `\n${name} of recording, sonar.csv ${megabytes.toFixed(0)} MB, median of ${runs.length} runs\n`,
  );
  // Each stage gets its own median, so the stages need not add up to the whole.
  const typical = new Map(
    [...runs[0].keys()].map((stage) => [stage, median(runs.map((run) => run.get(stage)!))]),
  );
  const floor = typical.get(FLOOR)!;
  console.log(line("", "ms", "MB/s", "× loop", "aim"));
  for (const [stage, time] of typical) {
    // Only these two stages work on sonar.csv alone: 50 MB in 100 ms are 500 MB/s.
    const speed = stage === FLOOR || stage === READING ? (megabytes / (time / 1000)).toFixed(0) : "";
    const aim = AIMS[stage] ? `≤ ${AIMS[stage]}` : "";
    console.log(line(stage, time.toFixed(1), speed, (time / floor).toFixed(2), aim));
  }
}

/**
 * A constant, unlike the functions above, so the loop that calls the report must stay below it.
 */
const line = (stage: string, ...figures: string[]) =>
  stage.padEnd(26) + figures.map((figure) => figure.padStart(9)).join("");

for (const { name, minutes, runs } of RECORDINGS) {
  const survey = sampleSurvey({ minutes });
  // Warms up the compiled code; its times are dropped.
  run(survey);
  report(
    name,
    survey,
    Array.from({ length: runs }, () => run(survey)),
  );
}
