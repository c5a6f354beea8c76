// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { Live } from "../boat/live";
import { prepareScan } from "../scan/prepare";
import type { DepthRow, LoadedScan, RecordedTrip } from "../scan/records";
import { testGrid } from "../scan/testing";
import { renderPage } from "../start/page";
import { rebuildAwaited } from "../survey/rebuild";
import { en } from "../texts/en";
import { buildFinished, buildLiveMap, mergeRecording, setUpLiveBuild } from "./build";
import { GrowingScan } from "./growing-scan";
import { measurementBegins } from "./news";

vi.mock("../survey/rebuild", () => ({ rebuildAwaited: vi.fn(async (arrives: () => void) => arrives()) }));

const KM = 1 / 110.5;
/**
 * Built in local time, so that the scan's name shows 7:30 in whatever time zone the tests run.
 */
const start = new Date(2026, 5, 1, 7, 30).getTime();

/**
 * Forty samples, 250 ms apart, span 9.75 s. The latitude grows by 0.000078 degrees in all, which
 * is less than 10 m.
 */
const lane = (la: number): DepthRow[] =>
  Array.from({ length: 40 }, (_, i) => ({ t: start + i * 250, d: 2, la: la + i * 2e-6, lo: 17, temp: 18 }));

const scanAt = (name: string, la: number, on = true): LoadedScan => ({
  name,
  prep: prepareScan(lane(la), en.scan.errors),
  on,
  sonar: null,
});

const names = () => app.scans.map(({ name }) => name);
/** How often the map was rebuilt since the last call. */
const merges = () => vi.mocked(rebuildAwaited).mock.calls.splice(0).length;

/** Another sample comes in after so many seconds. */
async function later(seconds: number, { force = false } = {}): Promise<number> {
  vi.advanceTimersByTime(seconds * 1000);
  buildLiveMap(force);
  // Lets the pending promises of the build settle; otherwise the merges would be counted too
  // early.
  await vi.advanceTimersByTimeAsync(0);
  return merges();
}

renderPage();
setUpLiveBuild();

beforeEach(() => {
  vi.useFakeTimers({ now: start });
  localStorage.clear();
  Object.assign(Live, { on: true, preview: false, key: "live:9", num: "4", rows: lane(48), _mapT: 0 });
  Object.assign(app, { scans: [], grid: null, boatMode: false, sel: -1 });
  measurementBegins();
  // Throws away the calls that were counted before the test.
  merges();
});

test("the map grows every 15 s, at once when that is asked for, and never under a finger", async () => {
  expect(await later(0)).toBe(1);
  expect([await later(14), await later(1)]).toEqual([0, 1]);
  // After 16 s only 2 s have passed since this moment, so nothing is due, yet a forced build still
  // goes through.
  Live._mapT = Date.now() + 14_000;
  expect([await later(16), await later(0, { force: true })]).toEqual([0, 1]);
  // Four samples are too few for a map, even when it is forced.
  Live.rows.length = 4;
  expect(await later(60, { force: true })).toBe(0);
});

test("the recording stands beside the scans of its lake, hidden ones too", async () => {
  // The two distances, 2.9 and 3.2 km, lie on either side of the limit for the same lake. `near`
  // is switched off and must stay all the same.
  const near = scanAt("near", 48 + 2.9 * KM, false);
  const earlier = { ...scanAt("itself, as it was stored", 48), key: "live:9" };
  // Has the key of the running recording, so the live scan must replace it and not stand beside
  // it.
  app.scans = [near, scanAt("far", 48 + 3.2 * KM), earlier];
  await later(0);
  await later(20);
  expect(names()).toEqual(["near", "#4 · Live survey"]);
  expect(app.scans[1]).toMatchObject({ live: true, num: 4, key: "live:9" });
});

test("the lake's scans stay on the map while the receiver repeats its last position of another lake", async () => {
  app.scans = [scanAt("near", 48)];
  const far = lane(49).map((row) => ({ ...row, la: 49 }));
  // Ten seconds later, so that these samples follow the last repeated one, at 9.75 s, without
  // going back in time.
  const here = lane(48).map((row) => ({ ...row, t: row.t + 10_000 }));
  Live.rows = far;
  await later(0);
  expect(names()).toEqual(["near"]);
  // One sample from the right lake must be enough. Even after the second round there are only 21
  // of them against 40 repeated ones, so the majority can't decide.
  for (const count of [1, 20]) {
    far.push(...here.splice(0, count));
    await later(20);
    expect(names()).toEqual(["near", "#4 · Live survey"]);
  }
  expect(app.scans[1].prep.pts.every(({ la }) => la < 48.1)).toBe(true);
});

test.each([
  ["10 s before its end stays there", 10_000, true],
  ["at its end goes on with the boat", 1500, false],
])("a replay of a ride %s", async (_, before, stays) => {
  const trip = { t0: start, t1: start + 60_000 } as RecordedTrip;
  // The ride lasts 60 s: the replay stands at 50 s in the first case, and at 58.5 s, which counts
  // as the end, in the second.
  Object.assign(app, { grid: testGrid(4, 4, () => 2, { trips: [trip] }), sel: 0, play: trip.t1 - before });
  await later(0);
  expect(app.pendingSeekTime).toEqual(stays ? { t: app.play } : null);
});

test("in the boat mode the recording has a grid of its own, until the screen is closed", async () => {
  app.boatMode = true;
  expect([await later(0), Live._dirty, Live.S2?.nx]).toEqual([0, true, expect.any(Number)]);
  const { S2 } = Live;
  // The same object after 3 s means that nothing was built; one second later, 4 s after the first
  // build, there must be a new one.
  await later(3);
  expect(Live.S2).toBe(S2);
  await later(1);
  expect(Live.S2).not.toBe(S2);
  app.boatMode = false;
  mergeRecording();
  await vi.advanceTimersByTimeAsync(0);
  expect([merges(), Live._dirty, Live.S2, names()]).toEqual([1, false, null, ["#4 · Live survey"]]);
});

test("a slow first build, as after another start of the page, doesn't hold up the next ones", async () => {
  app.boatMode = true;
  const { make } = GrowingScan.prototype;
  // Only the first build is slowed down: the clock moves on by 1 s before the real `make` runs.
  // Together with the 3 s below, 4 s have passed since it began, so the next grid is due, although
  // 3 s alone weren't enough in the test before.
  vi.spyOn(GrowingScan.prototype, "make").mockImplementationOnce(function (this: GrowingScan, growth) {
    vi.advanceTimersByTime(1000);
    return make.call(this, growth);
  });
  await later(0);
  const { S2 } = Live;
  await later(3);
  expect(Live.S2).not.toBe(S2);
});

test("a finished recording stays on the map under its date; a short one makes none", async () => {
  await later(0);
  Live.on = false;
  const scan = await buildFinished();
  expect(scan?.name).toMatch(/^#4 · .*7:30/);
  // The finished scan is the only one on the map and no longer marked as live.
  expect([app.scans, scan?.live]).toEqual([[scan], undefined]);
  Live.rows.length = 4;
  expect(await buildFinished()).toBeNull();
});
