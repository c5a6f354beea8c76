/** Pings of a made-up water for the tests and benchmarks of the live sonar: noise, bubbles, a layer, weed, and fish that pass. */

import { between, type Random, randomFrom } from "../../sample/random";
import { sampleAt } from "./column";
import { RAW_SAMPLE_M } from "./feed";

/** Lengths in metres, speed in m/s. */
export interface Water {
  depth?: number;
  samples?: number;
  pingsPerSecond?: number;
  speed?: number;
  beam?: number;
  /** Mean amplitude of the noise; the bottom has some 4000. */
  noise?: number;
  /** Greatest height of the weed. */
  weed?: number;
  /** Where warm water lies on cold, 0 for nowhere. */
  layer?: number;
  seed?: number;
}

/** Passes below the boat at a moment, in seconds. */
export interface Passing {
  at: number;
  depth: number;
  strength: number;
}

/** Height of a leaf of the weed, or of a hole in it. */
const LEAF = 0.06;

const dice = randomFrom(1);
/** Noise of mean 1; each ping takes another stretch of it. */
const NOISE = 1 << 15;
const noise = Float32Array.from({ length: 2 * NOISE }, () => -Math.log(1 - dice()));

export class TestWater {
  readonly ping: Float32Array;
  private readonly water: Required<Water>;
  private readonly random: Random;
  private pings = 0;

  constructor(
    water: Water = {},
    private readonly fish: readonly Passing[] = [],
  ) {
    const usual = {
      depth: 3,
      samples: 1000,
      pingsPerSecond: 10,
      speed: 0.8,
      beam: 47,
      noise: 60,
      weed: 0,
      layer: 0,
    };
    this.water = { ...usual, seed: 1, ...water };
    this.random = randomFrom(this.water.seed);
    this.ping = new Float32Array(this.water.samples);
  }

  /** Time of the last ping, in seconds since the start. */
  get seconds(): number {
    return (this.pings - 1) / this.water.pingsPerSecond;
  }

  get depth(): number {
    return this.water.depth + 0.3 * Math.sin(this.seconds / 9);
  }

  /** The next ping, in the same array. */
  next(): Float32Array {
    const { ping, random, water } = this;
    this.pings++;
    // Now and then a motor disturbs a whole ping, or a spike comes from nowhere.
    const disturbed = random() < 0.01 ? 6 : 1;
    const from = Math.floor(random() * NOISE);
    for (let i = 0; i < ping.length; i++) ping[i] = disturbed * water.noise * noise[from + i];
    for (let spikes = 0; spikes < 2; spikes++) ping[Math.floor(random() * ping.length)] += 3000 * random();
    this.addBubbles();
    this.addLayer();
    this.addWeed();
    for (const fish of this.fish) this.addFish(fish);
    this.addBottom();
    return ping;
  }

  private add(depth: number, length: number, strength: number): void {
    const from = sampleAt(depth);
    const to = Math.min(this.ping.length, from + Math.max(1, Math.round(length / RAW_SAMPLE_M)));
    for (let i = Math.max(0, from); i < to; i++) this.ping[i] += strength;
  }

  private addBubbles(): void {
    const reach = 0.35 + 0.25 * this.patch(0.7, 0) + 0.1 * this.random();
    for (let depth = 0; depth < reach; depth += 0.03) this.add(depth, 0.03, 2500 * this.random());
  }

  private addLayer(): void {
    const { layer } = this.water;
    for (let k = 0; layer && k < 12; k++) {
      this.add(layer + 0.4 * (this.random() - 0.5), 0.02, 900 * this.random() ** 2);
    }
  }

  /** Strands stay where they grow: while the boat passes, the same ones show from ping to ping, and the same holes. */
  private addWeed(): void {
    const height = this.water.weed * this.patch(2, 1);
    for (let up = 0; up < height; up += LEAF) {
      const leaf = this.patch(0.4, 2 + Math.round(up / LEAF));
      if (leaf > 0.3) this.add(this.depth - up - LEAF, LEAF, 2000 * leaf * between(this.random, 0.5, 1));
    }
  }

  private addBottom(): void {
    const from = sampleAt(this.depth);
    for (let i = from; i < this.ping.length; i++) {
      this.ping[i] += 3600 * Math.exp(-(i - from) / 14) * between(this.random, 0.8, 1);
    }
  }

  /** A fish beside the boat is farther away, and its echo weaker. */
  private addFish({ at, depth, strength }: Passing): void {
    const { speed, beam } = this.water;
    const away = Math.abs(this.seconds - at) * speed;
    const reach = depth * Math.tan((beam * Math.PI) / 360);
    if (away > reach) return;
    const echo = strength * (1 - 0.7 * (away / reach) ** 2) * between(this.random, 0.8, 1);
    this.add(Math.hypot(away, depth), 0.06, echo);
  }

  /** A value from 0 to 1 that changes as the boat goes on, over so many metres. */
  private patch(length: number, row: number): number {
    const along = (this.seconds * this.water.speed) / length;
    const at = Math.floor(along);
    const part = along - at;
    const value = (i: number) => randomFrom(1000 * i + row + 77 * this.water.seed)();
    return (1 - part) * value(at) + part * value(at + 1);
  }
}

const base64 = (bytes: Iterable<number>) => btoa(String.fromCharCode(...bytes));

/** The packet of an 8-bit column. */
export const columnPacket = (levels: readonly number[]) =>
  base64([levels.length & 255, levels.length >> 8, ...levels]);

const GROUP = 40;

/** The packet of a raw frame; each 40 samples take as many bits as the greatest of them needs. */
export const framePacket = (samples: readonly number[]) => base64(rawFrame(samples));

export function rawFrame(samples: readonly number[]): Uint8Array {
  const groups = Array.from({ length: samples.length / GROUP }, (_, i) =>
    samples.slice(i * GROUP, (i + 1) * GROUP),
  );
  const widths = groups.map((group) => 32 - Math.clz32(Math.max(...group)));
  const pairs = widths.flatMap((width, i) => (i % 2 ? [] : [(width << 4) | (widths[i + 1] ?? 0)]));
  const streams = groups.map((group, i) => {
    const bits = group.map((sample) =>
      sample
        .toString(2)
        .padStart(widths[i], "0")
        .slice(-widths[i] || 999),
    );
    const stream = widths[i] ? bits.map((text) => [...text].reverse().join("")).join("") : "";
    return (stream.match(/.{8}/g) ?? []).map((byte) => Number.parseInt([...byte].reverse().join(""), 2));
  });
  const head = new Uint8Array(41);
  head[0] = 0x16;
  head[35] = 1;
  head[38] = groups.length;
  head[40] = GROUP;
  return Uint8Array.from([...head, ...pairs, ...streams.flat()]);
}
