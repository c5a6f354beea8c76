/*
 * Checks the text formats of a recording: its CSV written and read back, several sonar files
 * joined by time, and the plain depth lines that go into an archive. The packer is replaced by a
 * fake, so the last test reads what would have been packed from the fake's arguments.
 */
import { expect, test, vi } from "vitest";
import { packZip } from "../base/zip-packer";
import { joinSonarFiles, packScan, parseLiveCsv, recordingFile } from "./recording-file";

vi.mock("../base/zip-packer", () => ({ packZip: vi.fn() }));

const row = (t: number, temp = Number.NaN) => ({ t, d: 3.25, la: 48.1, lo: 17.1, temp });
/**
 * Months count from zero, so 5 is June; the name leaves out the 30 seconds.
 */
const start = Date.UTC(2025, 5, 1, 5, 7, 30);

test("a recording reads back as it was written, under its start in UTC", async () => {
  const rows = [row(start), row(start + 250, 18.5)];
  const file = recordingFile(rows, false, 5);
  expect([file.name, file.lastModified]).toEqual(["live_2025-06-01-05-07.csv", 5]);
  const text = await file.text();
  expect(text).toBe(
    `latitude,longtitude,depth,temperature,time\n48.1,17.1,3.25,,${start}\n48.1,17.1,3.25,18.5,${start + 250}`,
  );
  expect(parseLiveCsv(text.replaceAll("\n", "\r\n"))).toEqual(rows);
  // The first line is skipped as the header; the others lack a usable latitude or a time.
  expect(parseLiveCsv("header\n0,17,3,18,5\nx,17,3,18,5\n48,17,3,18\n\n")).toEqual([]);
});

test("joined sonar has every ping of each file, in the order of their times", async () => {
  // The files overlap in time, so pings at 7 and 8 must split the first file between 6 and 9.
  const files = ["5,1,1\n6,1,1\n9,1,1\n", "7,2,2\r\n\r\n8,2,2\n10,2,2", ""].map((text) => new Blob([text]));
  const joined = await joinSonarFiles(files);
  expect((await joined?.text())?.match(/\d.*/g)).toEqual([
    "5,1,1",
    "6,1,1",
    "7,2,2",
    "8,2,2",
    "9,1,1",
    "10,2,2",
  ]);
  expect(await joinSonarFiles([new Blob([""])])).toBeNull();
});

// Lines in the usual order are only cut and ended; other orders are parsed and written anew, with
// 0,0 for a missing position.
test.each([
  [
    "a recording",
    "latitude,longtitude,depth,temperature,time\n48,17,2,,5\n48,17,2,18,6",
    "48,17,2,,5\n48,17,2,18,6\n",
  ],
  ["an export", "48,17,2,18,5\n48,17,2,18,6\n", "48,17,2,18,5\n48,17,2,18,6\n"],
  [
    "columns in an order of their own",
    "time,depth,Latitude,longitude\n5,2,48,17\n6,2,,",
    "48,17,2,,5\n0,0,2,,6\n",
  ],
])("beside its sonar, %s has plain lines that all have an end", async (_, file, packed) => {
  await packScan(new Blob([file]), new Blob(["5,1"]), "");
  const [files] = vi.mocked(packZip).mock.lastCall!;
  expect(await files["bathymetry.csv"].text()).toBe(packed);
});
