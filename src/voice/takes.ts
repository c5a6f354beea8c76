/** The recorded takes of a word, as they are stored and compared. */

/** Rows of the recogniser's cosine transform; the first one, the loudness, is left out. */
export const NC = 13;
/** Coefficients of a frame that are compared, besides its energy. */
export const COMPARED = 8;

/** The compared numbers of a word: nine for each 10 ms. Takes are stored as plain lists. */
export type Utterance = readonly ArrayLike<number>[];

/** Takes that an earlier version stored hold twelve coefficients a frame. */
export const fix = (take: Utterance): Float32Array[] =>
  take.map((vector) =>
    vector.length === NC
      ? Float32Array.of(...Array.from(vector).slice(0, COMPARED), vector[NC - 1])
      : Float32Array.from(vector),
  );
