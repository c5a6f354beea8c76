/*
 * Checks what is measured from sonar echoes at the bottom, on scans and pings made up for each
 * case. Points come from scanOf, the bytes of a ping from echo, and logOf stores the pings with
 * the scale of FINE; measured puts the three together for a single point. The results are written
 * into the scan that is passed in, so the tests await bottomAttributes and then read the scan's
 * own points, whose number may have shrunk.
 */
import { expect, test } from "vitest";
import { texts } from "../texts";
import { bottomAttributes, echoHardness } from "./attributes";
import { storePings } from "./pings";
import { prepareScan } from "./prepare";
import type { PreparedScan, ScanPoint, SonarLog } from "./records";
import { decoded, FINE } from "./sonar-file";
import { plainPoint } from "./testing";

const none = Number.NaN;
const seconds = (count: number, from = 0) => Array.from({ length: count }, (_, i) => from + i * 1000);

const row = (t: number) => ({ t, d: 2, la: 48, lo: 17, temp: none });
/**
 * A really prepared point serves as the pattern, so that the made-up ones have all its fields;
 * scanOf replaces just time, latitude and depth.
 */
const [point] = prepareScan(seconds(5).map(row), texts.scan.errors).pts.map(plainPoint);

/** Points at these times; `step` is how far the boat goes between two of them, in degrees. */
const scanOf = (times: number[], depth: (i: number) => number, step = 0): PreparedScan => ({
  pts: times.map((t, i) => ({ ...point, t, la: 48 + i * step, d: depth(i) })),
  dropGps: 0,
  dropSpike: 0,
  temp: none,
  start: times[0],
});

const logOf = (times: number[], ping: (i: number) => Uint8Array<ArrayBuffer>): SonarLog =>
  storePings({
    t: Float64Array.from(times),
    a: times.map((_, i) => ping(i)),
    dec: decoded,
    ...FINE,
  });

/** Bytes from one sample to another, both inside, over silent water. */
function echo(length: number, ...parts: [from: number, to: number, byte: number][]): Uint8Array<ArrayBuffer> {
  const ping = new Uint8Array(length);
  // The end given to fill is left out, hence the 1: from 140 to 150 are 11 samples. Later parts
  // overwrite earlier ones, and what lies beyond the ping's end is ignored.
  for (const [from, to, byte] of parts) ping.fill(byte, from, to + 1);
  return ping;
}

/** What a point of this depth measures on this ping. */
async function measured(depth: number, ping: Uint8Array<ArrayBuffer>) {
  const scan = scanOf([0], () => depth);
  const log = logOf([0], () => ping);
  await bottomAttributes(scan, log);
  return scan.pts[0];
}

test("weed, mud and second echo come out as they are drawn", async () => {
  // 1.5 m is sample 144; weed from 104 on, the bottom from 140 to 179, its second echo around 288.
  const { w, m, e } = await measured(1.5, echo(500, [104, 139, 128], [140, 179, 255], [280, 300, 64]));
  expect(w).toBeCloseTo(decoded[128] / 4096, 12);
  // The distance between the first and the last sample counts, 179 − 140 = 39, not the 40 samples
  // themselves.
  expect(m).toBeCloseTo(39 * FINE.bin, 12);
  expect(e).toBeCloseTo(10 * Math.log10(decoded[64] / 4096), 12);
});

test("up to three weak samples in a row lie within the mud", async () => {
  const bottom = async (gap: number) =>
    (await measured(1.5, echo(500, [140, 150, 255], [151 + gap, 170, 255]))).m;
  // Samples 151 to 153 are silent and the mud goes on to 170, which is 30 steps from 140. With a
  // fourth silent sample it ends at 150, after 10 steps.
  expect(await bottom(3)).toBeCloseTo(30 * FINE.bin, 12);
  expect(await bottom(4)).toBeCloseTo(10 * FINE.bin, 12);
});

test("a short sharp echo is harder than a trailing one", async () => {
  const { h: hard } = await measured(1.5, echo(500, [140, 148, 255]));
  const { h: soft } = await measured(1.5, echo(500, [140, 148, 255], [149, 190, 140]));
  // Both pings are equal up to sample 148, so the difference comes from the tail alone.
  expect(hard).toBeGreaterThan(soft + 0.5);
  // Peak and tail of an even echo are the same.
  expect(echoHardness(new Float32Array(300).fill(70), 144, FINE.bin)).toBeCloseTo(0.5 * Math.log(100), 12);
  // Silence has no peak and no tail to compare, and must give NaN instead of a number that looks
  // measured.
  expect(echoHardness(new Float32Array(300), 144, FINE.bin)).toBeNaN();
  // Amplitudes beyond the given number don't count.
  expect(echoHardness(new Float32Array(300).fill(70), 144, FINE.bin, 158)).toBeNaN();
});

/**
 * NaN marks what couldn't be measured. The letters come in this fixed order, so the expected texts
 * have to keep it.
 */
const known = (point: ScanPoint) =>
  (["h", "w", "m", "e"] as const).filter((key) => !Number.isNaN(point[key])).join("");

// The rows stand in pairs on both sides of a limit: depth 0.24 and 0.25 m, length 36 and 37
// samples, depth 0.79 and 0.8 m, byte 28 and 29. Whoever moves a limit has to move its pair.
test.each([
  ["too shallow", 0.24, 200, 255, ""],
  ["just deep enough", 0.25, 200, 255, "hwm"],
  ["too close to the ping's end", 0.25, 36, 255, ""],
  ["far enough from it, but not for the tail", 0.25, 37, 255, "wm"],
  ["too shallow for a second echo", 0.79, 500, 255, "hwm"],
  ["deep enough for it", 0.8, 500, 255, "hwme"],
  ["a first echo of 49", 1.5, 500, 28, "hwm"],
  ["a first echo of 53", 1.5, 500, 29, "hwme"],
])("%s", async (_, depth, length, byte, expected) => {
  // 0.25 m is sample 24, so the echo is to fill 21 to 44; in a ping of 37 samples it is cut off
  // after 36.
  const bottom = Math.round(depth / FINE.bin);
  const point = await measured(depth, echo(length, [bottom - 3, bottom + 20, byte]));
  expect(known(point)).toBe(expected);
});

test("a point is measured on the nearest ping, the later one of two, and on none that is too far", async () => {
  // The first point is 250 ms from the pings at 750 and 1250 and takes the later, with byte 40.
  // The second is 200 ms from the one at 1800, with byte 60. The third is 251 ms from the last
  // ping and gets nothing, so 250 ms is still near enough.
  const scan = scanOf([1000, 2000, 3001], () => 1.5);
  // The weed differs from ping to ping.
  const log = logOf([750, 1250, 1800, 2750], (i) => echo(500, [104, 139, 20 * i + 20], [140, 160, 255]));
  await bottomAttributes(scan, log);
  expect(scan.pts.map(({ w }) => Math.round(w * 4096))).toEqual([
    Math.round(decoded[40]),
    Math.round(decoded[60]),
    none,
  ]);
  expect(known(scan.pts[0])).toBe("hwme");
  // Measuring again with an empty log must clear the earlier values, not leave them standing.
  await bottomAttributes(
    scan,
    logOf([], () => echo(6)),
  );
  expect(known(scan.pts[0])).toBe("");
});

// The points run from 0 to 199 s, while the pings stop at 20 s and start again at 150 or 145 s.
// The silence of 130 s costs 126 points, the one of 125 s none. A step of 1e-5 degrees is about
// 1.1 m in each second, enough to count as moving.
test.each([
  ["an idle stretch is dropped, with a false depth where the track goes on", 150_000, 0, 126, 1],
  ["two minutes are no idle stretch", 145_000, 0, 0, 0],
  ["a boat that moves isn't idle", 150_000, 1e-5, 0, 0],
])("%s", async (_, soundAgain, step, dropped, gaps) => {
  const falseDepth = 150;
  const scan = scanOf(seconds(200), (i) => (i === falseDepth ? 4.7 : i === falseDepth + 1 ? 4.5 : 2), step);
  const log = logOf([...seconds(21), ...seconds(50, soundAgain)], () => echo(500));
  await bottomAttributes(scan, log);
  // The count kept in the scan must agree with the points that are really gone; it may be missing
  // when none are.
  expect([scan.dropIdle ?? 0, 200 - scan.pts.length]).toEqual([dropped, dropped]);
  expect(scan.pts.filter(({ t }, i) => i > 0 && t - scan.pts[i - 1].t > 120_000)).toHaveLength(gaps);
  // The false depth is at 150 s, just where the sound returns in the first case. It goes only
  // together with an idle stretch; otherwise it stays.
  expect(scan.pts.some(({ d }) => d === 4.7)).toBe(dropped === 0);
});
