/*
 * Checks when the first map may use the grid that was made ahead. Before each test, two made-up
 * recordings are read, gridded and packed, and the result is put into `window.QLMAhead`, where the
 * page looks for it. The tests take the recordings with `takeReadAhead`, which remembers them in
 * the order of the calls, and then ask `griddedAhead` for the grid. That call also forgets what
 * was taken: a test that takes recordings without it would leave them to the next test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { gridsOf } from "../scan/gridding";
import { type Intake, makeIntake } from "../scan/intake";
import { joinScans, placed } from "../scan/merge";
import { packIntake } from "../scan/packed";
import type { LoadedScan, SonarLog } from "../scan/records";
import { griddedAhead, storeAhead, takeReadAhead } from "./ahead";

const NO_MESSAGES = { fewFixes: "", bathymetry: "", columns: "", sonar: "" };
const SMOOTHING = 1.25;

const recording = (day: number) => new File(["depths"], `live_2026-05-0${day}.csv`, { lastModified: day });

const intakeOf = (north: number) =>
  makeIntake(
    Array.from({ length: 20 }, (_, i) => ({
      t: 1000 * i + 1,
      d: 2,
      la: 48 + north + i / 1e5,
      lo: 17,
      temp: 9,
    })),
    NO_MESSAGES,
  );

const scanOf = ({ prep }: Intake): LoadedScan => ({ name: "", prep, on: true, sonar: null });

/** The last map was made of the first two days. */
beforeEach(() => {
  const intakes = [1, 2].map((day) => intakeOf(day / 1000));
  const track = placed(joinScans(intakes.map(scanOf)));
  const files = intakes.map((intake, i) => {
    const { name, size, lastModified } = recording(i + 1);
    return { name, size, lastModified, intake: packIntake(intake) };
  });
  const set = gridsOf({ ...track.job, smoothing: SMOOTHING });
  const ahead = { ...track, files, set, smoothing: SMOOTHING, recordings: new Map(), sonar: new Map() };
  vi.stubGlobal("window", { QLMAhead: Promise.resolve(ahead) });
});

const read = async (day: number) => scanOf((await takeReadAhead(recording(day)))!);

test("the first map has the grid that was made ahead, and no other one has", async () => {
  const scans = [await read(1), await read(2)];
  expect(await griddedAhead(scans, SMOOTHING)).not.toBeNull();
  // The first call has emptied the list of taken scans and `window.QLMAhead`, so neither the grid
  // nor the stored recordings can be had a second time.
  expect(await griddedAhead(scans, SMOOTHING)).toBeNull();
  expect(await storeAhead()).toBeNull();
});

test("a recording that went on since then is read anew", async () => {
  // Name and time are those of day 1, but the size is 16 bytes instead of 6, and all three must
  // match.
  const longer = new File(["depths, and more"], recording(1).name, { lastModified: 1 });
  expect(await takeReadAhead(longer)).toBeNull();
});

// The first four rows leave out the smoothing, so 1.25 applies and only the change to the scans
// can rule the grid out.
test.each<[string, (scans: LoadedScan[]) => void, number?]>([
  ["one of them is hidden", ([first]) => Object.assign(first, { on: false })],
  ["they come in another order", (scans) => scans.reverse()],
  ["there is another one", (scans) => scans.push(scanOf(intakeOf(0)))],
  ["one has its sonar", ([first]) => Object.assign(first, { sonar: {} as SonarLog })],
  ["the smoothing is another one", () => {}, 2],
])("the grid is made anew when %s", async (_, change, smoothing = SMOOTHING) => {
  const scans = [await read(1), await read(2)];
  change(scans);
  expect(await griddedAhead(scans, smoothing)).toBeNull();
});
