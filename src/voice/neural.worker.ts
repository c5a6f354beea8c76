/**
 * Holds the network and the examples away from the page: they are kept, learnt from and compared here, one thing after the
 * other.
 */

import { setWasmPaths } from "@tensorflow/tfjs-backend-wasm";
import plain from "@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm.wasm?url";
import fast from "@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-simd.wasm?url";
import { io, setBackend } from "@tensorflow/tfjs-core";
import { database } from "../base/database";
import { type Examples, packExamples, unpackExamples } from "./examples";
import { type Learnt, Network } from "./network";
import type { NetworkAnswer, NetworkQuestion } from "./neural-worker";

const store = database("qlm-vn", "s");

let network: Network | null = null;
let examples: Examples = new Map();

async function load(folder: string): Promise<Network> {
  const file = (name: string) => fetchFile(new URL(name, folder).href);
  const model: io.ModelJSON = await (await file("model.json")).json();
  setWasmPaths({
    "tfjs-backend-wasm.wasm": plain,
    "tfjs-backend-wasm-simd.wasm": fast,
    // Only for pages that share memory with their workers: this one doesn't.
    "tfjs-backend-wasm-threaded-simd.wasm": fast,
  });
  await setBackend("wasm");
  const artifacts = await io.getModelArtifactsForJSON(model, async ([{ paths, weights }]) => {
    const parts = await Promise.all(paths.map(async (path) => (await file(path)).arrayBuffer()));
    return [weights, parts];
  });
  return Network.load(artifacts);
}

class MissingFile extends Error {}

async function fetchFile(address: string): Promise<Response> {
  const answer = await fetch(address).catch(() => null);
  if (!answer?.ok) throw new MissingFile(address);
  return answer;
}

/** Unreadable data counts as missing: the angler can go on without it. */
async function read<T>(key: string, use: (value: T) => void): Promise<void> {
  try {
    const value = await store<T>("readonly", (records) => records.get(key));
    if (value) use(value);
  } catch (error) {
    console.warn("neural recogniser:", error);
  }
}

/** A failed write is only logged: the data is still in memory. */
async function write(key: string, value: unknown): Promise<void> {
  try {
    await store("readwrite", (records) => void records.put(value, key));
  } catch (error) {
    console.warn("neural recogniser:", error);
  }
}

async function answer(question: NetworkQuestion): Promise<NetworkAnswer> {
  if ("folder" in question) {
    const loaded = await load(question.folder);
    // When the network is loaded again after a failure, the examples in memory are newer than the stored ones.
    if (!examples.size) {
      await read<Uint8Array>("examples", (packed) => {
        examples = unpackExamples(packed);
      });
    }
    let labels: string[] | null = null;
    if (question.trained) {
      await read<Learnt>("model", (learnt) => {
        loaded.recall(learnt);
        labels = learnt.labels;
      });
    }
    network = loaded;
    return { counts: [...examples].map(([label, { length }]) => [label, length]), labels };
  }
  if ("add" in question) {
    const list = [...(examples.get(question.add) ?? []), question.picture];
    examples.set(question.add, list.slice(-question.most));
    return { done: true };
  }
  if ("save" in question) {
    await write("examples", packExamples(examples));
    return { done: true };
  }
  if (!network) throw new Error("The network isn't loaded.");
  if ("picture" in question) return { scores: network.score(question.picture) };
  const wanted = new Map([...examples].filter(([label]) => question.learn.includes(label)));
  const learnt = await network.learn(wanted, (epoch) => send({ epoch }));
  await write("model", learnt);
  return { counts: [], labels: learnt.labels };
}

const send = (message: NetworkAnswer) => postMessage(message);

let last = Promise.resolve();

self.onmessage = ({ data }: MessageEvent<NetworkQuestion>) => {
  last = last
    .then(() => answer(data))
    .catch((error): NetworkAnswer => {
      if (error instanceof MissingFile) return { missing: error.message };
      return { failure: error instanceof Error ? error.message : String(error) };
    })
    .then(send);
};
