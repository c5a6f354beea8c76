/** The page's side of the network, which lives in a worker. Nothing is loaded before the first question. */

import { texts } from "../texts";

export type NetworkQuestion =
  | { folder: string; trained: boolean }
  /** Adds an example to this label, which keeps at most `most` of them. */
  | { add: string; picture: Uint8ClampedArray; most: number }
  | { save: true }
  /** Learns from the examples of these labels. */
  | { learn: readonly string[] }
  | { picture: Uint8ClampedArray };

export type NetworkAnswer =
  | Known
  | { done: true }
  | { scores: Float32Array }
  /** Progress of a training. */
  | { epoch: number }
  /** Address of a file that couldn't be loaded. */
  | { missing: string }
  | { failure: string };

/** How many examples there are, and the labels that were learnt, in the order of the scores. */
export interface Known {
  counts: [string, number][];
  labels: string[] | null;
}

interface Waiting {
  resolve(answer: NetworkAnswer): void;
  reject(error: Error): void;
}

let worker: Worker | null = null;
const waiting: Waiting[] = [];
let epochDone: (epoch: number) => void = () => {};

/** Loads the network from its folder, the examples, and what it has learnt of them before. */
export const loadNetwork = (folder: string, trained: boolean) => askKnown({ folder, trained });

export function learnWords(labels: readonly string[], progress: (epoch: number) => void): Promise<Known> {
  epochDone = progress;
  return askKnown({ learn: labels });
}

async function askKnown(question: NetworkQuestion): Promise<Known> {
  const answer = await ask(question);
  return "labels" in answer ? answer : { counts: [], labels: null };
}

export const addExample = (add: string, picture: Uint8ClampedArray, most: number) =>
  ask({ add, picture, most });

export const saveExamples = () => ask({ save: true });

/** Ends the worker; what it hasn't saved is lost. */
export function endNetwork(): void {
  worker?.terminate();
  worker = null;
  for (const { reject } of waiting.splice(0)) reject(new Error("The network was ended."));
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
    else if ("missing" in data)
      waiting.shift()?.reject(new Error(texts.voice.neural.notLoaded(data.missing)));
    else if ("failure" in data) waiting.shift()?.reject(new Error(data.failure));
    else waiting.shift()?.resolve(data);
  };
  // End a worker that has failed: the next question starts another one.
  begun.onerror = (event) => {
    event.preventDefault();
    begun.terminate();
    worker = null;
    const error = new Error(event.message || texts.voice.neural.notLoaded("neural.worker"));
    for (const { reject } of waiting.splice(0)) reject(error);
  };
  return begun;
}
