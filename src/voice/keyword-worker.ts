/**
 * Compares words away from the page, which stays free to draw and to STOP. Answers come in the order of the questions. When
 * there is no worker, the page does the work itself.
 */

import { calib, classify, type Utterance, type VoiceCandidate, type VoiceMatch } from "./keywords";
import { type PackedWords, packWords } from "./packed-words";

export type KeywordQuestion =
  | { takes: PackedWords }
  | {
      word: PackedWords;
      candidates: { id: string; thr: number; takes: PackedWords }[];
      strictness: number;
    };
export type KeywordAnswer = number | VoiceMatch | null;

interface Waiting {
  settle: (answer: KeywordAnswer) => void;
  /** The same work, done by the page. */
  here: () => KeywordAnswer;
}

let worker: Worker | null = null;
/** A worker failed or was refused; no other one is tried. */
let refused = false;
const waiting: Waiting[] = [];

/** The takes of a command are the same for every word that is heard. */
const packed = new WeakMap<readonly Utterance[], PackedWords>();

function packTakes(takes: readonly Utterance[]): PackedWords {
  const words = packed.get(takes) ?? packWords(takes);
  packed.set(takes, words);
  return words;
}

/** `classify` of the recogniser, done by the worker. */
export async function classifyAside(
  word: Utterance,
  commands: readonly VoiceCandidate[],
  strictness: number,
): Promise<VoiceMatch | null> {
  const candidates = commands.map(({ id, thr, tpls }) => ({ id, thr, takes: packTakes(tpls) }));
  const question = { word: packWords([word]), candidates, strictness };
  const answer = await ask(question, () => classify(word, commands, strictness));
  return typeof answer === "number" ? null : answer;
}

/** `calib` of the recogniser, done by the worker. */
export async function calibAside(takes: readonly Utterance[]): Promise<number> {
  return Number(await ask({ takes: packWords(takes) }, () => calib(takes)));
}

function ask(question: KeywordQuestion, here: () => KeywordAnswer): Promise<KeywordAnswer> {
  const compare = begin();
  if (!compare) return Promise.resolve(here());
  return new Promise((settle) => {
    waiting.push({ settle, here });
    compare.postMessage(question);
  });
}

function begin(): Worker | null {
  if (worker || refused) return worker;
  try {
    worker = new Worker(new URL("./keyword.worker.ts", import.meta.url), { type: "module" });
  } catch (error) {
    console.warn("keyword worker:", error);
    refused = true;
    return null;
  }
  worker.onmessage = ({ data }: MessageEvent<KeywordAnswer>) => waiting.shift()?.settle(data);
  worker.onerror = (event) => {
    event.preventDefault();
    console.warn("keyword worker:", event.message);
    refused = true;
    worker?.terminate();
    worker = null;
    for (const { settle, here } of waiting.splice(0)) settle(here());
  };
  return worker;
}
