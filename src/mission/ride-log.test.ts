// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from "vitest";

const stored = new Map<string, unknown>();
let readable = true;
vi.mock("../base/scan-store", () => ({
  idbDo: async (_: string, body: (store: object) => unknown) => {
    if (!readable) throw new Error("The store can't be opened.");
    return body({
      get: (key: string) => stored.get(key),
      put: (text: string, key: string) => void stored.set(key, text),
    });
  },
}));
vi.useFakeTimers();

const DAY = "blog:20260602";
const at = (time: string) => new Date(`2026-06-02T${time}`).getTime();
const entry = (time: string) => [at(time), 48, 17, 0, 0, 0, 0, -1];
const kept = (key = DAY) => JSON.parse(String(stored.get(key) ?? "null"));

/** A fresh start of the app. */
async function start(time: string) {
  vi.resetModules();
  vi.clearAllTimers();
  vi.setSystemTime(at(time));
  const { logLostLink, logRide, RideLog, setUpRideLog } = await import("./ride-log");
  const { Auto } = await import("../boat/auto");
  setUpRideLog();
  Auto.boat = { lat: 48.00000012, lon: 17, t: 0 };
  const ride = async (ms: number) => {
    for (let t = 0; t < ms; t += 500) {
      logRide();
      await vi.advanceTimersByTimeAsync(500);
    }
  };
  return { RideLog, Auto, ride, logLostLink };
}

beforeEach(() => {
  stored.clear();
  readable = true;
});

test("there is an entry every 2 s, rated by the link and the boat's position", async () => {
  const { RideLog, Auto, ride, logLostLink } = await start("10:00:00");
  await ride(4000);
  Auto.linkQ = "warn";
  await ride(2000);
  Auto.linkQ = "bad";
  await ride(2000);
  logLostLink();
  Auto.boat = null;
  await ride(4000);
  expect(RideLog.a.map(([, , , quality]) => quality)).toEqual([0, 0, 1, 2, 3]);
  expect(RideLog.a[0]).toEqual(entry("10:00:00"));
});

test("what the boat sends before the day's log is read joins it", async () => {
  stored.set(DAY, JSON.stringify([[1, 48, 17, 0], entry("09:00:00"), "x", [1, 2], entry("09:00:02")]));
  const { RideLog, ride } = await start("10:00:00");
  await ride(2000);
  expect(RideLog.a).toEqual(["09:00:00", "09:00:02", "10:00:00"].map(entry));
  expect(kept()).toEqual(RideLog.a);
});

test("a log that can't be read now isn't overwritten", async () => {
  stored.set(DAY, JSON.stringify([entry("09:00:00")]));
  readable = false;
  const { ride } = await start("10:00:00");
  await ride(10_000);
  readable = true;
  await ride(30_000);
  expect(kept()[0]).toEqual(entry("09:00:00"));
  expect(kept().length).toBeGreaterThan(10);
});

test("after midnight each day has its own entries", async () => {
  const { RideLog, ride } = await start("23:59:50");
  await ride(60_000);
  const [yesterday, today] = [kept(), kept("blog:20260603")];
  expect(yesterday).toHaveLength(5);
  expect([...yesterday, ...today]).toEqual(RideLog.a.slice(0, yesterday.length + today.length));
  expect(today.length).toBeGreaterThan(0);
});

test.each(["{}", "{", "[7]"])("a stored %s counts as empty", async (text) => {
  stored.set(DAY, text);
  const { RideLog, ride } = await start("10:00:00");
  await ride(2000);
  expect(RideLog.a).toHaveLength(1);
});
