/**
 * The neural recogniser: a network that knows speech learns the angler's own words, and the noise at his water. It shares
 * the microphone of voice control. The keyword recogniser takes the words that the network hasn't learnt, and all words
 * while the network isn't listening.
 */

import { sleep } from "../base/breathe";
import { steadyNow } from "../base/clock";
import { query, setText } from "../base/dom";
import { isStoreFrozen } from "../base/store";
import { Auto } from "../boat/auto";
import { messageOf } from "../scan/messages";
import { texts } from "../texts";
import { isRecorderOpen, VoiceControl, voiceChanged } from "./control";
import { cancelCountdown } from "./countdown";
import { EPOCHS, NOISE, UNKNOWN } from "./examples";
import { tellHeard } from "./heard";
import { SR } from "./keywords";
import { noMicrophone } from "./message";
import { closeMicrophone, openMicrophone } from "./microphone";
import { examplesOf, LEAST_EXAMPLES, NeuralVoice, readNeuralConfig, saveNeuralConfig } from "./neural-config";
import { openPrompt } from "./neural-prompt";
import { addExample, endNetwork, learnWords, loadNetwork, saveExamples, scorePicture } from "./neural-worker";
import { obey } from "./orders";
import { PictureStream, pictureOfWord } from "./pictures";

const RECORDINGS = 10;
const MOST_LEARNED = 30;

/** Samples of one example: the word comes a moment after the prompt. */
const ONE_RECORDING = 1.8 * SR;
/** An example that isn't complete after this time, in ms, means that the microphone gives no sound. */
const PATIENCE = 8000;
/** Least lead of the best score over the second one. */
const LEAD = 0.25;
/** Least time between two commands, in ms: one word is seen in two pictures, half a second apart. */
const HOLD_OFF = 2000;
const SAME_WORD = 900;
const SURE = 0.9;
const SAVE_AFTER = 3000;
const QUIET_FOR = 30_000;
const ENOUGH_NEW = 8;

let saving: ReturnType<typeof setTimeout> | undefined;

export const modelFolder = () => new URL("lib/tfvoice/", document.baseURI).href;

const saveConfig = () => saveNeuralConfig(NeuralVoice.cfg);

export function loadNeuralVoice(): Promise<true> {
  NeuralVoice.ready ??= begin().catch((error) => {
    NeuralVoice.ready = null;
    throw error;
  });
  return NeuralVoice.ready;
}

async function begin(): Promise<true> {
  const { counts, labels } = await loadNetwork(modelFolder(), NeuralVoice.cfg.trained);
  Object.assign(NeuralVoice, { counts: new Map(counts), labels: labels ?? [], model: labels !== null });
  return true;
}

/** A failed save is only logged: the examples are still in memory. */
async function persist(): Promise<void> {
  if (isStoreFrozen()) return;
  await saveExamples().catch((error) => console.warn("neural recogniser:", error));
}

function add(label: string, picture: Uint8ClampedArray, most = Number.POSITIVE_INFINITY): void {
  NeuralVoice.counts.set(label, Math.min(most, examplesOf(label) + 1));
  void addExample(label, picture, most).catch((error) => console.warn("neural recogniser:", error));
}

/** Resets the recogniser after the user has deleted its data. */
export function forgetExamples(): void {
  clearTimeout(saving);
  stopNeuralVoice();
  endNetwork();
  const nothing = { ready: null, model: false, labels: [], counts: new Map() };
  Object.assign(NeuralVoice, { cfg: readNeuralConfig(), ...nothing });
}

export async function recordExamples(label: string, name: string): Promise<void> {
  if (NeuralVoice.busy || VoiceControl.rec) return;
  NeuralVoice.busy = true;
  const wasListening = NeuralVoice.listening;
  stopNeuralVoice();
  cancelCountdown();
  const prompt = openPrompt(name);
  const noise = label === NOISE;
  const { wait, quiet } = texts.voice.neural;
  try {
    await loadNeuralVoice();
    if (!prompt.cancel && !(await openMicrophone())) throw new Error(noMicrophone());
    for (let i = 1; i <= RECORDINGS && !prompt.cancel; i++) {
      const title = `${i} / ${RECORDINGS}`;
      for (const steps of [2, 1]) {
        prompt.set(title, noise ? wait : texts.voice.neural.ready(steps));
        await sleep(500);
      }
      if (prompt.cancel) break;
      prompt.set(title, noise ? quiet : texts.voice.neural.speak(name), true);
      add(label, pictureOfWord(await hear()));
      await sleep(250);
    }
    await persist();
    NeuralVoice.model = false;
    NeuralVoice.cfg.trained = false;
    saveConfig();
  } catch (error) {
    prompt.set(texts.voice.neural.error, messageOf(error).slice(0, 120));
    await sleep(2500);
  }
  prompt.close();
  // Drop the end of the last recorded word, or it could be taken for a command.
  VoiceControl.st?.drop();
  NeuralVoice.busy = false;
  if (!VoiceControl.cfg.on) closeMicrophone();
  voiceChanged();
  if (wasListening) await startNeuralVoice();
}

/** Receives the sound while an example is being recorded. */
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

export async function trainNeuralVoice(): Promise<void> {
  if (NeuralVoice.busy) return;
  NeuralVoice.busy = true;
  const wasListening = NeuralVoice.listening;
  stopNeuralVoice();
  const words = texts.voice.neural;
  const say = (text: string) => setText(query("#vnSt"), text);
  try {
    await loadNeuralVoice();
    const commands = VoiceControl.cfg.cmds.map(({ id }) => id);
    if (!commands.some((id) => examplesOf(id) >= LEAST_EXAMPLES)) {
      throw new Error(words.wordFirst);
    }
    if (examplesOf(NOISE) < LEAST_EXAMPLES) throw new Error(words.noiseFirst);
    const started = Date.now();
    // A deleted word may have been recorded again under a new label: the network couldn't tell the two apart.
    const known = await learnWords([...commands, NOISE], (epoch) => say(words.training(epoch + 1, EPOCHS)));
    Object.assign(NeuralVoice, { model: true, labels: known.labels ?? [] });
    Object.assign(NeuralVoice.cfg, { trained: true, pending: 0 });
    saveConfig();
    await persist();
    say(words.done(Math.round((Date.now() - started) / 1000)));
  } catch (error) {
    NeuralVoice.model = false;
    // The worker may have ended: the next use loads the network anew.
    NeuralVoice.ready = null;
    say(messageOf(error));
  }
  NeuralVoice.busy = false;
  if (wasListening) await startNeuralVoice();
}

const pictures = new PictureStream((picture) => void look(picture));
/** `muteUntil` at the last sound. A new value means that sound was left out, and the picture would have a gap. */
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

/** Skips a picture while the last one is still being scored, so that a slow device doesn't fall behind. */
async function look(picture: Uint8ClampedArray): Promise<void> {
  if (looking) return;
  looking = true;
  try {
    const scores = await scorePicture(picture);
    if (NeuralVoice.listening) judgeScores(scores, NeuralVoice.labels, picture);
  } catch (error) {
    stopNeuralVoice();
    NeuralVoice.ready = null;
    fail(error);
  }
  looking = false;
}

const fail = (error: unknown) => tellHeard(texts.voice.neural.notStarted(messageOf(error).slice(0, 80)));

export async function startNeuralVoice(): Promise<void> {
  const isWanted = () =>
    !NeuralVoice.listening &&
    !NeuralVoice.busy &&
    NeuralVoice.model &&
    NeuralVoice.cfg.use &&
    VoiceControl.running;
  if (!isWanted()) return;
  try {
    await loadNeuralVoice();
    if (!isWanted()) return;
    pictures.drop();
    NeuralVoice.listening = true;
  } catch (error) {
    fail(error);
  }
}

export function stopNeuralVoice(): void {
  NeuralVoice.listening = false;
}

/** Decides on one picture; a command runs as if the keyword recogniser had heard it. */
export function judgeScores(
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
  // "Stop" counts even right after another command.
  const stops = command.fn === "stop";
  const holdOff = stops ? SAME_WORD : HOLD_OFF;
  if ((!stops || lastStops) && now - NeuralVoice.last < holdOff) return;
  NeuralVoice.last = now;
  lastStops = stops;
  tellHeard(texts.voice.neural.heard(command.name, Math.round(100 * best.score)), true);
  obey(command);
  if (cfg.learn && picture && best.score >= Math.max(cfg.thr / 100, SURE)) learnPicture(best.label, picture);
}

export function learnPicture(label: string, picture: Uint8ClampedArray): void {
  add(label, picture, MOST_LEARNED);
  NeuralVoice.cfg.pending++;
  saveConfig();
  clearTimeout(saving);
  saving = setTimeout(persist, SAVE_AFTER);
}

/** Trains with the new examples once no boat is connected and no command was recognised for a while. */
export function trainWhenIdle(): void {
  const { busy, cfg, model, last } = NeuralVoice;
  if (busy || !cfg.use || !model || cfg.pending < ENOUGH_NEW) return;
  if (Auto.connected || VoiceControl.cd || steadyNow() - last < QUIET_FOR) return;
  void trainNeuralVoice();
}
