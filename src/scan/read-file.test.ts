/*
 * Reads small archives and plain files through `readZip` and `readPlain`, checking the scale
 * chosen for the sonar and the order in which depths and pings are handled. The first two tests
 * use the same weak pings, so the scale can differ only by where the pings come from. The last one
 * holds the pings back until the depths are there.
 */
import { zipSync } from "fflate";
import { expect, test, vi } from "vitest";
import { sampleSurvey } from "../../sample/survey";
import { texts } from "../texts";
import { bottomAttributes } from "./attributes";
import { parseBath } from "./bathymetry";
import { makeIntake } from "./intake";
import { readPlain, readZip } from "./read-file";
import { withSonarZip } from "./recording-file";
import { unpackParts } from "./zip";

/** Six pings, none with an amplitude that only fine recordings have. */
const quiet = Array.from({ length: 6 }, (_, i) => `${1000 + i},${"900,".repeat(20)}5\n`).join("");
const depths = Array.from({ length: 6 }, (_, i) => `48.1,17.1,3,18,${1000 + i}\n`).join("");

// Stands in for the device's store: `withSonarZip` gets the weak pings for whatever key it asks.
vi.mock("../base/scan-store", () => ({ idbDo: async () => new Blob([quiet]) }));

const messages = { ...texts.scan.errors, zip: texts.scan.zip };
const bytes = (text: string) => new TextEncoder().encode(text);
const read = async (archive: Blob) => (await readZip(archive, messages, () => {}))?.sonar?.bin;

test("the app's own recordings keep their scale, also when all echoes are weak", async () => {
  const ofDevice = readPlain(bytes(quiet), "own sonar", messages).sonar?.bin;
  // The archive carries `OWN_SONAR` as the note of its files, by which `readZip` picks the fine
  // scale.
  const archive = await withSonarZip(new Blob([depths]), "live:1");
  const ofAccount = await read(archive);
  expect([ofDevice, ofAccount]).toEqual([0.010407008, 0.010407008]);
});

test("the sonar's own exports are told apart by their echoes", async () => {
  // Packed without a note, so the scale isn't given to the reader beforehand.
  const exported = zipSync({ "bathymetry.csv": bytes(depths), "sonar.csv": bytes(quiet) });
  expect(await read(new Blob([exported]))).toBe(0.02738);
  expect(readPlain(bytes(quiet), "sonar", messages).sonar?.bin).toBe(0.02738);
});

test("points are measured while their pings arrive, as if these had all been there; the depths come first", async () => {
  const { bathymetry, sonar } = sampleSurvey({ minutes: 1 });
  const archive = new Blob([zipSync({ "bathymetry.csv": bathymetry, "sonar.csv": sonar })]);
  let early = 0;
  const unpackSlowly: typeof unpackParts = async (file, entry, messages, take) => {
    // `readZip` sets its points just before it calls `early`, so each part of the pings meets
    // points that can be measured.
    await vi.waitUntil(() => early);
    await unpackParts(file, entry, messages, (part) => {
      // Small pieces can end in the middle of a line, which the reader has to carry over to the
      // next piece.
      for (let at = 0; at < part.length; at += 5000) take(part.slice(at, at + 5000));
    });
  };
  const scan = await readZip(
    archive,
    messages,
    () => {},
    unpackSlowly,
    ({ prep }) => {
      early = prep.pts.length;
      // Values not yet measured are NaN. A failure here rejects `readZip` and so fails the test.
      expect(prep.pts.every(({ h }) => Number.isNaN(h))).toBe(true);
    },
  );

  const log = readPlain(sonar, "sonar", messages).sonar!;
  const whole = makeIntake(parseBath(bathymetry, messages), messages);
  await bottomAttributes(whole.prep, log);
  expect(whole.prep.pts.filter(({ h }) => h > 0).length).toBeGreaterThan(100);
  expect(scan).toEqual({ intake: whole, sonar: log });
  // The early call got the full number of points, not a first portion.
  expect(early).toBe(whole.prep.pts.length);
});
