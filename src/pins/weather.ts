/** The forecast for the fishing spot. The last one is stored, for waters without a signal. */

import { weatherHost } from "../app/settings";
import { ageOf } from "../base/clock";
import { compassPoint } from "../base/compass";
import type { LatLon } from "../base/geo";
import { attempt } from "../base/guard";
import { asRecord, isRecord, readJson, writeJson } from "../base/store";
import { positionOfMap, requestBoatMap } from "../boat/am";
import { anglersPosition } from "../places/sess";
import type { Texts } from "../texts";
import { moon } from "./moon";

const SERIES = [
  "pressure_msl",
  "wind_speed_10m",
  "wind_direction_10m",
  "wind_gusts_10m",
  "temperature_2m",
  "cloud_cover",
  "precipitation",
] as const;

/** Hour by hour; the service may leave values out. */
type Hourly = Record<(typeof SERIES)[number], (number | null)[]> & { time: string[] };

export interface ForecastCache {
  t: number;
  lat: number;
  lon: number;
  h: Hourly;
  d: unknown;
  /** The local time's offset from UTC, in seconds. */
  off: number;
}

/** Missing figures are NaN. */
export interface CurrentWeather {
  p: number;
  /** Change of the pressure in 24 and in 3 hours. */
  dp: number;
  dp3: number;
  ws: number;
  /** Where the wind comes from, in degrees. */
  wd: number;
  wg: number;
  t: number;
  cl: number;
  age: number;
}

/** Why there is no new forecast. */
export type WeatherFailure = keyof Texts["pins"]["weather"]["failures"];

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
/** A forecast is good enough if it is younger than this, and for a position within this many degrees. */
const FRESH = 45 * MINUTE;
const SAME_POSITION = 0.05;
const TOO_OLD = 36 * HOUR;

const listOf = (value: unknown) =>
  Array.isArray(value)
    ? value.map((entry) => (typeof entry === "number" && Number.isFinite(entry) ? entry : null))
    : [];

function readHourly(value: unknown): Hourly | null {
  if (!isRecord(value) || !Array.isArray(value.time)) return null;
  const series = Object.fromEntries(SERIES.map((name) => [name, listOf(value[name])]));
  return { ...series, time: value.time.map(String) } as Hourly;
}

function readCache(value: unknown): ForecastCache | null {
  const record = asRecord(value);
  const h = readHourly(record?.h);
  if (!record || !h) return null;
  const number = (name: string) => Number(record[name]) || 0;
  return { t: number("t"), lat: number("lat"), lon: number("lon"), h, d: record.d, off: number("off") };
}

export const Weather = {
  k: "qlm-wx",
  c: null as ForecastCache | null,

  load(): ForecastCache | null {
    Weather.c ??= readJson<ForecastCache | null>(Weather.k, readCache, null);
    return Weather.c;
  },

  pos(): LatLon | null {
    const here = attempt("position", () => anglersPosition());
    return here ? { lat: here.lat, lon: here.lon } : positionOfMap();
  },

  async refresh(force = false): Promise<WeatherFailure | null> {
    const position = Weather.pos();
    if (!position) return "noPosition";
    const last = Weather.load();
    const near =
      last && Math.abs(last.lat - position.lat) + Math.abs(last.lon - position.lon) < SAME_POSITION;
    if (!force && near && ageOf(last.t) < FRESH) return null;
    let failure: WeatherFailure | null = null;
    try {
      const query = `latitude=${position.lat.toFixed(3)}&longitude=${position.lon.toFixed(3)}&hourly=${SERIES.join()}&daily=sunrise,sunset&past_days=1&forecast_days=3&wind_speed_unit=ms&timezone=auto`;
      const answer: unknown = await (
        await fetch(`${weatherHost()}/v1/forecast?${query}`, { credentials: "omit" })
      ).json();
      const h = isRecord(answer) ? readHourly(answer.hourly) : null;
      if (!isRecord(answer) || !h) return "noForecast";
      Weather.c = {
        t: Date.now(),
        ...position,
        h,
        d: answer.daily,
        off: Number(answer.utc_offset_seconds) || 0,
      };
      writeJson(Weather.k, Weather.c);
    } catch (error) {
      console.info("weather:", error);
      failure = "noInternet";
    }
    // The boat's map shows the wind as an arrow.
    requestBoatMap();
    return failure;
  },

  /** Index of the current hour in the forecast; −1 before its first one. */
  idx(): number {
    const cache = Weather.load();
    if (!cache) return -1;
    const now = Date.now() + cache.off * 1000;
    const next = cache.h.time.findIndex((stamp) => Date.parse(`${stamp}:00Z`) > now);
    return next < 0 ? cache.h.time.length - 1 : next - 1;
  },

  cur(): CurrentWeather | null {
    const cache = Weather.load();
    const i = Weather.idx();
    if (!cache || i < 0 || Date.now() - cache.t > TOO_OLD) return null;
    const at = (name: (typeof SERIES)[number], hour = i) => cache.h[name][hour] ?? Number.NaN;
    const p = at("pressure_msl");
    return {
      p,
      dp: p - at("pressure_msl", i - 24),
      dp3: p - at("pressure_msl", i - 3),
      ws: at("wind_speed_10m"),
      wd: at("wind_direction_10m"),
      wg: at("wind_gusts_10m"),
      t: at("temperature_2m"),
      cl: at("cloud_cover"),
      age: Date.now() - cache.t,
    };
  },

  dir: compassPoint,
  moon,
};

export function setUpWeather(): void {
  const refresh = () => void Weather.refresh();
  setTimeout(refresh, 9000);
  setInterval(refresh, 30 * MINUTE);
  window.addEventListener("online", () => setTimeout(refresh, 4000));
}
