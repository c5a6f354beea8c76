/** What the sonar hears in one ping: the ring below the transducer, noise, weed, snags, the bottom, its second echo, fish. */

import { type Random, randomFrom } from "./random";

/** Metres a sample, and the greatest amplitude, of the finer one of the two recording scales. */
export const SAMPLE = 0.010407008;
const LOUDEST = 4096;
export const SAMPLES = 900;

export interface Surroundings {
  depth: number;
  hardness: number;
  weed: number;
  /** Height of a sunken tree above the bottom. */
  snag: number;
}

/** An echo in the free water. */
export interface Fish {
  depth: number;
  strength: number;
}

/** Noise is read from a table, from another offset for each ping. */
const TABLE = 1 << 16;
const RING_DEPTH = 0.06;
/** Height of the weed in metres, dense or not. */
const WEED_HEIGHT = 0.32;
const WOOD = 1800;
const FISH_LENGTH = 4;

/** Fills the ping that it is given; `random` only chooses the noise. */
export function echoMaker(seed: number): (ping: Uint16Array, below: Surroundings, fish: Fish | null) => void {
  const random = randomFrom(seed);
  const quiet = new Uint8Array(TABLE + SAMPLES);
  const grain = new Float32Array(TABLE + SAMPLES);
  for (let i = 0; i < grain.length; i++) {
    // Most of the water is silent.
    quiet[i] = Math.max(0, 26 * (random() + random() + random()) - 34);
    grain[i] = 0.75 + 0.5 * random();
  }
  const ring = Float32Array.from({ length: 80 }, (_, k) => 3600 * Math.exp(-(k * SAMPLE) / RING_DEPTH));

  return (ping, { depth, hardness, weed, snag }, fish) => {
    const from = Math.floor(random() * TABLE);
    for (let k = 0; k < SAMPLES; k++) ping[k] = quiet[from + k];

    const add = (first: number, last: number, strength: (k: number) => number) => {
      for (let k = Math.max(0, first); k < Math.min(SAMPLES, last); k++) {
        ping[k] = Math.min(LOUDEST, ping[k] + strength(k) * grain[from + k]);
      }
    };
    add(0, ring.length, (k) => ring[k]);

    const bottom = Math.round(depth / SAMPLE);
    // Weed and snags are ragged: some pings see them lower.
    const rising = (height: number) => Math.round((height * (0.4 + 0.48 * grain[from])) / SAMPLE);
    if (weed > 0.05) add(bottom - rising(WEED_HEIGHT * (0.4 + 0.6 * weed)), bottom - 3, () => 320 * weed);
    const crown = bottom - rising(snag);
    add(crown, bottom, (k) => (WOOD * Math.min(1, 0.4 + (k - crown) / 20)) / grain[from + k]);
    // Gravel throws back a short sharp echo; into silt the sound sinks and trails.
    const peak = 1300 + 2100 * hardness;
    const trail = (0.035 + 0.2 * (1 - hardness) ** 1.5) / SAMPLE;
    addBottom(add, bottom, peak, trail);
    addBottom(add, 2 * bottom, peak * (0.006 + 0.2 * hardness * hardness), 1.5 * trail);

    if (fish) {
      const middle = Math.round(fish.depth / SAMPLE);
      add(middle - FISH_LENGTH, middle + FISH_LENGTH + 1, (k) => {
        // One body gives one smooth echo, without the grain.
        return (fish.strength * (1 - Math.abs(k - middle) / (FISH_LENGTH + 1))) / grain[from + k];
      });
    }
  };
}

/** An echo that rises within a few samples before `at` and dies away after it. */
function addBottom(
  add: (first: number, last: number, strength: (k: number) => number) => void,
  at: number,
  peak: number,
  trail: number,
): void {
  add(at - 4, at, (k) => (peak * (k - at + 5)) / 5);
  add(at, at + Math.ceil(5 * trail), (k) => peak * Math.exp((at - k) / trail));
}

/** Something that the boat passed over: when it was right below, and how deep its top lies. */
export interface Passed {
  t: number;
  depth: number;
}

/** A fish stays under the boat for a few pings; its echo draws a flat arc. Each is noted in `passed`. */
export function fishSchool(
  random: Random,
  interval: number,
  passed: Passed[],
): (t: number, depth: number) => Fish | null {
  let left = 0;
  let length = 0;
  let depth = 0;
  let strength = 0;
  return (t, bottom) => {
    if (!left) {
      if (bottom < 1.6 || random() > 0.006) return null;
      length = 5 + Math.floor(random() * 12);
      left = length;
      depth = 1.1 + random() * (bottom - 1.6);
      strength = 250 + 900 * random() ** 2;
      passed.push({ t: t + (length / 2 - 1) * interval, depth });
    }
    left--;
    const beside = (2 * left) / length - 1;
    return { depth: depth + 0.08 * beside * beside, strength: strength * (1 - 0.4 * beside * beside) };
  };
}
