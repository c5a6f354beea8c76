/** Words on their way to a worker: one array in place of thousands. */

import type { Utterance } from "./keywords";

/** Numbers a frame. */
const WIDTH = 9;

export interface PackedWords {
  values: Float32Array<ArrayBuffer>;
  /** Frames of each word. */
  lengths: number[];
}

export function packWords(words: readonly Utterance[]): PackedWords {
  const lengths = words.map(({ length }) => length);
  const values = new Float32Array(WIDTH * lengths.reduce((sum, length) => sum + length, 0));
  let at = 0;
  for (const word of words) {
    for (const vector of word) for (let k = 0; k < WIDTH; k++) values[at++] = vector[k];
  }
  return { values, lengths };
}

export function unpackWords({ values, lengths }: PackedWords): Float32Array[][] {
  let at = 0;
  return lengths.map((length) =>
    Array.from({ length }, () => {
      at += WIDTH;
      return values.subarray(at - WIDTH, at);
    }),
  );
}
