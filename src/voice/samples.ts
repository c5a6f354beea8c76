/** Prepares the microphone's blocks of samples for the recognisers. */

import { SR } from "./keywords";

/** Samples of a block. */
export const BLOCK = 4096;

/** The loudest of every eighth sample, three times as loud, from 0 to 1. */
export function levelOf(block: Float32Array): number {
  let peak = 0;
  for (let i = 0; i < block.length; i += 8) peak = Math.max(peak, Math.abs(block[i]));
  return Math.min(1, 3 * peak);
}

/** The block at 16 kHz: each sample is the mean of those that it stands for. */
export function resample(block: Float32Array, sampleRate: number): Float32Array {
  const step = sampleRate / SR;
  const samples = new Float32Array(Math.floor(block.length / step));
  for (let j = 0; j < samples.length; j++) {
    const from = Math.floor(j * step);
    const to = Math.max(from + 1, Math.floor((j + 1) * step));
    let sum = 0;
    for (let i = from; i < to; i++) sum += block[i];
    samples[j] = sum / (to - from);
  }
  return samples;
}
