// @vitest-environment happy-dom
import { expect, test, vi } from "vitest";
import { VoiceControl } from "./control";
import { type Examples, NOISE } from "./examples";
import { trainNeuralVoice } from "./neural-voice";
import { addExample } from "./neural-worker";
import { PICTURE } from "./spectrogram";

/** The labels of each training. */
const trainings: string[][] = [];
/**
 * Stands in for the real network: it notes which labels reach a training and returns them as
 * learnt. The progress callback that the worker passes along is ignored, so no epoch is reported.
 */
const network = {
  async learn(examples: Examples) {
    trainings.push([...examples.keys()]);
    return { labels: [...examples.keys()], weights: [] };
  },
};
vi.mock("./network", () => ({ Network: { load: async () => network } }));
vi.mock("@tensorflow/tfjs-backend-wasm", () => ({ setWasmPaths() {} }));
vi.mock("@tensorflow/tfjs-core", () => ({
  setBackend() {},
  io: { getModelArtifactsForJSON: async () => ({}) },
}));
// Each read gives undefined, so the worker begins without stored examples.
vi.mock("../base/database", () => ({ database: () => async () => undefined }));
vi.stubGlobal("fetch", async () => new Response("{}"));

test("a word that was deleted and recorded again is learnt once", async () => {
  // Importing the worker module sets `self.onmessage`, which here belongs to the test's own
  // window.
  await import("./neural.worker");
  const questions = self.onmessage!;
  vi.stubGlobal(
    "Worker",
    class {
      onmessage = (_: object) => {};
      constructor() {
        // The worker answers through the global `postMessage`. Looking up `this.onmessage` only
        // when an answer comes matters, because the page assigns it after constructing the worker.
        vi.stubGlobal("postMessage", (data: unknown) => this.onmessage({ data }));
      }
      postMessage(data: unknown) {
        questions.call(window, new MessageEvent("message", { data }));
      }
    },
  );
  VoiceControl.cfg.cmds = [{ id: "stop anew", name: "stop", fn: "stop", mode: "now", tpl: [], thr: 0 }];
  // "stop" has examples but is no command's id, so `trainNeuralVoice` must leave it out.
  for (const label of ["stop", "stop anew", NOISE]) {
    for (let i = 0; i < 3; i++) await addExample(label, new Uint8ClampedArray(PICTURE), 30);
  }
  await trainNeuralVoice();
  expect(trainings).toEqual([["stop anew", NOISE]]);
});
