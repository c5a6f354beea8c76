/**
 * Speaks the words that the base model learns, in many voices, rooms and noises, and writes their pictures and labels for
 * train.py: for each example the number of its word in two bytes, then 56 moments of 232 frequencies, a byte each.
 */

import { appendFileSync, writeFileSync } from "node:fs";
import { BINS, SPAN, STEP, writeMoment } from "../../src/voice/spectrogram";
import { dice, inRoom, loudness, type Noise, noise, RATE, speak } from "../../test/sounds";
import { LANGUAGES, VARIANTS, WORDS } from "./vocabulary";

/** Every voice says every word so many times, and each of them is heard in so many rooms and noises. */
const SAID = 2;
const HEARD = 3;
const MOMENTS = 56;
const LENGTH = (MOMENTS - 1) * STEP + SPAN;
/** Labels: nobody speaks, and the first word of the vocabulary. */
const [NOBODY, FIRST_WORD] = [0, 1];

const [folder, part, parts] = process.argv.slice(2);
let random = dice(1);
const between = (low: number, high: number) => low + (high - low) * random();
const oneOf = <T>(list: readonly T[]) => list[Math.floor(random() * list.length)];

const noises = (["calm", "wind", "water"] as Noise[]).map((kind) => noise(kind, 120));
const names = Object.values(WORDS).flat();

writeFileSync(`${folder}/vocabulary.json`, JSON.stringify(WORDS));
// In a mixed order, so that a part of them is as good as any other.
const voices = VARIANTS.flatMap((variant) =>
  LANGUAGES.map((language) => ({ variant, language, turn: random() })),
);
voices.sort((a, b) => a.turn - b.turn);
random = dice(2 + Number(part));
for (const { variant, language } of voices.filter((_, i) => i % Number(parts) === Number(part))) {
  const words = WORDS[language.slice(0, 2)];
  const sayings = Array.from({ length: SAID * words.length }, (_, i) => ({
    text: words[i % words.length] + oneOf([".", "!", "?", "."]),
    speed: between(75, 135),
    pitch: between(-25, 25),
  }));
  const spoken = speak(`${language}+${variant}`, sayings);
  const chatter = join(spoken);
  for (const [i, word] of spoken.entries()) {
    const label = FIRST_WORD + names.indexOf(words[i % words.length]);
    for (let time = 0; time < HEARD; time++) write(word, label, chatter);
  }
  for (let i = 0; i < 12; i++) write(new Float32Array(RATE / 2), NOBODY, chatter);
}

function join(words: Float32Array[]): Float32Array {
  const all = new Float32Array(words.reduce((sum, { length }) => sum + length, 0));
  let at = 0;
  for (const word of words) {
    all.set(word, at);
    at += word.length;
  }
  return all;
}

function write(word: Float32Array, label: number, chatter: Float32Array): void {
  const sound = new Float32Array(LENGTH);
  const heard = inRoom(word, random);
  const level = loudness(word) || 0.05;
  // The word lies in the middle; train.py cuts a second out around it.
  const start = Math.round((LENGTH - heard.length) / 2);
  for (let i = 0; i < heard.length; i++) if (sound[start + i] !== undefined) sound[start + i] = heard[i];
  const talks = random() < 0.15;
  const background = talks ? chatter : oneOf(noises);
  const loud = level * 10 ** (-between(talks ? 8 : 3, 40) / 20) * (talks ? 1 / (loudness(chatter) || 1) : 1);
  const from = Math.floor(random() * background.length);
  const hiss = noises[0];
  for (let i = 0; i < LENGTH; i++) {
    sound[i] +=
      loud * background[(from + i) % background.length] + 0.01 * level * hiss[(from + i) % hiss.length];
  }

  const bytes = new Uint8ClampedArray(2 + MOMENTS * BINS);
  bytes[0] = label & 255;
  bytes[1] = label >> 8;
  for (let k = 0; k < MOMENTS; k++) writeMoment(sound, k * STEP, bytes, 2 + k * BINS);
  appendFileSync(`${folder}/windows-${part}.bin`, new Uint8Array(bytes.buffer));
}
