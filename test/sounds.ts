/** Spoken words and the noises of a shore, made with espeak-ng and sox. All sound has 16,000 samples a second. */

import { spawnSync } from "node:child_process";

export const RATE = 16000;
const SPOKEN_RATE = 22050;

export interface Saying {
  text: string;
  /** In percent of the voice's own. */
  speed: number;
  /** In percent above or below the voice's own. */
  pitch: number;
}

/** Quiet that parts two sayings, and the sound that is above it. */
const PAUSE = 0.35 * RATE;
const AUDIBLE = 4e-4;

/** Lets a voice of espeak-ng say each text on its own. */
export function speak(voice: string, sayings: readonly Saying[]): Float32Array[] {
  const spoken = sayings.map(
    ({ text, speed, pitch }) =>
      `<prosody rate="${Math.round(speed)}%" pitch="${pitch < 0 ? "" : "+"}${Math.round(pitch)}%">${text}</prosody><break time="900ms"/>`,
  );
  const wave = run(
    "espeak-ng",
    ["-m", "-v", voice, "--stdin", "--stdout"],
    `<speak>${spoken.join("")}</speak>`,
  );
  const plain = ["-t", "raw", "-e", "signed", "-b", "16", "-c", "1", "-r", `${SPOKEN_RATE}`, "-"];
  const words = parted(samplesOf(run("sox", [...plain, ...RAW], wave.subarray(44))));
  if (words.length !== sayings.length) {
    throw new Error(`${voice}: ${words.length} of ${sayings.length} sayings came out.`);
  }
  return words;
}

/** How sound comes out of sox, and goes into it. */
const RAW = ["-t", "raw", "-e", "float", "-b", "32", "-c", "1", "-r", `${RATE}`, "-"];

function parted(sound: Float32Array): Float32Array[] {
  const words: Float32Array[] = [];
  let first = -1;
  let last = 0;
  for (let i = 0; i < sound.length; i++) {
    if (Math.abs(sound[i]) < AUDIBLE) continue;
    if (first >= 0 && i - last > PAUSE) {
      words.push(sound.slice(first, last + 1));
      first = -1;
    }
    if (first < 0) first = i;
    last = i;
  }
  if (first >= 0) words.push(sound.slice(first, last + 1));
  return words;
}

const NOISES = {
  /** A hiss of the microphone itself. */
  calm: ["pinknoise"],
  /** Rumble in gusts, and the reeds. */
  wind: ["brownnoise", "synth", "pinknoise", "mix", "tremolo", "0.4", "70", "lowpass", "900"],
  /** Waves against the bank. */
  water: ["pinknoise", "band", "900", "1400", "tremolo", "1.3", "60"],
};
export type Noise = keyof typeof NOISES;

/** Noise of an even mean loudness of 1. */
export function noise(kind: Noise, seconds: number): Float32Array {
  const sound = samplesOf(run("sox", ["-R", "-n", ...RAW, "synth", `${seconds}`, ...NOISES[kind]]));
  const level = loudness(sound);
  return sound.map((x) => x / level);
}

/** Writes a file that a browser takes for its microphone. */
export function writeMicrophone(path: string, sound: Float32Array): void {
  run("sox", [...RAW, "-b", "16", path], new Uint8Array(sound.buffer));
}

export function loudness(sound: Float32Array): number {
  let sum = 0;
  for (const x of sound) sum += x * x;
  return Math.sqrt(sum / sound.length);
}

/** The sound as it comes to the tablet: with a few echoes, through a microphone of its own colour. */
export function inRoom(sound: Float32Array, random: () => number): Float32Array {
  const between = (low: number, high: number) => low + (high - low) * random();
  const size = between(0.002, 0.04) * RATE;
  const result = new Float32Array(sound.length + Math.ceil(7 * size));
  result.set(sound);
  for (let echo = 0; echo < 6; echo++) {
    const after = Math.round(size * (echo + random()));
    const loud = between(-0.5, 0.5) * 0.6 ** echo;
    for (let i = 0; i < sound.length; i++) result[i + after] += loud * sound[i];
  }
  const tilt = between(-0.5, 0.5);
  for (let i = result.length - 1; i > 0; i--) result[i] += tilt * result[i - 1];
  return result;
}

/** Figures between 0 and 1 that are the same in every run. */
export function dice(seed: number): () => number {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

function samplesOf(bytes: Buffer): Float32Array {
  const whole = bytes.length - (bytes.length % 4);
  return new Float32Array(Uint8Array.from(bytes.subarray(0, whole)).buffer);
}

function run(program: string, words: string[], input?: string | Uint8Array): Buffer {
  const { stdout, stderr, status } = spawnSync(program, words, { input, maxBuffer: 2e9 });
  if (status !== 0) throw new Error(`${program}: ${stderr}`);
  return stdout;
}
