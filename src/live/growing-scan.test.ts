/*
 * Checks that a recording handed over in pieces ends as the same scan as one made in a single go.
 * Each call passes the new samples with the sonar so far, and the test joins the returned points
 * to those it already has, as a caller must. Two more tests cover samples that go back in time and
 * the separate grid.
 */
import { expect, test } from "vitest";
import { bottomAttributes } from "../scan/attributes";
import { makeIntake } from "../scan/intake";
import { unpackIntake } from "../scan/packed";
import { cutLog, storePings } from "../scan/pings";
import type { DepthRow, ScanPoint } from "../scan/records";
import { decoded, FINE } from "../scan/sonar-file";
import { plainPoint } from "../scan/testing";
import { en } from "../texts/en";
import { GrowingScan, packRows } from "./growing-scan";

const messages = en.scan.errors;

/** A lane of 200 samples, and a ping with a bottom for each. */
const rows = Array.from({ length: 200 }, (_, i): DepthRow => {
  const depth = 2 + 0.3 * Math.sin(i / 20);
  return { t: 1000 + i * 250, d: depth, la: 48 + i * 2e-6, lo: 17, temp: Number.NaN };
});
/**
 * Each ping comes 20 ms after its sample and is loud within 0.1 m of that sample's depth; the
 * loudness varies from ping to ping.
 */
const log = storePings({
  t: Float64Array.from(rows, ({ t }) => t + 20),
  a: rows.map(({ d }, i) =>
    Uint8Array.from({ length: 500 }, (_, bin) => (Math.abs(bin * FINE.bin - d) < 0.1 ? 150 + (i % 50) : 20)),
  ),
  dec: decoded,
  ...FINE,
});

test("fed piece by piece, it makes the same scan, and returns only what has changed", async () => {
  const recording = new GrowingScan();
  let points: ScanPoint[] = [];
  const sent: number[] = [];
  for (const [from, to] of [
    [0, 100],
    [100, 160],
    [160, 200],
  ]) {
    const news = packRows(rows.slice(0, to), from);
    const { kept, scan } = await recording.make({ rows: news, sonar: cutLog(log, 0, to), messages });
    const { pts } = unpackIntake(scan).prep;
    // Points after the first `kept` may have changed, so they are dropped before the new ones are
    // appended.
    points = points.slice(0, kept).concat(pts);
    sent.push(pts.length);
  }
  const whole = makeIntake(rows, messages).prep;
  await bottomAttributes(whole, log);
  // Without this, the comparison below could pass with no hardness measured on either side.
  expect(whole.pts.some(({ h }) => h > 0)).toBe(true);
  expect(points.map(plainPoint)).toEqual(whole.pts.map(plainPoint));
  expect(sent[0]).toBe(100);
  // The last piece has 40 samples, so fewer than ten older points may be sent again.
  expect(sent[2]).toBeLessThan(50);
});

test("a clock that was set back on the way doesn't cost the recording", async () => {
  const recording = new GrowingScan();
  const back = rows.slice(0, 50).map((row) => ({ ...row, t: row.t - 3_600_000 }));
  const { scan } = await recording.make({ rows: packRows([...rows, ...back], 0), sonar: null, messages });
  expect(unpackIntake(scan).prep.pts.length).toBeGreaterThan(240);
});

test("the grid of the recording alone comes finished, without attributes", async () => {
  const recording = new GrowingScan();
  // The grid is made before the sonar is measured, so `hz` stays null although a log is passed. A
  // precision of 0 accepts depths within 0.5 m.
  const { grid } = await recording.make({ rows: packRows(rows, 0), sonar: log, messages, smoothing: 1.25 });
  expect(grid).toMatchObject({
    hz: null,
    pts: [],
    zmin: expect.closeTo(1.7, 0),
    chi: expect.closeTo(2.3, 0),
  });
});
