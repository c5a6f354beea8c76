/**
 * Makes a second of sound into the picture that the neural recogniser reads: 43 moments of 232 frequencies up to 7 kHz. Each
 * has a byte for its loudness, in steps of 0.6 dB.
 */

import { fft, im, NF, re } from "./keywords";

export const MOMENTS = 43;
export const BINS = 232;
export const PICTURE = MOMENTS * BINS;
/** Samples from one moment to the next: a second has 43. */
export const STEP = 372;
/** Samples that a moment needs. */
export const SPAN = NF;

/** Natural logarithms of the power that the lowest and the highest byte stand for. */
const [LOWEST, HIGHEST] = [-21, 12];
const SCALE = 255 / (HIGHEST - LOWEST);
/** Sound this many steps below the loudest counts as silence. A difference of 12 in the logarithm is 52 dB. */
const DEPTH = 12 * SCALE;

const taper = Float32Array.from({ length: NF }, (_, n) => 0.5 - 0.5 * Math.cos((2 * Math.PI * n) / NF));

/** Writes the moment that begins at `offset`. */
export function writeMoment(
  samples: Float32Array,
  offset: number,
  target: Uint8ClampedArray,
  at: number,
): void {
  for (let n = 0; n < NF; n++) re[n] = samples[offset + n] * taper[n];
  im.fill(0);
  fft();
  for (let bin = 0; bin < BINS; bin++) {
    const power = re[bin] * re[bin] + im[bin] * im[bin];
    target[at + bin] = SCALE * (Math.log(power + 1e-9) - LOWEST);
  }
}

/** Writes a picture as the network takes it, independent of how loud it was: mean 0, deviation 1. */
export function level(picture: Uint8ClampedArray, target: Float32Array): void {
  let most = 0;
  for (const value of picture) most = Math.max(most, value);
  let sum = 0;
  let squares = 0;
  for (let i = 0; i < PICTURE; i++) {
    const value = Math.max(picture[i], most - DEPTH);
    target[i] = value;
    sum += value;
    squares += value * value;
  }
  const mean = sum / PICTURE;
  const deviation = Math.sqrt(squares / PICTURE - mean * mean) || 1;
  for (let i = 0; i < PICTURE; i++) target[i] = (target[i] - mean) / deviation;
}
