/**
 * The neural recogniser, as the whole room sees it: what it knows, what it is doing, and its settings. They stay on the
 * device, as the trained model does.
 */

import { asRecord, isNumber, readJson, writeJson } from "../base/store";
import type { VoiceCommand } from "./commands";

const KEY = "qlm-vn";

interface NeuralConfig {
  /** It replaces the keyword recogniser. */
  use: boolean;
  /** Least score of a word in percent. */
  thr: number;
  trained: boolean;
  /** What was recognised for certain becomes another example. */
  learn: boolean;
  /** Examples that the last training didn't know. */
  pending: number;
}

/** After every start the user switches it on himself. Unknown fields are kept. */
export function readNeuralConfig(): NeuralConfig {
  const stored = readJson(KEY, asRecord, {});
  return {
    ...stored,
    use: false,
    thr: isNumber(stored.thr) ? stored.thr : 80,
    trained: stored.trained === true,
    learn: stored.learn !== false,
    pending: isNumber(stored.pending) ? stored.pending : 0,
  };
}

export const saveNeuralConfig = (config: NeuralConfig) => writeJson(KEY, config);

export const NeuralVoice = {
  cfg: readNeuralConfig(),
  /** The one load, under way or done. */
  ready: null as Promise<true> | null,
  /** A trained model is there. */
  model: false,
  /** What it was trained for, in the order of the scores. */
  labels: [] as string[],
  /** Examples of each label. */
  counts: new Map<string, number>(),
  listening: false,
  /** A recording or a training runs. */
  busy: false,
  /** When it last recognised a word, by the steady clock. */
  last: Number.NEGATIVE_INFINITY,
};

/** Fewer examples of a label aren't enough to learn it. */
export const LEAST_EXAMPLES = 3;

export const examplesOf = (label: string) => NeuralVoice.counts.get(label) ?? 0;

/** It listens for this word now, and has heard it often enough to know it. */
export const isHeardByNetwork = ({ id }: VoiceCommand) =>
  NeuralVoice.listening && NeuralVoice.labels.includes(id) && examplesOf(id) >= LEAST_EXAMPLES;
