/** Turns a ping into its column of the picture, without the water's noise and steady from ping to ping. */

import { medianOf } from "../scan/order";
import { RAW_SAMPLE_M, RAW_SAMPLE_OFFSET } from "./feed";

export const ECHO_BINS = 512;

export type Ping = Float32Array | Uint16Array;

/** Noise floor and gain by the beam's width in degrees: a wide beam hears more of the water beside the target. */
const beams: Record<number, { floor: number; gain: number }> = {
  47: { floor: 0.16, gain: 0.9 },
  20: { floor: 0.1, gain: 1 },
  7: { floor: 0.05, gain: 1.18 },
};
const OTHER_BEAM = beams[20];

/** Echoes are scaled by the strongest one so far, which fades by this factor with each ping. */
const PEAK_DECAY = 0.98;

/** Noise is measured between this depth and this height above the bottom, in metres. */
const NOISE_FROM = 0.4;
const NOISE_ABOVE_BOTTOM = 0.25;
const NOISE_PARTS = 6;
const FEWEST_NOISE_SAMPLES = 49;
/** An echo counts when it is so many times as strong as the noise; half of that threshold is subtracted. */
const ABOVE_NOISE = 1.6;

/** Weight of a new ping in its column; the rest is the column before it. */
const FRESH = 0.8;
const SHARPENING = 0.6;

/** Three neighbouring bins with a greater sum may be the bottom. */
const BOTTOM = 330;
const BOTTOM_FROM = 0.3;

export const sampleAt = (depth: number) => Math.round(depth / RAW_SAMPLE_M + RAW_SAMPLE_OFFSET);

/** Metres that a ping of so many samples covers. */
export const rangeOf = (samples: number) => Math.max(1, (samples - RAW_SAMPLE_OFFSET) * RAW_SAMPLE_M);

export class ColumnMaker {
  private peak = 1;
  /** The noise as a line over the samples; null until it was measured. */
  private noise: { intercept: number; slope: number } | null = null;
  private last: Uint8Array | null = null;
  private values = new Float64Array(ECHO_BINS);
  private scratch = new Float64Array(2400);

  /** Forgets the strongest echo of the last measurement. */
  begin(): void {
    this.peak = 1;
  }

  /** `depth` by the boat's figures, NaN when unknown. */
  make(ping: Ping, depth: number, beam: number): Uint8Array<ArrayBuffer> {
    let strongest = 0;
    for (let i = 0; i < ping.length; i++) if (ping[i] > strongest) strongest = ping[i];
    this.peak = Math.max(strongest, PEAK_DECAY * this.peak);
    const measured = this.measureNoise(ping, depth);
    this.fillBins(ping, beam, measured);
    this.smoothOverTime();
    return this.sharpen();
  }

  /** A line through the medians of six parts of the water; false when there is too little water. */
  private measureNoise(ping: Ping, depth: number): boolean {
    const from = sampleAt(NOISE_FROM);
    const to = depth > 0 ? Math.min(ping.length, sampleAt(depth - NOISE_ABOVE_BOTTOM)) : 0;
    const length = to - from;
    if (length < FEWEST_NOISE_SAMPLES) return false;
    if (this.scratch.length < ping.length) this.scratch = new Float64Array(ping.length);
    const { scratch } = this;
    for (let i = from; i < to; i++) scratch[i] = ping[i];

    let [sumX, sumY, sumXX, sumXY] = [0, 0, 0, 0];
    for (let part = 0; part < NOISE_PARTS; part++) {
      const start = from + Math.floor((length * part) / NOISE_PARTS);
      const end = from + Math.floor((length * (part + 1)) / NOISE_PARTS);
      const x = (start + end) / 2 - from;
      const y = medianOf(scratch, start, end);
      sumX += x;
      sumY += y;
      sumXX += x * x;
      sumXY += x * y;
    }
    const spread = sumXX - (sumX * sumX) / NOISE_PARTS;
    const slope = spread ? (sumXY - (sumX * sumY) / NOISE_PARTS) / spread : 0;
    const intercept = sumY / NOISE_PARTS - slope * (sumX / NOISE_PARTS + from);
    const { noise } = this;
    if (noise) {
      noise.intercept = 0.8 * noise.intercept + 0.2 * intercept;
      noise.slope = 0.8 * noise.slope + 0.2 * slope;
    } else this.noise = { intercept, slope };
    return true;
  }

  private fillBins(ping: Ping, beam: number, measured: boolean): void {
    const { values, peak } = this;
    const { floor, gain } = beams[beam] ?? OTHER_BEAM;
    const { intercept, slope } = (measured && this.noise) || { intercept: 0, slope: 0 };
    const reference = peak || 1;
    const half = floor / 2;
    const scale = 255 / (1 - half);
    const perBin = rangeOf(ping.length) / ECHO_BINS / RAW_SAMPLE_M;
    for (let bin = 0; bin < ECHO_BINS; bin++) {
      // Here and below, `Math.trunc(x + 0.5)` takes half the time of `Math.round(x)`.
      const sample = Math.trunc((bin + 0.5) * perBin + RAW_SAMPLE_OFFSET + 0.5);
      const amplitude = sample < ping.length ? ping[sample] : 0;
      // Bubbles near the surface tilt the noise line, which may then fall below zero farther down. Subtracting a negative
      // threshold would add an echo that isn't there, in shallow water a stronger one than the bottom's.
      const threshold = Math.max(0, ABOVE_NOISE * (intercept + slope * sample));
      const echo = amplitude > threshold ? amplitude - 0.5 * threshold : 0;
      const value = Math.min(1, Math.sqrt(echo / reference) * gain);
      values[bin] = value < half ? 0 : Math.trunc((value - half) * scale + 0.5);
    }
  }

  private smoothOverTime(): void {
    const { values } = this;
    if (this.last) {
      const { last } = this;
      for (let bin = 0; bin < ECHO_BINS; bin++) values[bin] = FRESH * values[bin] + (1 - FRESH) * last[bin];
    } else this.last = new Uint8Array(ECHO_BINS);
    this.last.set(values);
  }

  private sharpen(): Uint8Array<ArrayBuffer> {
    const { values } = this;
    const column = new Uint8Array(ECHO_BINS);
    for (let bin = 0; bin < ECHO_BINS; bin++) {
      const value = values[bin];
      const above = bin > 1 ? values[bin - 2] : values[0];
      const below = bin < ECHO_BINS - 2 ? values[bin + 2] : values[ECHO_BINS - 1];
      const sharp = value + SHARPENING * (value - (above + below) / 2);
      column[bin] = Math.min(255, Math.max(0, sharp));
    }
    return column;
  }
}

/** Depth at which the strongest echo of a column begins; NaN when none is strong enough. */
export function echoBottom(column: Uint8Array, range: number): number {
  const from = Math.floor((BOTTOM_FROM / range) * ECHO_BINS);
  let strongest = BOTTOM;
  let edge = 0;
  for (let bin = Math.max(1, from); bin < ECHO_BINS - 1; bin++) {
    const sum = column[bin - 1] + column[bin] + column[bin + 1];
    if (sum <= strongest) continue;
    strongest = sum;
    edge = bin;
  }
  if (!edge) return Number.NaN;
  while (edge > from && 3 * column[edge - 1] >= strongest / 2) edge--;
  return ((edge + 0.5) / ECHO_BINS) * range;
}
