/*
 * Feeds made-up sound to the segmenter and checks how many words come out and how long they are.
 * The sounds are joined from stretches of noise whose loudness stands for silence, wind or a
 * voice. `heard` pushes them in blocks and collects the lengths in frames, so the expected numbers
 * follow from the segmenter's usual options.
 */
import { expect, test } from "vitest";
import { HOP, type VoiceFrame } from "./keywords";
import { stream } from "./segmenter";

/** Noise of the given loudness for so many frames of 10 ms; the same at every run. */
function noise(frames: number, loudness: number): Float32Array {
  let state = 1;
  return Float32Array.from({ length: frames * HOP }, () => {
    // A fixed seed makes the noise repeatable. The state stays between 1 and 2147483646, which the
    // next line maps to between -1 and 1.
    state = (state * 48271) % 2147483647;
    return loudness * (state / 1073741824 - 1);
  });
}

const joined = (...parts: Float32Array[]) => Float32Array.from(parts.flatMap((part) => [...part]));

/** Lengths of the words that are heard in a sound, pushed in blocks. */
function heard(sound: Float32Array, block = sound.length, options = {}): number[] {
  const words: VoiceFrame[][] = [];
  const segmenter = stream((word) => words.push(word), options);
  for (let at = 0; at < sound.length; at += block) segmenter.push(sound.subarray(at, at + block));
  return words.map(({ length }) => length);
}

const QUIET = 0.001;
const VOICE = 0.1;
const word = joined(noise(60, QUIET), noise(40, VOICE), noise(40, QUIET));

test("a word is heard with a little of what was before and after, whatever the blocks", () => {
  const [length, ...others] = heard(word);
  expect(others).toEqual([]);
  // 40 frames of voice, 3 that it only reaches into, 10 before and 6 after.
  expect(length).toBe(59);
  for (const block of [1, 100, 1365]) expect(heard(word, block)).toEqual([length]);
});

// The click lasts a tenth of a frame, far below the 14 frames of the shortest word. The 300 frames
// exceed the limit of 150 + 26, where the segmenter gives up and learns the sound as noise.
test.each([
  ["a click", 60.625, 0.1],
  ["a burst at the very start", 1, 1],
  ["a word without an end", 60, 300],
])("%s is no word", (_, before, frames) => {
  expect(heard(joined(noise(before, QUIET), noise(frames, VOICE), noise(40, QUIET)))).toEqual([]);
});

// The pause of 32 frames is longer than the usual `hang` of 26 and splits the sound; with 40 it is
// bridged.
test("options replace only what they name", () => {
  const stutter = joined(
    noise(60, QUIET),
    noise(20, VOICE),
    noise(32, QUIET),
    noise(20, VOICE),
    noise(60, QUIET),
  );
  expect(heard(stutter).length).toBe(2);
  expect(heard(stutter, stutter.length, { hang: 40 }).length).toBe(1);
});

const WIND = 0.01;

// The risen wind first passes for a word without an end, so it needs its 200 frames to be
// relearned as noise. Zeros at the start are skipped, so there 20 frames are enough.
test.each([
  ["the wind rises: two seconds later", noise(100, QUIET), 200],
  ["a microphone brings nothing at first: at once", new Float32Array(4.4 * HOP), 20],
])("%s a word is heard", (_, before, frames) => {
  const later = joined(before, noise(frames, WIND), noise(40, VOICE), noise(40, WIND));
  expect(heard(later).length).toBe(1);
});
