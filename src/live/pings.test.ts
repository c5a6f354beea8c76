// @vitest-environment happy-dom

import { beforeEach, expect, test, vi } from "vitest";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { readPings } from "../scan/pings";
import { showColumn } from "./echogram";
import { noNmeaFallback } from "./intake";
import { measurementBegins } from "./news";
import { setUpPings, takeColumn, takePing, takePingFrame } from "./pings";
import { sonObj } from "./sonar-recording";
import { columnPacket, framePacket, TestWater } from "./testing";

// The picture is replaced by spies that count its calls, and the fallback by one that a test can
// give a depth of its own.
vi.mock("./echogram", () => ({ showColumn: vi.fn(), showMarks: vi.fn() }));
vi.mock("./intake", () => ({ noNmeaFallback: vi.fn() }));

// Hooks the reset into measurementBegins, so each call of that before a test empties the history.
setUpPings();
const START = 1_750_000_000_000;

beforeEach(() => {
  document.body.innerHTML = '<canvas id="lvEcho"></canvas>';
  Object.assign(Live, { on: true, preview: false, last: { la: 48, lo: 17, d: 3 } });
  Auto.beam = 47;
  measurementBegins();
});

test("both kinds of packets become columns, a broken one nothing", () => {
  // Only samples 273 to 289 have an echo. 273 of 800 is about 34 % of the 8.96 m range, which puts
  // the bottom near 3 m.
  const samples = new Array(800).fill(0).fill(200, 273, 290);
  takeColumn(columnPacket(samples), START);
  takePingFrame(framePacket(samples), START + 100);
  // A column starts with its count: 800 is 0x0320, so its first byte is 0x20 and not the 0x16 of a
  // frame.
  takePingFrame(columnPacket(samples), START + 200);
  takeColumn("", START + 300);
  expect(Live.hist).toMatchObject([
    { t: START, la: 48, lo: 17, d: 3, bd: expect.closeTo(3, 1), maxD: expect.closeTo(8.96, 2), beam: 0 },
    { t: START + 100, beam: 0 },
  ]);
  Live.on = false;
  takeColumn(columnPacket(samples), START + 400);
  expect(Live.hist).toHaveLength(2);
  expect(showColumn).toHaveBeenCalledTimes(2);
});

test("a ping can bring its own depth: the column has it, its recording doesn't know it yet", async () => {
  Live.last = { la: 48, lo: 17 };
  // Runs once, after the bottom was found in the echo and before the column reads its depth.
  vi.mocked(noNmeaFallback).mockImplementationOnce(() => Object.assign(Live.last!, { d: Live.ebd }));
  const water = new TestWater();
  takePing(water.next(), START);
  expect(Live.hist[0].d).toBeCloseTo(3, 1);
  expect(Live.hist[0].hard).not.toBeNaN();
  // Six pings in all, the fewest that the importer reads.
  for (let i = 1; i < 6; i++) takePing(water.next(), START + 200 * i);
  // The first ping was recorded before the fallback brought a depth, so it is kept longer than the
  // second.
  const [first, second] = (await readPings(sonObj()!)).a;
  expect([first.length, second.length]).toEqual([1078, expect.closeTo(528, -1)]);
});

test("the first column with another beam tells it; only so many columns are kept", () => {
  const ping = new Float32Array(800);
  takePing(ping, START);
  Auto.beam = 20;
  // With the first ping these are 5002, so the two oldest drop out. The second of them was the one
  // that told beam 20, which is why no column left has a beam.
  for (let i = 1; i < 5002; i++) takePing(ping, START + i);
  expect(Live.hist).toHaveLength(5000);
  expect(Live.hist[0].t).toBe(START + 2);
  expect(Live.hist.some(({ beam }) => beam)).toBe(false);
  Auto.beam = 7;
  for (let i = 0; i < 2; i++) takePing(ping, START + 6000);
  expect(Live.hist.slice(-2).map(({ beam }) => beam)).toEqual([7, 0]);
});

test("a fish is marked on the column where it was nearest", () => {
  const water = new TestWater({}, [{ at: 5, depth: 1.5, strength: 2500 }]);
  // The pings span 10 s at 100 ms each. Only the middle column of the fish's run is marked, and it
  // may lie up to 500 ms from the fifth second.
  for (let i = 0; i < 100; i++) takePing(water.next(), START + 100 * i);
  const marked = Live.hist.filter(({ fish }) => fish);
  expect(marked).toMatchObject([{ fish: { dep: expect.closeTo(1.5, 1) } }]);
  expect(marked[0].t - START).toBeCloseTo(5000, -3);
});
