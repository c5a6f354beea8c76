/** The notes of the boat's sounds. */

export interface Note {
  /** Frequency in Hz, and the one to which it glides. */
  f: number;
  to?: number;
  /** Length of the glide in s, when it isn't the note's. */
  glide?: number;
  /** Start and length in s, loudness from 0 to 1. */
  at?: number;
  s: number;
  gain: number;
  wave?: OscillatorType;
}

/** Notes that differ only in pitch, start and length. */
const strokes = (list: [f: number, at: number, s: number][], gain: number, wave?: OscillatorType): Note[] =>
  list.map(([f, at, s]) => ({ f, at, s, gain, wave }));

/** A chime: the tone itself and two overtones that fade sooner. */
const chime = (f: number, at: number, length: number): Note[] => [
  { f, at, s: length + 0.05, gain: 0.27 },
  { f: 2.76 * f, at, s: length / 2.2 + 0.05, gain: 0.27 * 0.22 },
  { f: 5.4 * f, at, s: length / 2.2 + 0.05, gain: 0.27 * 0.06 },
];

/** In the order in which they are offered. The keys are stored in settings. */
export const sounds = {
  old: strokes(
    [
      [880, 0, 0.22],
      [1175, 0.25, 0.22],
      [1568, 0.5, 0.22],
    ],
    0.3,
    "square",
  ),
  oldhome: [...chime(1175, 0, 0.42), ...chime(1568, 0.11, 0.42), ...chime(2093, 0.22, 0.9)],
  soft: strokes(
    [
      [587, 0, 0.45],
      [784, 0.14, 0.45],
    ],
    0.16,
  ),
  down: strokes(
    [
      [659, 0, 0.7],
      [523, 0.2, 0.7],
    ],
    0.16,
  ),
  rise: strokes(
    [
      [523, 0, 0.5],
      [784, 0.18, 0.7],
    ],
    0.16,
  ),
  bell: [
    { f: 880, s: 1.1, gain: 0.16 },
    { f: 1760, s: 0.5, gain: 0.04 },
  ],
  gong: [
    { f: 196, s: 2, gain: 0.22 },
    { f: 196 * 2.76, s: 0.9, gain: 0.05 },
    { f: 196 * 5.4, s: 0.4, gain: 0.02 },
  ],
  drop: [{ f: 1100, to: 520, s: 0.28, gain: 0.22 }],
  ping: [{ f: 1250, to: 1180, s: 1, gain: 0.18 }],
  marimba: strokes(
    [
      [523, 0, 0.25],
      [659, 0.12, 0.25],
      [784, 0.24, 0.4],
    ],
    0.2,
    "triangle",
  ),
  xylo: strokes(
    [
      [1047, 0, 0.18],
      [1319, 0.1, 0.18],
      [1568, 0.2, 0.3],
    ],
    0.18,
    "triangle",
  ),
  harp: strokes(
    [
      [523, 0, 0.8],
      [659, 0.1, 0.8],
      [784, 0.2, 0.8],
      [1047, 0.3, 0.8],
    ],
    0.14,
  ),
  coin: strokes(
    [
      [988, 0, 0.1],
      [1319, 0.09, 0.5],
    ],
    0.16,
    "square",
  ),
  wood: [{ f: 420, to: 210, s: 0.12, gain: 0.3, wave: "triangle" }],
  low: [{ f: 220, to: 200, s: 0.6, gain: 0.28 }],
  fanfare: [
    ...strokes(
      [
        [523, 0, 0.18],
        [523, 0.2, 0.18],
        [659, 0.4, 0.18],
      ],
      0.18,
      "triangle",
    ),
    { f: 784, at: 0.6, s: 0.6, gain: 0.2, wave: "triangle" },
  ],
  off: [],
} satisfies Record<string, Note[]>;

export type SoundKey = keyof typeof sounds;
export const soundKeys = Object.keys(sounds) as SoundKey[];
