/** Cuts the sound of the microphone into pictures of a second each. */

import { SR } from "./keywords";
import { BINS, MOMENTS, PICTURE, SPAN, STEP, writeMoment } from "./spectrogram";

/** The pictures of a stream: each begins in the middle of the one before it. */
export class PictureStream {
  private rest = new Float32Array(0);
  private moments = new Uint8ClampedArray(PICTURE);
  private filled = 0;

  constructor(private seen: (picture: Uint8ClampedArray) => void) {}

  push(samples: Float32Array): void {
    const sound = new Float32Array(this.rest.length + samples.length);
    sound.set(this.rest);
    sound.set(samples, this.rest.length);
    let at = 0;
    for (; at + SPAN <= sound.length; at += STEP) {
      writeMoment(sound, at, this.moments, this.filled * BINS);
      if (++this.filled < MOMENTS) continue;
      this.seen(this.moments.slice());
      this.filled = MOMENTS >> 1;
      this.moments.copyWithin(0, (MOMENTS - this.filled) * BINS);
    }
    this.rest = sound.slice(at);
  }

  /** Forgets the sound so far: what follows doesn't join onto it. */
  drop(): void {
    this.rest = new Float32Array(0);
    this.filled = 0;
  }
}

const SLICE = SR / 100;
const SECOND = (MOMENTS - 1) * STEP + SPAN;

/** The second of a recording in which most was said. */
export function pictureOfWord(sound: Float32Array): Uint8ClampedArray {
  const start = Math.max(0, Math.min(sound.length - SECOND, Math.round(middleOf(sound) - SECOND / 2)));
  const picture = new Uint8ClampedArray(PICTURE);
  for (let k = 0; k < MOMENTS; k++) writeMoment(sound, start + k * STEP, picture, k * BINS);
  return picture;
}

/** Centre of the speech: each slice weighs as much as it is louder than the median. */
function middleOf(sound: Float32Array): number {
  const energies = Float64Array.from({ length: Math.floor(sound.length / SLICE) }, (_, slice) => {
    let sum = 0;
    for (let i = slice * SLICE; i < (slice + 1) * SLICE; i++) sum += (sound[i] - (sound[i - 1] ?? 0)) ** 2;
    return sum;
  });
  const noise = energies.toSorted()[energies.length >> 1];
  let weight = 1e-12;
  let moment = (weight * sound.length) / 2;
  for (const [slice, energy] of energies.entries()) {
    const loud = Math.sqrt(Math.max(0, energy - 2 * noise));
    weight += loud;
    moment += loud * (slice + 0.5) * SLICE;
  }
  return moment / weight;
}
