/** Settings of the neural recogniser. They stay on the device, as the trained model does. */

import { asRecord, isNumber, readJson, writeJson } from "../base/store";

const KEY = "qlm-vn";

export interface NeuralConfig {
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
