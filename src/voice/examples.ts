/** The sounds that the neural recogniser learns from, by label: the angler's words, and the noise at the water. */

import { BINS, MOMENTS, PICTURE } from "./spectrogram";

export const NOISE = "_background_noise_";
/** Label of sounds that are none of the words: never acted on. */
export const UNKNOWN = "_unknown_";

/** How often a training goes through all examples. */
export const EPOCHS = 35;

/** The pictures of each label, the oldest first. */
export type Examples = Map<string, Uint8ClampedArray[]>;

/** Packs the examples into one buffer: the length of the list of labels, the list, the pictures. */
export function packExamples(examples: Examples): Uint8Array<ArrayBuffer> {
  const list = [...examples].map(([label, { length }]) => [label, length]);
  const head = new TextEncoder().encode(JSON.stringify(list));
  const pictures = [...examples.values()].flat();
  const packed = new Uint8Array(4 + head.length + pictures.length * PICTURE);
  new DataView(packed.buffer).setUint32(0, head.length);
  packed.set(head, 4);
  for (const [i, picture] of pictures.entries()) packed.set(picture, 4 + head.length + i * PICTURE);
  return packed;
}

/** Throws when the buffer is damaged. */
export function unpackExamples(packed: Uint8Array): Examples {
  const length = new DataView(packed.buffer, packed.byteOffset).getUint32(0);
  const list: [string, number][] = JSON.parse(new TextDecoder().decode(packed.subarray(4, 4 + length)));
  let at = 4 + length;
  const take = () => {
    at += PICTURE;
    return Uint8ClampedArray.from(packed.subarray(at - PICTURE, at));
  };
  const examples = new Map(list.map(([label, count]) => [label, Array.from({ length: count }, take)]));
  if (at !== packed.length) throw new Error("The stored examples are damaged.");
  return examples;
}

/** Moments by which a word may come earlier or later: it is heard in windows that overlap by half. */
const SHIFTS = [-11, -6, 0, 6, 11];

/**
 * Multiplies the examples for a training: each word is shifted in time, and mixed with the recorded noise. Words that are
 * played backwards, cut in half or joined from two halves stand for everything that isn't a command.
 */
export function vary(examples: Examples): Examples {
  const noises = examples.get(NOISE) ?? [];
  const words = [...examples].filter(([label]) => label !== NOISE);
  const varied: Examples = new Map(
    words.map(([label, pictures]) => [
      label,
      pictures.flatMap((picture, i) =>
        SHIFTS.map((shift, k) => {
          const moved = shifted(picture, shift);
          return k % 2 && noises.length ? through(moved, noises[(i + k) % noises.length]) : moved;
        }),
      ),
    ]),
  );
  varied.set(
    NOISE,
    noises.flatMap((picture) => [-14, 0, 14].map((shift) => shifted(picture, shift))),
  );
  const all = words.flatMap(([, pictures]) => pictures);
  varied.set(
    UNKNOWN,
    all.flatMap((picture, i) => [
      backwards(picture),
      joined(picture, all[(i * 7 + 13) % all.length]),
      silenced(picture, HALF, MOMENTS),
      silenced(picture, 1, HALF),
    ]),
  );
  return varied;
}

const HALF = MOMENTS >> 1;

/** Shifts a picture in time; what leaves it at one end comes in at the other. */
function shifted(picture: Uint8ClampedArray, moments: number): Uint8ClampedArray {
  const cut = (((moments % MOMENTS) + MOMENTS) % MOMENTS) * BINS;
  const result = new Uint8ClampedArray(PICTURE);
  result.set(picture.subarray(0, PICTURE - cut), cut);
  result.set(picture.subarray(PICTURE - cut));
  return result;
}

/** Of two sounds at once, the louder one is heard at each frequency. */
const through = (picture: Uint8ClampedArray, noise: Uint8ClampedArray) =>
  picture.map((value, i) => Math.max(value, noise[i]));

function backwards(picture: Uint8ClampedArray): Uint8ClampedArray {
  const result = new Uint8ClampedArray(PICTURE);
  for (let k = 0; k < MOMENTS; k++) {
    result.set(picture.subarray(k * BINS, (k + 1) * BINS), (MOMENTS - 1 - k) * BINS);
  }
  return result;
}

function joined(first: Uint8ClampedArray, second: Uint8ClampedArray): Uint8ClampedArray {
  const result = first.slice();
  result.set(second.subarray(HALF * BINS), HALF * BINS);
  return result;
}

/** Silences these moments, with the picture's first one: the word hasn't begun there. */
function silenced(picture: Uint8ClampedArray, from: number, to: number): Uint8ClampedArray {
  const result = picture.slice();
  for (let k = from; k < to; k++) result.copyWithin(k * BINS, 0, BINS);
  return result;
}
