import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import { saveRecording } from "../app/leave";
import { Auto } from "../boat/auto";
import { Live } from "../boat/live";
import { takePosition } from "../boat/position";
import { DepthGate } from "./depth-gate";
import type { LivePacket } from "./feed";
import { noNmeaFallback, setUpIntake, takeFix, takeNmea } from "./intake";
import { measurementBegins } from "./news";
import { nmeaDegrees, readNmea } from "./nmea";
import { takePackets } from "./packets";
import { renderLivePanel } from "./panel";
import { takePingFrame } from "./pings";
import { beginSonar, sonObj, sonRec } from "./sonar-recording";

vi.mock("./build", () => ({ buildLiveMap() {} }));
vi.mock("./panel", () => ({ renderLivePanel: vi.fn() }));
vi.mock("./pings", () => ({ takePingFrame: vi.fn() }));

vi.mock("../boat/position", { spy: true });

test.each([
  [
    "any talker, a wrong checksum",
    "$GNGGA,1,4807.038,N,01131.000,E,1,08,0.9,5,M*00",
    { la: 48.1173, lo: 11.51667, fix: 1, sats: 8 },
  ],
  ["south and west", "$GPGLL,3356.0,S,01825.0,W", { la: -33.93333, lo: -18.41667 }],
  ["knots become km/h", "$GPRMC,1,A,4807.038,N,01131.0,E,10,90.5", { spd: 18.52, hdg: 90.5 }],
  ["metres first", "$SDDBT,10,f,3.2,M,2.0,F*11", { depth: 3.2 }],
  ["else fathoms", "$SDDBT,10,f,,M,2.0,F", { depth: 3.6576 }],
  ["else feet", "$SDDBT,10,f,,M,,F", { depth: 3.048 }],
  ["no depth is none", "$SDDBT,,f,0,M,,F", { depth: undefined }],
  ["temperature", "noise\r\n$YXMTW,18.4,C\r\n", { temp: 18.4 }],
])("NMEA: %s", (_, text, expected) => {
  const [news] = readNmea(text);
  const rounded = Object.entries(news).map(([name, value]) => [name, value && Math.round(value * 1e5) / 1e5]);
  expect(Object.fromEntries(rounded)).toMatchObject(expected);
});

test("position 0 means an unknown one", () => {
  expect([nmeaDegrees(0, "N"), nmeaDegrees(Number.NaN)]).toEqual([Number.NaN, Number.NaN]);
});

test("a single false depth is refused, a new bottom is taken with its third", () => {
  const gate = new DepthGate();
  expect([3, 3.1, 3, 8, 3, 8, 8.1, 8].map((depth) => gate.accepts(depth))).toEqual([
    true,
    true,
    true,
    false,
    true,
    false,
    false,
    true,
  ]);
});

test("the sonar's picture vouches for a depth", () => {
  const gate = new DepthGate();
  for (const depth of [3, 3, 3, 3]) gate.accepts(depth);
  expect([gate.accepts(9, 9.2), gate.accepts(9, 12)]).toEqual([true, false]);
});

const setBoat = vi.fn();
const kept = vi.fn();

beforeAll(() => {
  vi.mocked(takePosition).mockImplementation(setBoat);
  saveRecording.perform(kept);
  vi.mocked(takePingFrame).mockImplementation((frame) => {
    if (frame === "bad") throw new Error("bad");
  });
  vi.spyOn(console, "warn").mockImplementation(() => {});
  setUpIntake();
});

/** A measurement that has just begun; the app's clock stands at 100 s. */
beforeEach(() => {
  vi.useFakeTimers({ now: 100_000 });
  vi.clearAllMocks();
  Object.assign(Live, { on: true, preview: false, sim: false, rows: [], ebdT: 0 });
  Live.last = { la: Number.NaN, lo: Number.NaN };
  Auto.active = true;
  Auto.tcpPos = null;
  measurementBegins();
});
afterEach(() => void vi.useRealTimers());

const position = "$GPGLL,4807.038,N,01131.0,E";
const depth = (metres: number) => `$SDDBT,,f,${metres},M,,F`;
const samples = () => Live.rows.map(({ t, d }) => [t, d]);

test("a batch fills the figures and reports the boat's position; a bad packet doesn't stop the others", () => {
  const strange = [0, 0, null] as unknown as LivePacket;
  takePackets([strange, [1, 0, "bad"], [0, 5, `${position}\r\n$YXMTW,15.4,C\n${depth(3)}`]]);
  expect(Live.last).toMatchObject({ d: 3, temp: 15.4, la: expect.closeTo(48.1173) });
  expect(setBoat).toHaveBeenLastCalledWith(expect.closeTo(48.1173), expect.closeTo(11.51667), "nmea");
  expect(samples()).toEqual([[5, 3]]);
  takeFix({ speed: Number.NaN });
  expect(Live.last).not.toHaveProperty("spd");
});

test("a packet without a time counts as measured now", () => {
  takePackets([[0, Number.NaN, `${position}\n${depth(3)}`]]);
  expect(samples()).toEqual([[100_000, 3]]);
});

test("samples are 250 ms apart by the packets' time", () => {
  for (const t of [50_000, 50_200, 50_250]) takeFix({ lat: 48, lon: 17, depth: 3 }, t);
  expect(samples().map(([t]) => t)).toEqual([50_000, 50_250]);
});

test.each([
  ["back by a minute", -60_000],
  ["back by two seconds", -2000],
  ["ahead by a year", 31_536_000_000],
])("a clock that is set %s during the recording moves neither the depths nor the pings", async (_, set) => {
  beginSonar();
  for (let second = 0; second < 8; second++) {
    const t = Date.now();
    vi.advanceTimersByTime(500);
    // The packets below were sent before the clock was set.
    if (second === 4) vi.setSystemTime(Date.now() + set);
    takeFix({ lat: 48, lon: 17, depth: 3 }, t);
    sonRec(new Float32Array(2000), t + 300);
    vi.advanceTimersByTime(500);
  }
  const times = Array.from({ length: 8 }, (_, second) => 100_000 + second * 1000);
  expect(samples().map(([t]) => t)).toEqual(times);
  expect([...sonObj()!.t]).toEqual(times.map((t) => t + 300));
});

test.each([
  ["a preview", () => Object.assign(Live, { preview: true }), { lat: 48, lon: 17, depth: 3 }],
  ["no position", () => {}, { lat: 0, lon: 17, depth: 3 }],
  ["no depth", () => {}, { lat: 48, lon: 17, depth: 0 }],
])("no sample: %s", (_, arrange, report) => {
  arrange();
  takeFix(report, 5);
  expect(samples()).toEqual([]);
});

test("without NMEA the boat's position and the bottom in the picture stand in for it", () => {
  takeNmea(`${position}\n${depth(3)}`, 1000);
  Object.assign(Live, { ebd: 3.2, ebdT: Date.now() });
  noNmeaFallback(2000);
  expect(samples()).toEqual([[1000, 3]]);
  vi.advanceTimersByTime(3000);
  Live.ebdT = Date.now();
  Auto.tcpPos = { lat: 48.2, lon: 17.2, t: Date.now() };
  vi.mocked(renderLivePanel).mockClear();
  noNmeaFallback(4000);
  expect(renderLivePanel).toHaveBeenCalledOnce();
  expect(Live.rows[1]).toMatchObject({ la: 48.2, lo: 17.2, d: 3.2, t: 4000 });
});

test("where NMEA falls silent while the clock is set back, they stand in for it all the same", () => {
  takeNmea(`${position}\n${depth(3)}`, 1000);
  vi.setSystemTime(Date.now() - 50_000);
  Object.assign(Live, { ebd: 3.2, ebdT: Date.now() });
  Auto.tcpPos = { lat: 48.2, lon: 17.2, t: Date.now() };
  noNmeaFallback(4000);
  expect(Live.rows[1]).toMatchObject({ la: 48.2, d: 3.2 });
});

test("what is new is kept every 10 s", () => {
  for (let s = 1; s <= 25; s++) {
    vi.advanceTimersByTime(1000);
    takeFix({ lat: 48, lon: 17, depth: 3 }, s * 1000);
  }
  expect(kept).toHaveBeenCalledTimes(2);
});
