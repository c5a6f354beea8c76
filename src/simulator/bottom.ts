/** The bottom under the simulated boat, what lies and swims there, and the ping that its sonar returns. Lengths in metres. */

import { app } from "../app/state";
import type { LatLon } from "../base/geo";
import { AM } from "../boat/am";
import { Auto } from "../boat/auto";
import { sampleAt } from "../live/column";
import { RAW_SAMPLE_M, RAW_SAMPLE_OFFSET } from "../live/feed";
import { filledDepthAt } from "../scan/grid";
import { Sim } from "./sim";

const SNAGS = 14;
const FISH = 45;
/** Half the side of the square that they are spread over. */
const SPREAD = 130;

const { ceil, cos, exp, hypot, max, min, random, sin, sqrt, tan } = Math;
export const between = (low: number, high: number) => low + (high - low) * random();
const clamp = (value: number) => min(1, max(0, value));

/** Position of the boat, in metres east and north of where it was put into the water. */
export const xy = (): [number, number] => metresOf(Sim);

export const metresOf = ({ lat, lon }: LatLon): [number, number] => [
  (lon - Sim.lon0) * AM.kx,
  (lat - Sim.lat0) * AM.ky,
];

/** With a real recording the depth is that of the bottom map, where that knows it. */
export function simulatedDepth(x: number, y: number): number {
  const { grid } = app;
  const charted = Sim.ref && grid ? filledDepthAt(grid, Sim.lat0 + y / AM.ky, Sim.lon0 + x / AM.kx) : 0;
  return charted > 0 ? charted : madeUpDepth(x, y);
}

/** Undulates around 2 m; 25 m from the start a drop-off of 2.6 m runs straight through. */
function madeUpDepth(x: number, y: number): number {
  const swell = sin(x / 23) * cos(y / 31) + 0.6 * sin((x + y) / 57) + 0.2 * sin(x / 7.3) * sin(y / 5.1);
  const edge = 2.6 / (1 + exp(-(0.8 * x + 0.6 * y - 25) / 2.2));
  return max(0.4, 2 + swell + edge);
}

export const hardAt = (x: number, y: number) => clamp(0.5 + 0.55 * sin(x / 38 + 1) * sin(y / 33));

/** Height of the weed: none below 2.8 m. */
export const simulatedWeed = (x: number, y: number, depth: number) =>
  clamp(2.8 - depth) * max(0, 0.45 * sin(x / 17) * cos(y / 13) + 0.2 * sin(x / 4.3 + y / 5.7));

export function world(): void {
  const anywhere = () => ({ x: between(-SPREAD, SPREAD), y: between(-SPREAD, SPREAD) });
  Sim.snags = Array.from({ length: SNAGS }, () => ({
    ...anywhere(),
    h: between(0.3, 1.2),
    r: between(1, 2.5),
  }));
  Sim.fish = Array.from({ length: FISH }, () => ({
    ...anywhere(),
    f: between(0.25, 0.9),
    vx: between(-0.15, 0.15),
    vy: between(-0.15, 0.15),
    s: between(2, 5),
  }));
}

export function moveFish(seconds: number): void {
  for (const fish of Sim.fish) {
    fish.x += fish.vx * seconds;
    fish.y += fish.vy * seconds;
  }
}

/** Noise and length of the bottom's echo in samples, by the beam's angle. */
const beams: Record<number, readonly [noise: number, decay: number]> = { 47: [240, 12], 7: [80, 4] };
const OTHER_BEAM = [150, 7] as const;

/** The ping at the boat, at most 60 a second. */
export function echo(): Float32Array {
  const [x, y] = xy();
  const depth = simulatedDepth(x, y);
  const hard = hardAt(x, y);
  const ping = new Float32Array(max(560, ceil((2.3 * depth) / RAW_SAMPLE_M + RAW_SAMPLE_OFFSET)));
  const [noise, beamDecay] = beams[Auto.beam] ?? OTHER_BEAM;
  for (let i = 0; i < ping.length; i++) ping[i] = noise * random();

  const bottom = sampleAt(depth);
  addBottom(ping, depth, hard, beamDecay * (1 + 1.6 * (1 - hard)));
  addWeed(ping, depth, simulatedWeed(x, y, depth), bottom);
  const footprint = max(0.3, depth * tan((Auto.beam * Math.PI) / 360));
  addSnags(ping, x, y, footprint, bottom);
  addFish(ping, x, y, footprint);
  return ping;
}

/** A soft bottom speckles below its echo, a hard one sends a second echo. */
function addBottom(ping: Float32Array, depth: number, hard: number, decay: number): void {
  const peak = 1400 + 2600 * hard;
  const bottom = sampleAt(depth);
  for (let j = bottom; j < ping.length; j++) {
    ping[j] += peak * exp(-(j - bottom) / decay);
    if (j - bottom > 3 * decay) ping[j] += (1 - hard) * 350 * random();
  }
  const second = sampleAt(2 * depth);
  for (let j = second; j < min(ping.length, second + 40); j++) {
    ping[j] += 0.32 * peak * hard * exp(-(j - second) / (1.4 * decay));
  }
}

function addWeed(ping: Float32Array, depth: number, height: number, bottom: number): void {
  if (height <= 0.05) return;
  const top = sampleAt(depth - height * between(0.45, 1));
  for (let j = max(0, top); j < bottom; j++) {
    const down = (j - top) / max(1, bottom - top);
    if (random() < 0.25 + 0.6 * down) ping[j] += between(150, 600) * (0.4 + 0.6 * down);
  }
}

/** Each snag fills the ping from its top down to the bottom. */
function addSnags(ping: Float32Array, x: number, y: number, footprint: number, bottom: number): void {
  for (const snag of Sim.snags) {
    const away = hypot(snag.x - x, snag.y - y);
    const reach = footprint + snag.r;
    if (away > reach) continue;
    const top = simulatedDepth(snag.x, snag.y) - snag.h;
    const from = sampleAt(sqrt(max(0, away - 0.5 * snag.r) ** 2 + top * top));
    const strength = 1500 * (1 - (0.5 * away) / reach);
    for (let j = from; j < min(bottom, ping.length); j++) ping[j] += strength;
  }
}

/** Fish beside the boat show deeper: that draws the arch of a passing fish. */
function addFish(ping: Float32Array, x: number, y: number, footprint: number): void {
  for (const fish of Sim.fish) {
    const away = hypot(fish.x - x, fish.y - y);
    if (away > footprint) continue;
    const from = sampleAt(hypot(away, fish.f * simulatedDepth(fish.x, fish.y)));
    const strength = 900 + 1300 * (1 - away / footprint);
    for (let j = from; j < min(from + fish.s, ping.length); j++) ping[j] += strength;
  }
}
