/**
 * The network that knows the sounds of speech, and the small layer on top of it that learns the angler's own words from his
 * recordings. The network itself never changes.
 */

import {
  concat2d,
  io,
  ready,
  type Tensor,
  type Tensor2D,
  tensor1d,
  tensor2d,
  tensor4d,
  tidy,
  train,
} from "@tensorflow/tfjs-core";
import {
  type LayersModel,
  layers,
  loadLayersModel,
  model as modelOf,
  sequential,
} from "@tensorflow/tfjs-layers";
import { EPOCHS, type Examples, vary } from "./examples";
import { BINS, level, MOMENTS, PICTURE } from "./spectrogram";

/** Outputs of the layer that describes the sounds of speech. */
const SOUNDS = 2000;
const BATCH = 16;
const RATE = 0.0005;
/** Pictures that go through the network at once. */
const AT_ONCE = 32;

/** What was learnt of the angler's words, as it is stored. */
export interface Learnt {
  labels: string[];
  weights: Float32Array[];
}

export class Network {
  private words: LayersModel | null = null;

  private constructor(private sounds: LayersModel) {}

  static async load(artifacts: io.ModelArtifacts): Promise<Network> {
    await ready();
    const base = await loadLayersModel(io.fromMemory(artifacts));
    // The last layer but one knows the sounds, the last one only its own list of words.
    const dense = base.layers.filter((layer) => layer.getClassName() === "Dense").at(-2)!;
    return new Network(modelOf({ inputs: base.inputs, outputs: dense.output }));
  }

  recall({ labels, weights }: Learnt): void {
    this.words?.dispose();
    this.words = wordLayer(labels.length);
    const [kernel, bias] = weights;
    this.words.setWeights([tensor2d(kernel, [kernel.length / labels.length, labels.length]), tensor1d(bias)]);
  }

  /** How much a picture is like each label. */
  score(picture: Uint8ClampedArray): Float32Array {
    const { words } = this;
    if (!words) return new Float32Array(0);
    const scores = tidy(() => words.predict(this.hear([picture])) as Tensor);
    const values = scores.dataSync<"float32">();
    scores.dispose();
    return values;
  }

  async learn(examples: Examples, epochDone: (epoch: number) => void): Promise<Learnt> {
    const varied = vary(examples);
    const labels = [...varied.keys()];
    const sounds = this.hear([...varied.values()].flat());
    const wanted = tensor2d(
      [...varied.values()].flatMap((pictures, i) =>
        pictures.map(() => labels.map((_, label) => Number(label === i))),
      ),
    );
    const words = wordLayer(labels.length);
    words.compile({ optimizer: train.adam(RATE), loss: "binaryCrossentropy" });
    await words.fit(sounds, wanted, {
      epochs: EPOCHS,
      batchSize: BATCH,
      yieldEvery: "never",
      callbacks: { onEpochEnd: async (epoch) => epochDone(epoch) },
    });
    sounds.dispose();
    wanted.dispose();
    this.words?.dispose();
    this.words = words;
    return { labels, weights: words.getWeights().map((weight) => weight.dataSync<"float32">().slice()) };
  }

  private hear(pictures: readonly Uint8ClampedArray[]): Tensor2D {
    return tidy(() => {
      const parts: Tensor2D[] = [];
      for (let at = 0; at < pictures.length; at += AT_ONCE) {
        const some = pictures.slice(at, at + AT_ONCE);
        const input = new Float32Array(some.length * PICTURE);
        for (const [i, picture] of some.entries()) level(picture, input.subarray(i * PICTURE));
        parts.push(
          tidy(() => this.sounds.predict(tensor4d(input, [some.length, MOMENTS, BINS, 1])) as Tensor2D),
        );
      }
      return concat2d(parts, 0);
    });
  }
}

/** Each word is scored on its own (sigmoid, not softmax), so that a sound which is none of them can score low everywhere. */
const wordLayer = (words: number) =>
  sequential({ layers: [layers.dense({ inputShape: [SOUNDS], units: words, activation: "sigmoid" })] });
