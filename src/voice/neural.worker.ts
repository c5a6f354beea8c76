/** Holds the network away from the page: it loads, learns and hears here, one thing after the other. */

import { setWasmPaths } from "@tensorflow/tfjs-backend-wasm";
import plain from "@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm.wasm?url";
import fast from "@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-simd.wasm?url";
import { io, setBackend } from "@tensorflow/tfjs-core";
import { unpackExamples } from "./examples";
import { Network } from "./network";
import type { NetworkAnswer, NetworkQuestion } from "./neural-worker";

let network: Network | null = null;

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

async function answer(question: NetworkQuestion): Promise<NetworkAnswer> {
  if ("folder" in question) {
    network = await load(question.folder);
    if (question.learnt) network.recall(question.learnt);
    return { loaded: true };
  }
  if (!network) throw new Error("The network isn't loaded.");
  if ("picture" in question) return { scores: network.score(question.picture) };
  const learnt = await network.learn(unpackExamples(question.examples), (epoch) => send({ epoch }));
  return { learnt };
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
