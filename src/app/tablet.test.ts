// @vitest-environment happy-dom

import { expect, test, vi } from "vitest";
import { findTablet, followTablet, Tablet, tabletNews } from "./tablet";

const MINUTE = 60_000;
/** The browser's open watches of the position, by id. */
const watches = new Map<number, [found: PositionCallback, failed: PositionErrorCallback]>();
/**
 * Counts the watches ever opened and gives each its id, so a restart shows as a higher count even
 * though the number of open watches stays 1.
 */
let asked = 0;
const refuse = () => fail(1);
const fail = (code: number) => {
  // The list is copied first, because a refusal makes the module call clearWatch, which deletes
  // from this map during the loop.
  for (const [, failed] of [...watches.values()])
    failed({ code, message: "", PERMISSION_DENIED: 1 } as GeolocationPositionError);
};
const find = (latitude: number) => {
  for (const [found] of watches.values())
    found({ coords: { latitude, longitude: 17, accuracy: 5 } } as GeolocationPosition);
};
/**
 * The getter is replaced before the event is sent, because the module's listener reads
 * document.hidden at once.
 */
const see = (isSeen: boolean) => {
  vi.spyOn(document, "hidden", "get").mockReturnValue(!isSeen);
  document.dispatchEvent(new Event("visibilitychange"));
};

vi.stubGlobal("navigator", {
  geolocation: {
    watchPosition(...callbacks: [PositionCallback, PositionErrorCallback]) {
      watches.set(++asked, callbacks);
      return asked;
    },
    clearWatch: (id: number) => watches.delete(id),
  },
});
vi.spyOn(console, "info").mockImplementation(() => {});
// The fake clock has to run before followTablet starts its interval. It also drives Date.now,
// which stamps each fix.
vi.useFakeTimers();

test("there is one watch, which rests while the page is hidden; after a long sleep the old position is gone", async () => {
  let news = 0;
  tabletNews.also(() => void news++);
  followTablet();
  followTablet();
  expect(watches.size).toBe(1);
  // The search starts before the fix comes, so it waits in the module's list until find answers
  // it.
  const looking = findTablet(MINUTE);
  find(48);
  expect([(await looking)?.lat, Tablet.fix?.acc, news]).toEqual([48, 5, 1]);

  // One minute asleep is below the limit of ten, so the fix stays; after sixty it is dropped,
  // while the watch begins again both times.
  for (const [slept, latitude] of [
    [MINUTE, 48],
    [60 * MINUTE, undefined],
  ]) {
    see(false);
    expect(watches.size).toBe(0);
    vi.advanceTimersByTime(Number(slept));
    see(true);
    expect([watches.size, Tablet.fix?.lat]).toEqual([1, latitude]);
  }
});

// This goes on from the state that the test before has left: one open watch and no fix. The
// refusal ends that watch, and findTablet returns null at once instead of waiting its minute.
test("after a refusal nobody waits, and a visible page asks again; without a signal the watch goes on", async () => {
  refuse();
  expect([Tablet.trouble, watches.size, await findTablet(MINUTE)]).toEqual(["refused", 0, null]);
  see(false);
  see(true);
  fail(2);
  expect([Tablet.trouble, watches.size]).toEqual(["unavailable", 1]);
  find(49);
  expect([Tablet.trouble, Tablet.fix?.lat]).toEqual([null, 49]);
});

test("a silent watch is restarted; one that reports positions, or has found none yet, goes on", () => {
  const before = asked;
  vi.advanceTimersByTime(MINUTE);
  // The interval fires at 30 s and 60 s. The fix is then 30 s and 60 s old, neither below the
  // limit, so the watch is restarted twice.
  expect([watches.size, asked - before]).toEqual([1, 2]);
  for (let s = 0; s < 60; s++) {
    // With a fix every second, the last one is just 1 s old when the interval fires, so nothing is
    // restarted.
    find(49);
    vi.advanceTimersByTime(1000);
  }
  // Without a fix the interval leaves the watch alone, so a first search that takes long isn't
  // broken off.
  Tablet.fix = null;
  vi.advanceTimersByTime(MINUTE);
  expect(asked - before).toBe(2);
});
