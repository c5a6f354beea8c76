/** A believable survey of a lake, as the sonar exports it: the same options always give the same bytes. */

import { zipSync } from "fflate";
import { METRES_PER_LAT, metresPerLon } from "../src/base/geo";
import { echoMaker, fishSchool, type Passed, SAMPLES } from "./echo";
import { sampleLake } from "./lake";
import { between, type Random, randomFrom } from "./random";
import { surveyRoute } from "./route";

export interface SurveyOptions {
  seed?: number;
  /** Length of the recording. */
  minutes?: number;
  /** Latitude and longitude of the survey's south-western corner. */
  lake?: readonly [number, number];
  /** Epoch ms. */
  start?: number;
}

export interface Survey {
  /** `bathymetry.csv`: depths, some of them with a position. */
  bathymetry: Uint8Array<ArrayBuffer>;
  /** `sonar.csv`: the echo of every ping. */
  sonar: Uint8Array<ArrayBuffer>;
  /** What the sonar should show, in the order of the recording. */
  fish: Passed[];
  snags: Passed[];
}

/** In Zemplínska šírava, off the northern bank. */
const LAKE = [48.789, 22.012] as const;
const START = Date.UTC(2025, 4, 17, 5, 12);
const PING_INTERVAL = 100;
/** The sonar must show a snag where it rises higher than this above the bottom, in metres: all but the edge of its crown. */
const SNAG_SEEN = 0.45;
/** A snag that shows again within this time is the same one, in ms. */
const SAME_SNAG = 3000;
/** Every second ping gives a depth, every tenth comes with a fix. */
const PINGS_PER_DEPTH = 2;
const PINGS_PER_FIX = 10;
/** The satellites are lost once, for longer than positions can be bridged: on a cross lane, which leaves no hole. */
const LOST = { from: 0.9, seconds: 7 };
/** Typical length of a ping's line; the buffer grows when it doesn't suffice. */
const LINE = 2600;
/** No line is longer: the time, and a comma and four digits a sample. */
const LONGEST_LINE = 15 + 5 * SAMPLES;

export function sampleSurvey(options: SurveyOptions = {}): Survey {
  const { seed = 1, minutes = 20, lake: corner = LAKE, start = START } = options;
  const random = randomFrom(seed);
  const duration = minutes * 60;
  const lake = sampleLake(seed);
  const route = surveyRoute(duration, random);
  const laneErrors = new Map<number, number>();
  const fish: Passed[] = [];
  const snags: Passed[] = [];
  const fishBelow = fishSchool(random, PING_INTERVAL, fish);
  const makeEcho = echoMaker(seed);
  const ping = new Uint16Array(SAMPLES);

  const pings = Math.floor((duration * 1000) / PING_INTERVAL);
  const rows = ["latitude,longitude,depth,temperature,time"];
  const sonar = new LineWriter(pings * LINE);
  for (let i = 0; i < pings; i++) {
    const seconds = (i * PING_INTERVAL) / 1000;
    const stop = route.stopAt(seconds);
    if (stop?.records === "nothing") continue;
    const { x, y, lane } = route.at(seconds);
    const t = start + i * PING_INTERVAL;
    const depth = lake.depth(x, y) + laneError(laneErrors, lane, random);

    if (i % PINGS_PER_DEPTH === 0) {
      const lost = seconds >= LOST.from * duration && seconds < LOST.from * duration + LOST.seconds;
      const fix = i % PINGS_PER_FIX === 0 && !lost;
      const position = fix ? coordinates(corner, x, y, random) : "0,0";
      const temperature = 17.6 + 0.5 * Math.sin(seconds / 900);
      rows.push(`${position},${measured(depth, random).toFixed(2)},${temperature.toFixed(1)},${t}`);
    }
    if (stop) continue;
    const snag = lake.snag(x, y);
    if (snag > SNAG_SEEN) noteSnag(snags, t, depth - snag);
    const below = { depth, hardness: lake.hardness(x, y), weed: lake.weed(x, y), snag };
    makeEcho(ping, below, fishBelow(t, depth));
    sonar.write(t, ping);
  }
  const bathymetry = new TextEncoder().encode(`${rows.join("\n")}\n`);
  return { bathymetry, sonar: sonar.bytes(), fish, snags };
}

function noteSnag(snags: Passed[], t: number, depth: number): void {
  const last = snags.at(-1);
  if (!last || t - last.t > SAME_SNAG) snags.push({ t, depth });
  else if (depth < last.depth) Object.assign(last, { t, depth });
}

/** Both files in one ZIP, as the app imports them. */
export function surveyZip(options?: SurveyOptions): Uint8Array<ArrayBuffer> {
  const { bathymetry, sonar } = sampleSurvey(options);
  // Without a fixed time the same survey would give another archive each time.
  const entry = { mtime: new Date(2025, 0, 1), level: 1 } as const;
  return zipSync({ "bathymetry.csv": [bathymetry, entry], "sonar.csv": [sonar, entry] });
}

/** The early morning three days ago. */
export function recentMorning(now: number): number {
  const day = 24 * 3600 * 1000;
  return Math.floor(now / day - 3) * day + (START % day);
}

/** Waves and load shift a whole lane by a few centimetres. */
function laneError(errors: Map<number, number>, lane: number, random: Random): number {
  const known = errors.get(lane);
  if (known !== undefined) return known;
  const error = between(random, -0.03, 0.03);
  errors.set(lane, error);
  return error;
}

/** Now and then the sonar takes its own second echo, or something in the water, for the bottom. */
function measured(depth: number, random: Random): number {
  if (random() < 0.004) return depth * (random() < 0.5 ? 2 : 0.4);
  return depth + between(random, -0.015, 0.015);
}

function coordinates(
  [latitude, longitude]: readonly [number, number],
  x: number,
  y: number,
  random: Random,
): string {
  const north = (y + between(random, -0.15, 0.15)) / METRES_PER_LAT;
  const east = (x + between(random, -0.15, 0.15)) / metresPerLon(latitude);
  return `${(latitude + north).toFixed(7)},${(longitude + east).toFixed(7)}`;
}

/** Writes the lines of `sonar.csv` straight as bytes: they are many millions of numbers. */
class LineWriter {
  private buffer: Uint8Array<ArrayBuffer>;
  private length = 0;

  constructor(expected: number) {
    this.buffer = new Uint8Array(expected + LONGEST_LINE);
  }

  write(time: number, samples: Uint16Array): void {
    if (this.length + LONGEST_LINE > this.buffer.length) {
      const larger = new Uint8Array(Math.ceil(this.buffer.length * 1.5));
      larger.set(this.buffer);
      this.buffer = larger;
    }
    const { buffer } = this;
    let at = this.length;
    for (const digit of String(time)) buffer[at++] = digit.charCodeAt(0);
    for (let k = 0; k < samples.length; k++) {
      const value = samples[k];
      buffer[at++] = COMMA;
      if (value >= 1000) buffer[at++] = ZERO + ((value / 1000) | 0);
      if (value >= 100) buffer[at++] = ZERO + (((value / 100) | 0) % 10);
      if (value >= 10) buffer[at++] = ZERO + (((value / 10) | 0) % 10);
      buffer[at++] = ZERO + (value % 10);
    }
    buffer[at++] = LINE_END;
    this.length = at;
  }

  bytes(): Uint8Array<ArrayBuffer> {
    return this.buffer.subarray(0, this.length);
  }
}

const COMMA = 44;
const ZERO = 48;
const LINE_END = 10;
