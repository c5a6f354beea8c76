/**
 * The second recogniser of the angler's words: a network that knows speech learns them, and the noise at his water. It hears
 * through the microphone of voice control. What it hasn't learnt, and everything while it can't listen, the keyword
 * recogniser hears.
 */

import { steadyNow } from "../base/clock";
import { query, setText } from "../base/dom";
import { operation } from "../base/operation";
import { isStoreFrozen } from "../base/store";
import { Auto } from "../boat/auto";
import { texts } from "../texts";
import { isRecorderOpen, VoiceControl } from "./control";
import { EPOCHS, NOISE, UNKNOWN } from "./examples";
import { SR } from "./keywords";
import { noMicrophone } from "./message";
import { readNeuralConfig, saveNeuralConfig } from "./neural-config";
import { openPrompt } from "./neural-prompt";
import { addExample, endNetwork, learnWords, loadNetwork, saveExamples, scorePicture } from "./neural-worker";
import { PictureStream, pictureOfWord } from "./pictures";

const RECORDINGS = 10;
/** Fewer examples of a label aren't enough to learn it. */
const LEAST_EXAMPLES = 3;
const MOST_LEARNED = 30;

/** Seconds of sound for one example: the word comes a moment after the prompt. */
const ONE_RECORDING = 1.8 * SR;
/** The microphone gives sound all the time, or it gives none. */
const PATIENCE = 8000;
/** The score leads the runner-up by so much. */
const LEAD = 0.25;
/** One word is seen in two pictures, half a second apart. */
const HOLD_OFF = 2000;
const SAME_WORD = 900;
const SURE = 0.9;
const SAVE_AFTER = 3000;
const QUIET_FOR = 30_000;
const ENOUGH_NEW = 8;

export const NeuralVoice = {
  cfg: readNeuralConfig(),
  /** The one load, under way or done. */
  ready: null as Promise<true> | null,
  /** A trained model is there. */
  model: false,
  listening: false,
  /** A recording or a training runs. */
  busy: false,
  /** When it last recognised a word, by the steady clock. */
  last: Number.NEGATIVE_INFINITY,

  base: () => new URL("lib/tfvoice/", document.baseURI).href,
  load,
  count: (label: string) => counts.get(label) ?? 0,
  /** It listens for this label, and has heard it often enough to know it. */
  knows: (label: string) =>
    NeuralVoice.listening && labels.includes(label) && NeuralVoice.count(label) >= LEAST_EXAMPLES,
  persist,
  record,
  train,
  startListen,
  stopListen,
  onScores,
  learn,
  idleTrain,
  /** Shows the section in the menu. */
  ui: operation("NeuralVoice.ui", (): void => {}),
};

/** Examples of each label. */
let counts = new Map<string, number>();
let labels: string[] = [];
let saving: ReturnType<typeof setTimeout> | undefined;

const saveConfig = () => saveNeuralConfig(NeuralVoice.cfg);
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const reasonOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

function load(): Promise<true> {
  NeuralVoice.ready ??= begin().catch((error) => {
    NeuralVoice.ready = null;
    throw error;
  });
  return NeuralVoice.ready;
}

async function begin(): Promise<true> {
  const known = await loadNetwork(NeuralVoice.base(), NeuralVoice.cfg.trained);
  counts = new Map(known.counts);
  labels = known.labels ?? [];
  NeuralVoice.model = known.labels !== null;
  return true;
}

/** A failure is no reason to stop: what wasn't saved is still in memory. */
async function persist(): Promise<void> {
  if (isStoreFrozen()) return;
  await saveExamples().catch((error) => console.warn("neural recogniser:", error));
}

function add(label: string, picture: Uint8ClampedArray, most = Number.POSITIVE_INFINITY): void {
  counts.set(label, Math.min(most, NeuralVoice.count(label) + 1));
  void addExample(label, picture, most).catch((error) => console.warn("neural recogniser:", error));
}

/** The user has deleted all of it. */
export function forgetExamples(): void {
  clearTimeout(saving);
  stopListen();
  endNetwork();
  counts = new Map();
  labels = [];
  Object.assign(NeuralVoice, { cfg: readNeuralConfig(), ready: null, model: false });
  NeuralVoice.ui();
}

async function record(label: string, name: string): Promise<void> {
  if (NeuralVoice.busy || VoiceControl.rec) return;
  NeuralVoice.busy = true;
  const wasListening = NeuralVoice.listening;
  stopListen();
  VoiceControl.cancel();
  const prompt = openPrompt(name);
  const noise = label === NOISE;
  const { wait, quiet } = texts.neural;
  try {
    await load();
    if (!prompt.cancel && !(await VoiceControl.start())) throw new Error(noMicrophone());
    for (let i = 1; i <= RECORDINGS && !prompt.cancel; i++) {
      const title = `${i} / ${RECORDINGS}`;
      for (const steps of [2, 1]) {
        prompt.set(title, noise ? wait : texts.neural.ready(steps));
        await pause(500);
      }
      if (prompt.cancel) break;
      prompt.set(title, noise ? quiet : texts.neural.speak(name), true);
      add(label, pictureOfWord(await hear()));
      await pause(250);
    }
    await persist();
    NeuralVoice.model = false;
    NeuralVoice.cfg.trained = false;
    saveConfig();
  } catch (error) {
    prompt.set(texts.neural.error, reasonOf(error).slice(0, 120));
    await pause(2500);
  }
  prompt.close();
  // The end of the last word is no order.
  VoiceControl.st?.drop();
  NeuralVoice.busy = false;
  if (!VoiceControl.cfg.on) VoiceControl.stop();
  NeuralVoice.ui();
  if (wasListening) await startListen();
}

/** What the microphone brings next, for one example. */
let hearing: ((samples: Float32Array) => void) | null = null;

function hear(): Promise<Float32Array> {
  const sound = new Float32Array(ONE_RECORDING);
  let filled = 0;
  return new Promise<Float32Array>((resolve, reject) => {
    const silence = setTimeout(() => reject(new Error(noMicrophone())), PATIENCE);
    hearing = (samples) => {
      sound.set(samples.subarray(0, sound.length - filled), filled);
      filled += samples.length;
      if (filled < sound.length) return;
      clearTimeout(silence);
      resolve(sound);
    };
  }).finally(() => {
    hearing = null;
  });
}

async function train(): Promise<void> {
  if (NeuralVoice.busy) return;
  NeuralVoice.busy = true;
  const wasListening = NeuralVoice.listening;
  stopListen();
  const words = texts.neural;
  const say = (text: string) => setText(query("#vnSt"), text);
  try {
    await load();
    if (!VoiceControl.cfg.cmds.some(({ id }) => NeuralVoice.count(id) >= LEAST_EXAMPLES)) {
      throw new Error(words.wordFirst);
    }
    if (NeuralVoice.count(NOISE) < LEAST_EXAMPLES) throw new Error(words.noiseFirst);
    const started = Date.now();
    const known = await learnWords((epoch) => say(words.training(epoch + 1, EPOCHS)));
    labels = known.labels ?? [];
    NeuralVoice.model = true;
    Object.assign(NeuralVoice.cfg, { trained: true, pending: 0 });
    saveConfig();
    await persist();
    say(words.done(Math.round((Date.now() - started) / 1000)));
  } catch (error) {
    NeuralVoice.model = false;
    // What failed may be gone.
    NeuralVoice.ready = null;
    say(reasonOf(error));
  }
  NeuralVoice.busy = false;
  if (wasListening) await startListen();
}

const pictures = new PictureStream((picture) => void look(picture));
/** Until when the tablet's own voice was left out of what came last. */
let mutedUntil = 0;
let looking = false;
/** The last word that was recognised was a "stop". */
let lastStops = false;

export function takeSound(samples: Float32Array): void {
  hearing?.(samples);
  if (!NeuralVoice.listening) return;
  if (mutedUntil !== VoiceControl.muteUntil) pictures.drop();
  mutedUntil = VoiceControl.muteUntil;
  pictures.push(samples);
}

/** A slow device leaves out what it can't keep up with. */
async function look(picture: Uint8ClampedArray): Promise<void> {
  if (looking) return;
  looking = true;
  try {
    const scores = await scorePicture(picture);
    if (NeuralVoice.listening) onScores(scores, labels, picture);
  } catch (error) {
    stopListen();
    NeuralVoice.ready = null;
    fail(error);
  }
  looking = false;
}

const fail = (error: unknown) => VoiceControl.heard(texts.neural.notStarted(reasonOf(error).slice(0, 80)));

async function startListen(): Promise<void> {
  const isWanted = () =>
    !NeuralVoice.listening &&
    !NeuralVoice.busy &&
    NeuralVoice.model &&
    NeuralVoice.cfg.use &&
    VoiceControl.running;
  if (!isWanted()) return;
  try {
    await load();
    if (!isWanted()) return;
    pictures.drop();
    NeuralVoice.listening = true;
  } catch (error) {
    fail(error);
  }
}

function stopListen(): void {
  NeuralVoice.listening = false;
}

/** Decides on one picture; a command runs as if the keyword recogniser had heard it. */
function onScores(
  scores: ArrayLike<number>,
  names: readonly string[],
  picture: Uint8ClampedArray | null,
): void {
  const { cfg } = NeuralVoice;
  if (!cfg.use || steadyNow() < VoiceControl.muteUntil || isRecorderOpen()) return;
  const [best, second] = names
    .map((label, i) => ({ label, score: scores[i] }))
    .sort((a, b) => b.score - a.score);
  if (!best || best.label === NOISE || best.label === UNKNOWN) return;
  const command = VoiceControl.cfg.cmds.find(({ id }) => id === best.label);
  if (!command || best.score < cfg.thr / 100 || (second && best.score - second.score < LEAD)) return;
  const now = steadyNow();
  // The boat stops whenever it is said, whatever was said before it.
  const stops = command.fn === "stop";
  const holdOff = stops ? SAME_WORD : HOLD_OFF;
  if ((!stops || lastStops) && now - NeuralVoice.last < holdOff) return;
  NeuralVoice.last = now;
  lastStops = stops;
  VoiceControl.heard(texts.neural.heard(command.name, Math.round(100 * best.score)), true);
  VoiceControl.fire(command);
  if (cfg.learn && picture && best.score >= Math.max(cfg.thr / 100, SURE)) learn(best.label, picture);
}

function learn(label: string, picture: Uint8ClampedArray): void {
  add(label, picture, MOST_LEARNED);
  NeuralVoice.cfg.pending++;
  saveConfig();
  clearTimeout(saving);
  saving = setTimeout(persist, SAVE_AFTER);
}

/** Learns what is new while nobody needs to be heard. */
function idleTrain(): void {
  const { busy, cfg, model, last } = NeuralVoice;
  if (busy || !cfg.use || !model || cfg.pending < ENOUGH_NEW) return;
  if (Auto.connected || VoiceControl.cd || steadyNow() - last < QUIET_FOR) return;
  void train();
}
