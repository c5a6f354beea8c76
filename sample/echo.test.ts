/*
 * Runs the search for fish and snags on a generated survey whose true fish and snags are known.
 * The sonar and bathymetry files are parsed, the positions become a track, and pings and track
 * together give the water that both searches need. Each result is then compared with the truth in
 * both directions: what was missed, and what was reported where nothing is.
 */
import { expect, test } from "vitest";
import { findFish, readWater } from "../src/echo/fish";
import { findSnags } from "../src/echo/snags";
import { typedTrack } from "../src/echo/track";
import { parseBath } from "../src/scan/bathymetry";
import { mergeScans } from "../src/scan/merge";
import { storePings } from "../src/scan/pings";
import { prepareScan } from "../src/scan/prepare";
import { parseSonar } from "../src/scan/sonar-file";
import { en } from "../src/texts/en";
import type { Passed } from "./echo";
import { sampleSurvey } from "./survey";

const messages = en.scan.errors;
const TRIP_GAP = 30_000;

/** How many of them have one of the others close by, in time (ms) and depth. */
const met = (some: Passed[], others: Passed[], ms: number, metres: number) =>
  some.filter(({ t, depth }) =>
    others.some((other) => Math.abs(other.t - t) <= ms && Math.abs(other.depth - depth) <= metres),
  ).length;

test.each([1, 4])(
  "in lake %i the app finds fish and snags where they are, and hardly any elsewhere",
  async (seed) => {
    const survey = sampleSurvey({ minutes: 20, seed });
    const pings = parseSonar(survey.sonar, messages);
    const prep = prepareScan(parseBath(survey.bathymetry, messages), messages);
    mergeScans([{ name: "", prep, on: true, sonar: null }], TRIP_GAP);
    const track = typedTrack(prep.pts);
    const water = await readWater(storePings(pings), track);

    const fish = findFish(pings, track, water, 3).map(({ t, d }) => ({ t, depth: d }));
    expect(survey.fish.length).toBeGreaterThan(30);
    // Of 40 fish at least 37 must be found, as 36 is not above 0.9 * 40.
    expect(met(survey.fish, fish, 700, 0.15)).toBeGreaterThan(0.9 * survey.fish.length);
    // Counts the reports with no true fish near them: two may remain.
    expect(fish.length - met(fish, survey.fish, 700, 0.15)).toBeLessThan(3);

    const snags = findSnags(pings, track, water).map(({ t, top }) => ({ t, depth: top }));
    // Without any snags the next check would pass with 0 of 0.
    expect(survey.snags.length).toBeGreaterThan(1);
    expect(met(survey.snags, snags, 2500, 0.3)).toBe(survey.snags.length);
    expect(snags.length - met(snags, survey.snags, 2500, 0.3)).toBeLessThan(2);
  },
);
