/** The page's side of the network, which lives in a worker. Nothing is loaded before the first question. */

import { slovak } from "../texts/shared";
import type { Learnt } from "./network";

export type NetworkQuestion =
  | { folder: string; learnt: Learnt | null }
  | { examples: Uint8Array<ArrayBuffer> }
  | { picture: Uint8ClampedArray };

export type NetworkAnswer =
  | { loaded: true }
  | { learnt: Learnt }
  | { scores: Float32Array }
  /** The learning goes on. */
  | { epoch: number }
  /** Address of a file that didn't come. */
  | { missing: string }
  | { failure: string };

interface Waiting {
  resolve(answer: NetworkAnswer): void;
  reject(error: Error): void;
}

let worker: Worker | null = null;
const waiting: Waiting[] = [];
let epochDone: (epoch: number) => void = () => {};

/** Loads the network from its folder, and what it has learnt before. */
export const loadNetwork = (folder: string, learnt: Learnt | null) => ask({ folder, learnt });

export async function learnWords(
  examples: Uint8Array<ArrayBuffer>,
  progress: (epoch: number) => void,
): Promise<Learnt> {
  epochDone = progress;
  const answer = await ask({ examples });
  if ("learnt" in answer) return answer.learnt;
  throw new Error("The network has learnt nothing.");
}

/** How much a picture is like each label that was learnt. */
export async function scorePicture(picture: Uint8ClampedArray): Promise<Float32Array> {
  const answer = await ask({ picture });
  return "scores" in answer ? answer.scores : new Float32Array(0);
}

function ask(question: NetworkQuestion): Promise<NetworkAnswer> {
  return new Promise((resolve, reject) => {
    worker ??= begin();
    waiting.push({ resolve, reject });
    worker.postMessage(question);
  });
}

function begin(): Worker {
  const begun = new Worker(new URL("./neural.worker.ts", import.meta.url), { type: "module" });
  begun.onmessage = ({ data }: MessageEvent<NetworkAnswer>) => {
    if ("epoch" in data) epochDone(data.epoch);
    else if ("missing" in data) waiting.shift()?.reject(new Error(slovak.neural.notLoaded(data.missing)));
    else if ("failure" in data) waiting.shift()?.reject(new Error(data.failure));
    else waiting.shift()?.resolve(data);
  };
  // The next question tries again.
  begun.onerror = (event) => {
    event.preventDefault();
    begun.terminate();
    worker = null;
    const error = new Error(event.message || slovak.neural.notLoaded("neural.worker"));
    for (const { reject } of waiting.splice(0)) reject(error);
  };
  return begun;
}
