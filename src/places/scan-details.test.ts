// @vitest-environment happy-dom
import { expect, test } from "vitest";
import { app } from "../app/state";
import type { LoadedScan, ScanPoint } from "../scan/records";
import { scanInfo } from "./scan-details";

const point = (t: number, d: number) => ({ t, d, la: 48, lo: 17 }) as ScanPoint;
const scan = (name: string, pts: ScanPoint[]): LoadedScan => ({
  name,
  prep: { pts, dropGps: 1, dropSpike: 2, temp: 18, start: 0 },
  on: true,
  sonar: null,
});

test("the details of a scan with more points than a call takes arguments, and with one pause", () => {
  const pts = Array.from({ length: 200_000 }, (_, i) => point(i * 250, 1 + (i % 400) / 100));
  const last = pts[pts.length - 1].t;
  // Thirty seconds are no pause yet.
  pts.push(point(last + 30_000, 2), point(last + 60_001, 2));
  const long = scan("Long", pts);
  app.scans = [long];
  const lines = scanInfo(long).split("\n");
  expect(lines.slice(2, 4)).toEqual([
    "Points on the map: 200002",
    "Points left out: GPS 1 · spikes 2 · standing still without sonar 0",
  ]);
  expect(lines.slice(6)).toEqual([
    "Duration: 834 min · pauses over 30 s: 1",
    "Depth: 1.00 – 4.99 m",
    "Position: 48.00000…48.00000, 17.00000…17.00000",
    "Shown: yes · sonar: no",
  ]);
  expect(scanInfo(scan("None", []))).toBe("None\n\nThe scan has no usable points.");
});
