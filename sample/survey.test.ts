/*
 * Checks the sample survey from three sides. Its archive must repeat byte for byte with the seed,
 * and its lake must hold the shapes that the shape search tells apart. Its two recordings must
 * also pass through the app's own parsers: the last test stores the pings, prepares the scan from
 * the bathymetry, and hands both to bottomAttributes before it measures how the points' values
 * spread.
 */
import { expect, test } from "vitest";
import { bottomAttributes } from "../src/scan/attributes";
import { parseBath } from "../src/scan/bathymetry";
import { finished } from "../src/scan/finish";
import { storePings } from "../src/scan/pings";
import { prepareScan } from "../src/scan/prepare";
import type { ScanPoint } from "../src/scan/records";
import { findShapes } from "../src/scan/shapes";
import { parseSonar } from "../src/scan/sonar-file";
import { testGrid } from "../src/scan/testing";
import { en } from "../src/texts/en";
import { sampleLake } from "./lake";
import { sampleSurvey, surveyZip } from "./survey";

const messages = en.scan.errors;

test("the same options give the same archive, another seed another one", () => {
  const [first, again, other] = [5, 5, 6].map((seed) => Buffer.from(surveyZip({ minutes: 1, seed })));
  expect(first.equals(again)).toBe(true);
  expect(first.equals(other)).toBe(false);
});

test.each([1, 2, 3, 4, 5])("lake %i has a plateau, a hump and a gully", (seed) => {
  const lake = sampleLake(seed);
  // Half a metre lies between neighbours, so i / 2 turns an index into metres and the grid spans
  // 75 by 52.
  const grid = testGrid(150, 104, (i, j) => lake.depth(i / 2, j / 2), { step: 0.5 });
  Object.assign(grid, finished(grid, 1.25));
  const { plat, chan } = findShapes(grid);
  const kinds = new Set([...plat, ...chan].map(({ kind }) => kind));
  // Comparing sets leaves the number of shapes open, but a missing or an additional kind fails.
  expect(kinds).toEqual(new Set(["plateau", "hrbolec", "gully"]));
});

test("the survey shows the app all that a real one does", async () => {
  const survey = sampleSurvey({ minutes: 20, seed: 3 });
  const log = storePings(parseSonar(survey.sonar, messages));
  const scan = prepareScan(parseBath(survey.bathymetry, messages), messages);
  await bottomAttributes(scan, log);
  expect(scan.dropSpike).toBeGreaterThan(5);
  expect(scan.dropGps).toBeGreaterThan(5);
  expect(scan.dropIdle).toBeGreaterThan(500);
  expect(scan.pts.filter(({ seg }) => seg).length).toBeGreaterThanOrEqual(2);

  const share = (field: "h" | "w" | "m" | "e", part: number) => {
    const values = scan.pts.map((point: ScanPoint) => point[field]).filter((value) => !Number.isNaN(value));
    expect(values.length).toBeGreaterThan(0.9 * scan.pts.length);
    // The filter has made a new array, so sorting leaves scan.pts in its order. Of 1000 values,
    // part 0.95 picks index 950.
    return values.sort((a, b) => a - b)[Math.floor(values.length * part)];
  };
  expect(share("h", 0.95) - share("h", 0.05)).toBeGreaterThan(0.8);
  expect(share("m", 0.95) - share("m", 0.05)).toBeGreaterThan(0.1);
  expect(share("e", 0.95) - share("e", 0.05)).toBeGreaterThan(6);
  expect(share("w", 0.95)).toBeGreaterThan(5 * share("w", 0.5));
});
