// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { storePings } from "../scan/pings";
import type { Imported, LoadContext, SonarLog } from "../scan/records";
import { importFile, type ScanFile } from "./import";
import { ScanNames } from "./names";
import { ScanNo } from "./numbers";
import { addScanToMap } from "./scans";

const MINUTE = 60_000;

/** A scan-data file from one minute to another, a fix and a depth every four seconds. */
function survey(from: number, to: number, north = 0): string {
  // Both ends are included: from minute 10 to 20 there are 600,000 / 4,000 + 1 = 151 rows below
  // the header. The position never changes within a file, and `north` moves all of it by degrees
  // of latitude.
  const rows = ["latitude,longitude,depth,time"];
  for (let t = from * MINUTE; t <= to * MINUTE; t += 4000) rows.push(`${48 + north},17,2,${t}`);
  return rows.join("\n");
}
/**
 * The name is made of the minutes, so that the expected lists below show which recording is left.
 */
const add = (
  from: number,
  to: number,
  more: { north?: number; context?: LoadContext; sonar?: SonarLog } = {},
) => addScanToMap({ text: survey(from, to, more.north), name: `${from}–${to}`, ...more });
const names = () => app.scans.map(({ name }) => name);

/** Too short to measure anything, and present all the same. */
const sonar = storePings({
  t: new Float64Array([0]),
  a: [new Uint8Array(9)],
  dec: new Float32Array(256),
  bin: 0.01,
  max: 4096,
});

// `app` is shared by all tests of this file. A scan left over from one test would overlap the same
// minutes in the next one and turn an "added" into "replaced" or "refused".
beforeEach(() => {
  localStorage.clear();
  app.scans = [];
});

// Each case meets a stored scan of 10 minutes. 15–25 shares 5 minutes, which isn't more than half
// of 10, so both stay. The others overlap, and then the length decides: 8 minutes are just enough
// for the limit of 0.8 × 10, and 7 are too few.
test.each<[string, [number, number], Imported["result"], string[]]>([
  ["half an overlap is none", [15, 25], "added", ["10–20", "15–25"]],
  ["a longer one replaces the older one", [5, 25], "replaced", ["5–25"]],
  ["one of 80 % as well", [11, 19], "replaced", ["11–19"]],
  ["a shorter one is refused", [11, 18], "refused", ["10–20"]],
])("%s", async (_, [from, to], result, expected) => {
  await add(10, 20);
  expect((await add(from, to)).result).toBe(result);
  expect(names()).toEqual(expected);
});

// The distance is taken from the first scan on the list, not from the latest. The third scan is
// only 0.0029° from the second, but 0.03° from the first, about 3.3 km, which is beyond the limit
// of 3 km. The list must be a new array, not the old one emptied.
test("another lake begins a new list, so that a running rebuild notices", async () => {
  await add(10, 20);
  const before = app.scans;
  expect((await add(30, 40, { north: 0.0271 })).notice).toBe("");
  expect((await add(50, 60, { north: 0.03 })).notice).toBe(
    "The scan is from another lake, I started a new map.",
  );
  expect([names(), app.scans === before]).toEqual([["50–60"], false]);
});

// The picked file comes without a context, so its number, key, name and hidden state can only stem
// from the entry that it replaces. The name taken over has no " · sonar" at its end. Adding the
// file without sonar afterwards must keep the very same sonar object, and the notice appears only
// when the older entry had none.
test("a picked file with sonar takes over number, key, name and place of the stored scan", async () => {
  await add(10, 20, { context: { num: 4, key: "live:1", on: false } });
  expect((await add(10, 20, { sonar })).notice).toBe("The scan was already on the map, I added its sonar.");
  expect(app.scans).toMatchObject([{ name: "#4 · 10–20", num: 4, key: "live:1", on: false, sonar }]);
  await add(10, 20);
  expect(app.scans[0].sonar).toBe(sonar);
  expect((await add(10, 20, { sonar })).notice).toBe("");
});

/** Two stretches of different days that were joined. */
const joined = () => ({
  text: `${survey(10, 20)}\n${survey(3000, 3010).split("\n").slice(1).join("\n")}`,
  name: "joined",
});

// Only recorded time counts, not the span from the first to the last sample. The joined scan is 20
// minutes long, so what lies in the gap shares nothing with it. Its second part alone overlaps it
// fully, but 10 minutes are less than 0.8 × 20 = 16, hence "refused".
test("a joined scan leaves alone what was recorded between its parts, and takes the place of a part", async () => {
  await add(1000, 1010, { context: { num: 2, key: "live:2" } });
  expect((await addScanToMap(joined())).result).toBe("added");
  expect((await add(1500, 1510)).result).toBe("added");
  expect((await add(3000, 3010)).result).toBe("refused");
  expect(names()).toEqual(["#2 · 1000–1010", "joined", "1500–1510"]);
});

// The older one has 10 minutes, less than 0.8 × 20 = 16, so `takeOver` hands on its sonar and
// stops before number, key and name. The new name gets " · sonar" appended instead.
test("what is twice as long is another recording: it takes no name and number over", async () => {
  await add(10, 20, { context: { num: 4, key: "live:1" }, sonar });
  expect((await addScanToMap(joined())).result).toBe("replaced");
  expect(app.scans).toMatchObject([{ name: "joined · sonar", num: undefined, key: undefined, sonar }]);
});

// The name is stored before the scan comes in, because `addScanToMap` applies it while it builds
// the entry. The spaces around it are gone in the result.
test("the user's name is worked into the scan's own", async () => {
  ScanNames.set("live:1", " Bay ");
  await add(10, 20, { context: { num: 4, key: "live:1" } });
  expect(names()).toEqual(["#4 · Bay · 10–20"]);
});

test("a loader's file gets its number and key, also when its sonar can't be read", async () => {
  vi.spyOn(console, "warn").mockReturnValue();
  const file: ScanFile = new File([survey(10, 20)], "live.csv");
  file.qlmSon = new Blob(["1,2"]);
  await importFile(file, { num: 4, key: "live:1" });
  expect(app.scans).toMatchObject([{ num: 4, key: "live:1", sonar: null }]);
});

// The keys are passed in the wrong order on purpose. A number once given doesn't move: the earlier
// "live:050" comes later and gets the next one, 3.
test("numbers stay with their scans, in the order of the recordings", () => {
  expect(ScanNo.ensure(["live:200", "live:100"])).toEqual({ "live:100": 1, "live:200": 2 });
  expect(ScanNo.of("live:050")).toBe(3);
});

// Every depth of 2 becomes 0.1. The error must come before `app.scans` is touched, so that a
// failed import leaves no entry behind.
test("a scan without a usable sample leaves the list alone", async () => {
  const text = survey(10, 20).replaceAll(",2,", ",0.1,");
  await expect(addScanToMap({ text, name: "" })).rejects.toThrow("no usable depth samples");
  expect(names()).toEqual([]);
});
