/** Compares words and calibrates commands away from the page. */

import type { KeywordAnswer, KeywordQuestion } from "./keyword-worker";
import { calib, classify } from "./keywords";
import { unpackWords } from "./packed-words";

function answer(question: KeywordQuestion): KeywordAnswer {
  // Only a question about a heard word has `word`; the other kind asks for a threshold.
  if (!("word" in question)) return calib(unpackWords(question.takes));
  const candidates = question.candidates.map(({ id, thr, takes }) => ({ id, thr, tpls: unpackWords(takes) }));
  return classify(unpackWords(question.word)[0], candidates, question.strictness);
}

// Exactly one answer for each question, in order: the page gives each answer to whoever has waited
// longest.
self.onmessage = ({ data }: MessageEvent<KeywordQuestion>) => postMessage(answer(data));
