// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { app } from "../app/state";
import { hasSpaceFor } from "../base/disk-space";
import { writeJson } from "../base/store";
import { AM } from "../boat/am";
import { boatModeOpened, closeBoatMode } from "../boat/screen";
import { Sess } from "../places/sess";
import { fakeTiles } from "./fake-tiles";
import { fetchMapsByHand, MapDL, setUpOfflineMap } from "./offline-map";
import { lakesAmong, planJobs } from "./offline-plan";

// With `spy`, the real functions keep running until a test gives one of them another answer.
vi.mock("../base/disk-space", { spy: true });

const here = { lat: 48.1486, lon: 17.1077 };
/** So many kilometres north of there. */
const north = (km: number) => ({ lat: here.lat + km / 110.5, lon: here.lon });

let tiles: ReturnType<typeof fakeTiles>;
beforeEach(() => {
  tiles = fakeTiles();
  localStorage.clear();
  document.body.innerHTML = '<div id="notices"></div><select id="optBase"></select>';
  Object.assign(AM, { me: here, _saving: false });
  // `MapDL` is one object shared by all tests: a run paused in one of them would keep the next one
  // from fetching.
  Object.assign(MapDL, { run: false, stop: false, paused: false });
  Sess.d.list = [];
});
afterEach(() => vi.unstubAllGlobals());

// The two marks of the second case lie 0.8 km apart and count as one lake. In the third case, 101
// km is just beyond the limit and the rest is sorted by distance.
test.each([
  ["a place without a position is no lake", [{ lat: 0, lon: 0 }, north(2)], [north(2)]],
  ["the first mark of a lake stands for it", [north(2), north(2.8)], [north(2)]],
  [
    "the nearest comes first, those beyond 100 km not at all",
    [north(50), north(101), north(3)],
    [north(3), north(50)],
  ],
])("%s", (_, marks, lakes) => {
  expect(lakesAmong(marks, here)).toEqual(lakes);
});

// The second and third cases stand on either side of the limits: maps made 7.9 km and 1.4 km away
// still serve, those made 8.1 km and 1.6 km away don't. In the last case, a lake map 0.5 km from
// the mark covers it.
test.each([
  ["at the water for the first time", {}, ["ov", "here", "lake"]],
  ["near the last maps", { ov: { ...north(7.9), done: true as const }, here: [north(1.4)] }, ["lake"]],
  ["on the way", { ov: { ...north(8.1), done: true as const }, here: [north(1.6)] }, ["ov", "here", "lake"]],
  ["the lake is there", { lakes: [north(2.5)] }, ["ov", "here"]],
])("%s", (_, state, kinds) => {
  expect(planJobs(here, [north(3)], state).map(({ k }) => k)).toEqual(kinds);
});

test("surroundings and lakes are fetched once, and again when their tiles are gone", async () => {
  writeJson("qlm-srvlist", [{ id: 1, ...north(20) }]);
  // The entry without a usable position must be dropped, while the unknown key `later` must
  // survive the run.
  writeJson("qlm-mapdl", { here: [{ lat: "x" }], later: 1 });
  const titles = new Set<string>();
  // Only the title before the dash is kept, and the set swallows repeats, so progress within a job
  // doesn't matter. The empty text comes last.
  const pill = vi.spyOn(MapDL, "pill").mockImplementation((text) => void titles.add(text.split(" –")[0]));
  await MapDL.auto();
  pill.mockRestore();
  expect([...titles]).toEqual([
    "🗺️ Surrounding map 10 km (1/3)",
    "🗺️ Detail 3 km around you (2/3)",
    "🗺️ Lake detail (3/3)",
    "",
  ]);
  const done = { t: expect.any(Number) };
  expect(MapDL.st()).toEqual({
    later: 1,
    pos: here,
    ov: { ...here, ...done, done: true },
    here: [{ ...here, ...done }],
    lakes: [{ ...north(20), ...done }],
  });

  // With every map in place, a run still makes one request, hence 1 and not 0.
  const fetched = tiles.asked.length;
  tiles.asked.length = 0;
  await MapDL.auto();
  expect(tiles.asked.length).toBe(1);

  // The record still names the maps as done, but their tiles are gone. The run has to notice this
  // and ask for as many addresses as the first one did.
  tiles.kept.clear();
  expect(await MapDL.haveDetail(here.lat, here.lon)).toBe(false);
  tiles.asked.length = 0;
  await MapDL.auto();
  expect(tiles.asked.length).toBe(fetched);
});

test("a map with a failed tile isn't complete, and the next run fetches only that one", async () => {
  // This address belongs to the detail around the place, so the surrounding map is still completed
  // while `here` stays empty.
  const [missing] = MapDL.urls(here.lat, here.lon, 3000, 17, 17);
  tiles.answer = (address) => new Response("", { status: address === missing ? 500 : 200 });
  await MapDL.auto();
  expect([MapDL.st().ov?.done, MapDL.st().here]).toEqual([true, []]);
  expect(document.querySelector(".toast")?.textContent).toMatch(/could not be downloaded/);

  tiles.answer = () => new Response("tile");
  tiles.asked.length = 0;
  await MapDL.auto();
  // The first request of a run is left out of the comparison. After it, only the failed tile is
  // asked for, as the others were kept.
  expect(tiles.asked.slice(1)).toEqual([missing]);
  expect(MapDL.st().here).toHaveLength(1);
});

test("stopped by hand, nothing is recorded and no run begins until the app starts anew", async () => {
  tiles.answer = () => {
    // The stop button is pressed in the middle of the run, at the 50th request. A few more may
    // already be under way, so the test allows up to 59.
    if (tiles.asked.length === 50) document.querySelector<HTMLElement>("#mapDl button")?.click();
    return new Response("tile");
  };
  await MapDL.auto();
  expect([MapDL.st().ov, MapDL.paused]).toEqual([undefined, true]);
  const asked = tiles.asked.length;
  expect(asked).toBeLessThan(60);
  // `paused` is still set, so this run must not make a single request.
  await MapDL.auto();
  expect(tiles.asked.length).toBe(asked);
});

test("each run asks for space; a browser that has refused promised space is asked by hand, or the next day", async () => {
  vi.mocked(hasSpaceFor).mockResolvedValue(false);
  await MapDL.auto();
  expect(MapDL.st().ov).toBeUndefined();
  // From here on the real check answers again, and the limit comes from the capacity of the fake
  // store.
  vi.mocked(hasSpaceFor).mockRestore();

  // The store fills up during the run, which must then end without leaving a part of the map
  // behind.
  tiles.capacity = 100;
  await MapDL.auto();
  expect(tiles.kept.size).toBe(0);
  tiles.asked.length = 0;
  await MapDL.auto();
  expect(tiles.asked).toEqual([]);
  // A freshly loaded module has none of the old one's variables, so the refusal must have been
  // remembered outside of them.
  vi.resetModules();
  const restarted = await import("./tile-fetching");
  expect(restarted.hasRefused()).toBe(true);

  // Without this, the check below could find the message of an earlier run.
  document.querySelector(".toast")!.remove();
  // A run begun by hand tries again in spite of the refusal, and tells that there is no room.
  await fetchMapsByHand();
  expect(tiles.asked.length).toBeGreaterThan(100);
  expect(document.querySelector(".toast")?.textContent).toMatch(/no room/);

  tiles.capacity = 150;
  await MapDL.fetchAll(["https://tiles.test/1"]);
  await MapDL.auto();
  expect(tiles.asked.length).toBeGreaterThan(100);
  tiles.capacity = Number.POSITIVE_INFINITY;
  // Only the date is faked, as the run may need timers that really elapse. 25 hours later the
  // refusal no longer holds.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 25 * 3_600_000 });
  await MapDL.auto();
  vi.useRealTimers();
  expect(MapDL.st().ov?.done).toBe(true);
});

test("without internet the warning stands until it is closed, or the map of the place is there", async () => {
  vi.useFakeTimers();
  tiles.answer = () => Promise.reject(new TypeError("no connection"));
  await MapDL.warn(here);
  // An hour passes on the fake clock, to show that the warning doesn't vanish by itself as a
  // passing notice would.
  vi.advanceTimersByTime(3_600_000);
  vi.useRealTimers();
  expect(document.querySelector("#offWarn p")?.textContent).toMatch(/not downloaded/);
  document.querySelector<HTMLElement>("#offWarn button")!.click();
  await MapDL.warn(here);
  expect(document.querySelector("#offWarn")).toBeNull();
  tiles.answer = () => new Response("tile");
  await MapDL.auto();
  tiles.answer = () => Promise.reject(new TypeError("no connection"));
  await MapDL.warn(here);
  expect(document.querySelector("#offWarn")).toBeNull();
});

test("in the boat mode the warning stands on the map, not on the live sonar", () => {
  // What follows the boat mode after a while would outlive the test.
  vi.useFakeTimers();
  setUpOfflineMap();
  document.body.innerHTML = '<div id="qMap"></div>';
  // The box is opened directly, without the checks that `warn` makes first.
  MapDL.warnBox("no map");
  const parent = () => document.querySelector("#offWarn")?.parentElement;
  expect(parent()).toBe(document.body);
  // The flag is set by hand because the opening is only announced here. The box that already
  // stands must move to the map, and back to the page when the mode is closed.
  app.boatMode = true;
  boatModeOpened();
  expect(parent()?.id).toBe("qMap");
  app.boatMode = false;
  closeBoatMode();
  expect(parent()).toBe(document.body);
  vi.useRealTimers();
});

test("the operator can forbid fetching maps ahead", async () => {
  vi.stubEnv("VITE_TILES_AHEAD", "0");
  await MapDL.auto();
  // The setting is put back before the check, so that a failing check can't carry it into another
  // test.
  vi.unstubAllEnvs();
  // Not even the one request of a run with complete maps is allowed.
  expect(tiles.asked).toEqual([]);
});
