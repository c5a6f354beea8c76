/**
 * The state of the neural recogniser that all of voice control shares: what it knows, what it is doing, and its settings.
 * The settings stay on the device, as the trained model does.
 */

import { asRecord, isNumber, readJson, writeJson } from "../base/store";
import type { VoiceCommand } from "./commands";

const KEY = "qlm-vn";

interface NeuralConfig {
  /** The network listens, besides the keyword recogniser. */
  use: boolean;
  /** Least score of a word in percent. */
  thr: number;
  trained: boolean;
  /** Words that were recognised for certain become further examples. */
  learn: boolean;
  /** Examples that were added since the last training. */
  pending: number;
}

/** The neural recogniser is off after every start. Unknown fields are kept. */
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
  /** The promise of the load, so that the network is loaded only once. */
  ready: null as Promise<true> | null,
  /** A trained model is there. */
  model: false,
  /** Labels that the model was trained for, in the order of its scores. */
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

/** Whether the network listens for this word now, and has enough examples to know it. */
export const isHeardByNetwork = ({ id }: VoiceCommand) =>
  NeuralVoice.listening && NeuralVoice.labels.includes(id) && examplesOf(id) >= LEAST_EXAMPLES;
