/*
 * Feeds positions into `takePosition` and checks what it leaves in `Auto`, `AM` and `Course`.
 * `sail` moves the fake clock and the boat together, so distance and speed follow from its two
 * arguments. Those shared objects are reset before each test, but the latitude and the speed's
 * private reference point carry over from one test to the next.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { AM } from "./am";
import { Auto } from "./auto";
import { Course } from "./course";
import { takePosition } from "./position";

vi.useFakeTimers();

/**
 * In degrees of latitude, of which one is about 111,320 m.
 */
const METRE = 1 / 111_320;
/** So many ms later the boat reports a position so many metres north of the last one. */
let lat = 48;
function sail(metres: number, ms: number): void {
  vi.advanceTimersByTime(ms);
  lat += metres * METRE;
  takePosition(lat, 17, "tcp");
}

beforeEach(() => {
  Object.assign(AM, { lat0: Number.NaN, fromBoat: false, trail: [], follow: true });
  Object.assign(Auto, { boat: null, vel: Number.NaN, noFix: 0 });
  Course.planned([{ lat, lon: 17, action: 0 }]);
});

test.each([
  ["no fix", 0.005, 0.003, "tcp", true],
  ["no latitude", 91, 17, "nmea", false],
  ["no number", Number.NaN, 17, "nmea", false],
] as const)("a position that is none moves nothing: %s", (_, la, lo, source, noticed) => {
  // A position that is none is noted in `noFix` only when it came over the link, not from the live
  // feed.
  takePosition(la, lo, source);
  expect([Auto.boat, AM.trail, Auto.noFix > 0]).toEqual([null, [], noticed]);
});

test("the trail has a point every 0.8 m, 600 at most, and the map follows", () => {
  sail(0, 500);
  sail(0.5, 500);
  expect(AM.trail).toHaveLength(1);
  // One point stood already, so 700 more overflow the limit and the oldest are shifted out.
  for (let i = 0; i < 700; i++) sail(1, 500);
  expect(AM.trail).toHaveLength(600);
  expect([AM.cx, AM.cy]).toEqual(AM.trail.at(-1));
});

test("the speed is measured over 400 ms at least, and smoothed", () => {
  // The gap of 10 s is longer than the allowed silence, so this position only sets a new reference
  // and gives no speed.
  sail(0, 10_000);
  sail(0, 500);
  expect(Auto.vel).toBe(0);
  // After 300 ms it is too early to measure, and the reference stays. With the next 200 ms it
  // makes 0.5 m in 500 ms, or 1 m/s, averaged with the earlier 0 to 0.5.
  sail(0.3, 300);
  expect(Auto.vel).toBe(0);
  sail(0.2, 200);
  expect(Auto.vel).toBeCloseTo(0.5, 1);
});

test("the first boat confirms the map's frame, or moves it; a moved frame drops the plan", () => {
  AM.origin(48, 17, false);
  takePosition(48.01, 17, "tcp");
  expect([AM.lat0, AM.fromBoat, Course.plan.length]).toEqual([48, true, 1]);
  // The frame has been confirmed by the boat, so even a position a whole degree away leaves it in
  // place.
  takePosition(49, 17, "tcp");
  expect(AM.lat0).toBe(48);

  AM.fromBoat = false;
  takePosition(49, 17, "tcp");
  expect([AM.lat0, AM.fromBoat, Course.plan.length, AM.trail.length]).toEqual([49, true, 0, 1]);
  expect(AM.ll(...AM.xy(49.001, 17.002))).toEqual({
    lat: expect.closeTo(49.001),
    lon: expect.closeTo(17.002),
  });
});
