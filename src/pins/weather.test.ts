// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { figure } from "../base/units";
import { Sess } from "../places/sess";
import { moon } from "./moon";
import { Weather } from "./weather";

const NOW = Date.UTC(2026, 5, 1, 10, 30);
/**
 * Hours from 31 May, 00:00, without a time zone; hours above 23 roll over into the next days.
 */
const stamps = Array.from({ length: 96 }, (_, i) =>
  new Date(Date.UTC(2026, 4, 31, i)).toISOString().slice(0, 16),
);
/**
 * Pressure rises by 1 an hour, so a reading tells which hour was picked: 1036 is index 36. Cloud
 * cover is absent and gusts are null, to show how gaps come out.
 */
const hourly = {
  time: stamps,
  pressure_msl: stamps.map((_, i) => 1000 + i),
  wind_speed_10m: stamps.map(() => 3.2),
  wind_direction_10m: stamps.map(() => 270),
  wind_gusts_10m: stamps.map(() => null),
  temperature_2m: stamps.map(() => 21),
};

beforeEach(() => {
  localStorage.clear();
  Weather.c = null;
  Sess.pos = { lat: 48, lon: 17 };
  vi.useFakeTimers({ now: NOW });
});
afterEach(() => {
  vi.useRealTimers();
});

/**
 * Each call stubs a new mock, so the count of requests starts again at zero.
 */
const answer = (body: unknown) =>
  vi.stubGlobal(
    "fetch",
    vi.fn(async () => new Response(JSON.stringify(body))),
  );

test("the forecast follows the local time, and can be read without a connection", async () => {
  // Two hours east of UTC: it is 12:30 there, the 37th hour of the series.
  answer({ hourly, daily: {}, utc_offset_seconds: 7200 });
  await Weather.refresh();
  // With the copy in memory gone, the reading must come from storage.
  Weather.c = null;
  expect(Weather.cur()).toMatchObject({ p: 1036, dp: 24, dp3: 3, wd: 270, t: 21, cl: Number.NaN });
  expect(figure(Weather.cur()?.wg)).toBe("–");

  vi.stubGlobal(
    "fetch",
    vi.fn(async () => Promise.reject(new TypeError("offline"))),
  );
  expect(await Weather.refresh(true)).toBe("noInternet");
  expect(Weather.cur()?.t).toBe(21);
  // The 96 hours still reach this moment, so the forecast is dropped for its age and not for want
  // of data.
  vi.setSystemTime(NOW + 37 * 3_600_000);
  expect(Weather.cur()).toBeNull();
});

test("a fresh forecast for a position nearby isn't asked for again, an error is never stored", async () => {
  answer({ hourly, utc_offset_seconds: 0 });
  await Weather.refresh();
  Sess.pos = { lat: 48.02, lon: 17.02 };
  await Weather.refresh();
  expect(fetch).toHaveBeenCalledTimes(1);
  // A shift of 0.02° keeps the forecast, 0.03° asks for a new one. The single call counted below
  // belongs to the second mock, and the old forecast outlives the error.
  Sess.pos = { lat: 48.03, lon: 17.03 };
  answer({ error: true });
  expect(await Weather.refresh()).toBe("noForecast");
  expect(fetch).toHaveBeenCalledTimes(1);
  expect(Weather.cur()).not.toBeNull();
});

// Each of the eight directions spans 45° around its middle, so north ends just below 22.5°. Values
// outside 0 to 360 wrap round.
test.each([
  [-10, "N"],
  [22.4, "N"],
  [22.5, "NE"],
  [450, "E"],
])("wind from %d° comes from %s", (degrees, word) => {
  expect(Weather.dir(degrees)).toBe(word);
});

test("the moon is new at its reference and full half a month later", () => {
  const reference = Date.UTC(2000, 0, 6, 14, 24);
  expect(moon(new Date(reference))).toMatchObject({ n: 0, ill: 0 });
  expect(moon(new Date(reference + (29.530588853 / 2) * 86_400_000))).toMatchObject({ n: 4, ill: 100 });
});

// Once the clock is right again, the fetch time lies a year ahead. The age is then negative, which
// a bare upper limit would take for fresh.
test("a forecast that a clock ahead of time fetched is asked for again", async () => {
  vi.setSystemTime(NOW + 365 * 86_400_000);
  answer({ hourly, utc_offset_seconds: 0 });
  await Weather.refresh();
  vi.setSystemTime(NOW);
  await Weather.refresh();
  expect(fetch).toHaveBeenCalledTimes(2);
});
