// @vitest-environment happy-dom

import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { AM } from "../boat/am";
import { fakeTiles } from "./fake-tiles";
import { saveQuietly, setUpOfflineSave } from "./offline-save";

let tiles: ReturnType<typeof fakeTiles>;
document.body.innerHTML = '<div data-buttons="more"></div><select id="optBase"></select>';
setUpOfflineSave();

beforeEach(() => {
  // Only the performance clock stands still until a test moves it; timeouts and promises run for
  // real.
  vi.useFakeTimers({ toFake: ["performance"] });
  tiles = fakeTiles();
  // Both tests share AM. A leftover _saved would stop the first save, and minus infinity means
  // that no pause is running.
  Object.assign(AM, { lat0: Number.NaN, _saved: null, _noNet: Number.NEGATIVE_INFINITY });
  AM.origin(48.7, 17.3, true);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** How many requests the view costs after it was moved so many metres east. */
async function savingAt(east: number): Promise<number> {
  AM.cx = east;
  tiles.asked.length = 0;
  await saveQuietly();
  return tiles.asked.length;
}

test("the view is saved by itself again once it has moved on", async () => {
  expect(await savingAt(0)).toBeGreaterThan(400);
  // 400 m is under the 500 m limit. The middle saved at 0 stays the reference, so the next view
  // counts as 600 m away, not 200.
  expect(await savingAt(400)).toBe(0);
  expect(await savingAt(600)).toBeGreaterThan(100);
});

test("after a failure it waits a minute, and then fetches only what is missing", async () => {
  tiles.answer = (address) => new Response("", { status: address.endsWith("/17958") ? 500 : 200 });
  expect(await savingAt(0)).toBeGreaterThan(400);
  tiles.answer = () => new Response("tile");
  expect(await savingAt(0)).toBe(0);
  // Exactly the pause is enough, since saveQuietly returns only below 60 000 ms. The failed save
  // left _saved null, so the view needn't move.
  vi.advanceTimersByTime(60_000);
  const missing = await savingAt(0);
  expect(missing).toBeGreaterThan(1);
  expect(missing).toBeLessThan(20);
});
