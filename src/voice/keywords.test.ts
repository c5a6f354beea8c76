/*
 * Checks the keyword recogniser from the bottom up: the transform, the frames made from sound,
 * trimming and normalising, then the distance between words and the choice of a command. The first
 * tests use pure tones, the later ones words of constant numbers, whose distances can be worked
 * out by hand. `re` and `im` are buffers shared with the recogniser, and `fft` works in them, so a
 * test must fill both before it calls `fft`.
 */
import { expect, test } from "vitest";
import {
  calib,
  classify,
  dtw,
  fft,
  fix,
  frame,
  frames,
  im,
  norm,
  re,
  score,
  trim,
  type Utterance,
} from "./keywords";

/** A word whose frames all hold this one number. */
const word = (length: number, value = 0): Utterance => Array.from({ length }, () => [value]);
const loudness = (...e: number[]) => e.map((e) => ({ e }));
const tone = (hertz: number, samples: number) =>
  Float32Array.from({ length: samples }, (_, n) => Math.sin((2 * Math.PI * hertz * n) / 16000));

test("the transform finds a tone at its frequency", () => {
  // At 16000 samples a second, 512 samples put the results 31.25 Hz apart, so 1000 Hz falls
  // exactly on number 32. A tone of amplitude 1 gives half the samples there, 256, and next to
  // nothing elsewhere.
  re.set(tone(1000, 512));
  im.fill(0);
  fft();
  expect(Math.hypot(re[32], im[32])).toBeCloseTo(256, 1);
  expect(Math.hypot(re[40], im[40])).toBeLessThan(0.01);
});

test("a frame tells the loudness, and where in the spectrum the sound is", () => {
  const { e, m } = frame(tone(1000, 400), 0, null);
  // The mean square of a sine of amplitude 1 is 0.5; the 400 samples hold 25 whole periods.
  expect(e).toBeCloseTo(Math.log(0.5), 2);
  // The bands are 77 mel apart from 80 Hz on: the eleventh is nearest to 1 kHz.
  expect(m.indexOf(Math.max(...m))).toBe(10);
});

test("noise is taken out of the bands, but never all of a band", () => {
  const sound = tone(1000, 400);
  const plain = frame(sound, 0, null);
  const without = (noise: Float32Array) => frame(sound, 0, noise).c;
  // Noise in proportion to the bands changes them all by the same factor, so the shape of the
  // spectrum stays.
  expect(without(plain.m.map((band) => 0.5 * band))[0]).toBeCloseTo(plain.c[0], 3);
  // Twice the sound would leave less than nothing in each band; what is kept must still give
  // finite numbers.
  const all = without(plain.m.map((band) => 2 * band));
  expect(all.every(Number.isFinite)).toBe(true);
  expect(all[0]).toBeCloseTo(plain.c[0], 3);
});

// A frame takes 400 samples and the next begins 160 later, so the second needs 560.
test.each([
  [399, 0],
  [400, 1],
  [559, 1],
  [560, 2],
])("%i samples hold %i frames", (samples, count) => {
  const list = frames(new Float32Array(samples));
  expect(list.length).toBe(count);
  // Silence has no power, and its logarithm would be infinite; 1e-9 stands in for it.
  for (const { c, e } of list) expect([e, c.every(Number.isFinite)]).toEqual([Math.log(1e-9), true]);
});

// Loudness counts relative to the loudest frame: beside a 0, the frames at -7 are quiet and stay
// only as neighbours.
test.each([
  ["nothing", [], []],
  ["one frame", [-3], [-3]],
  ["a frame exactly 6.5 below is loud", [0, -6.5, -1, 0], [0, -6.5, -1, 0]],
  ["two frames stay on each side", [-9, -8, -7, 0, -7, -8, -9], [-8, -7, 0, -7, -8]],
  ["only the last one is loud", [-9, -9, -9, 0], [-9, -9, 0]],
])("trim: %s", (_, energies, kept) => {
  expect(trim(loudness(...energies))).toEqual(loudness(...kept));
});

test("a word is the same through another microphone, and said louder", () => {
  const of = (colour: number, loud: number) =>
    norm(
      [1, 2, 4, 5].map((x, i) => ({
        c: new Float32Array(12).fill(x + colour),
        e: loud - i,
        m: new Float32Array(26),
      })),
    );
  // Another microphone adds the same amount to a coefficient in all frames, and a louder voice
  // adds to all energies; both must cancel out.
  expect(of(0, 0)).toEqual(of(8, -5));
  // The last number is the loudness below the peak, times 0.7: 3 below gives -2.1.
  expect(of(0, 0).map((vector) => vector[8])).toEqual([0, -0.7, -1.4, -2.1].map(Math.fround));
  expect(norm([{ c: new Float32Array(12).fill(3), e: 1, m: new Float32Array(26) }])).toEqual([
    new Float32Array(9),
  ]);
});

test("takes of the first version lose what is no longer compared", () => {
  const old = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13];
  const plain = (take: Float32Array[]) => take.map((vector) => [...vector]);
  // Of 13 numbers the first eight and the last remain; a shorter vector passes unchanged.
  expect(plain(fix([old, [1, 2]]))).toEqual([
    [1, 2, 3, 4, 5, 6, 7, 8, 13],
    [1, 2],
  ]);
});

test("a word is stretched onto another one", () => {
  const rising = [[0], [1], [2], [3]];
  const slowly = [[0], [0], [1], [1], [2], [2], [3], [3]];
  expect(dtw(rising, rising)).toBe(0);
  expect(dtw(rising, slowly)).toBe(0);
  // For words of equal length and constant numbers the distance is half the difference: 0 and 4
  // give 2. The tests below count on this.
  expect(dtw(word(3), word(3, 4))).toBe(2);
  expect(dtw(rising, word(9, 1))).toBe(dtw(word(9, 1), rising));
  // An empty word is hugely far from everything, so it can't win as the nearest.
  expect(dtw([], rising)).toBe(1e9);
  // The stretching has a limit: the step can't be reached from so far away.
  const step = (at: number) => Array.from({ length: 50 }, (_, i) => [i < at ? 0 : 1]);
  // Steps 19 frames apart can still be matched, steps 40 apart can't.
  expect(dtw(step(5), step(24))).toBe(0);
  expect(dtw(step(5), step(45))).toBeGreaterThan(0);
});

test("a command's score and threshold come from its takes", () => {
  const takes = [word(4, 0), word(4, 2), word(4, 6)];
  // The takes are 0, 1 and 3 away. Of two takes the nearest counts alone; of three, the mean of
  // the two nearest, (0 + 1) / 2.
  expect(score(word(4), takes.slice(0, 2))).toBe(0);
  expect(score(word(4), takes)).toBe(0.5);
  expect(calib([])).toBe(0);
  expect(calib(takes.slice(0, 1))).toBe(0);
  // The threshold is 1.22 times the largest distance from a take to its nearest neighbour, here 1.
  expect(calib(takes.slice(0, 2))).toBeCloseTo(1.22);
  // The last take is 4 away from its nearest.
  expect(calib(takes)).toBeCloseTo(1.22 * 2);
});

const command = (id: string, value: number, thr = 1, takes = 2) => ({
  id,
  thr,
  tpls: Array.from({ length: takes }, () => word(50, value)),
});

// Half the value, times the strictness, must stay below the threshold of 1: 0.9 × 1.25 is too far,
// 1.1 × 0.8 is near enough. Two alike at 0.5 and 0.55 are both below it, yet neither is accepted.
test.each([
  ["one near enough", [command("a", 0.9 * 2)], 1, ["a", true]],
  ["one just too far", [command("a", 2)], 1, ["a", false]],
  ["too far for a stricter user", [command("a", 0.9 * 2)], 1.25, ["a", false]],
  ["near enough for a looser one", [command("a", 2.2)], 0.8, ["a", true]],
  ["two alike", [command("a", 1), command("b", 1.1)], 1, ["a", false]],
  ["the second one", [command("a", 1.5), command("b", 1)], 1, ["b", true]],
  ["a single take is none", [command("a", 0, 1, 1), command("b", 1)], 1, ["b", true]],
  ["not calibrated", [command("a", 0, 0)], 1, [undefined, undefined]],
])("of the commands: %s", (_, candidates, strictness, expected) => {
  const match = classify(word(50), candidates, strictness);
  expect([match?.id, match?.ok]).toEqual(expected);
});

// The limits are a factor of 1.6 from the shortest and the longest take: 40 / 1.6 is 25, and 60 ×
// 1.6 is 96.
test.each([
  [24, false],
  [25, true],
  [96, true],
  [97, false],
])("a word of %i frames is compared with takes of 40 and 60: %s", (length, compared) => {
  const candidate = { id: "a", thr: 1, tpls: [word(40), word(60)] };
  // All numbers are 0 and would match perfectly, so only the length can lead to null.
  expect(classify(word(length), [candidate], 1) !== null).toBe(compared);
});
