/**
 * Logs the last words that were compared, as numbers, so that wrong recognitions can be looked into. The list is kept as
 * text: parsing all of it at each word would block the page.
 */

import { readText, writeText } from "../base/store";
import { hundredths } from "./commands";
import { trim, type VoiceFrame, type VoiceMatch } from "./keywords";

const KEY = "qlm-voice-log";
const MOST = 40;
/** How each entry begins. */
const ENTRY = '{"t":';

export function logWord(frames: readonly VoiceFrame[], match: VoiceMatch | null): void {
  const list = readText(KEY) ?? "[]";
  // Text of another format isn't overwritten.
  if (list !== "[]" && !(list.startsWith(`[${ENTRY}`) && list.endsWith("]}]"))) return;
  const word = trim(frames);
  const entry = JSON.stringify({
    t: Date.now(),
    id: match?.id ?? null,
    ratio: match ? hundredths(match.ratio) : null,
    n: word.length,
    f: word.map(({ c, e }) => [...c, e].map((value) => Math.round(value * 10) / 10)),
  });
  const entries = list === "[]" ? [] : list.slice(1, -1).split(`,${ENTRY}`);
  const rest = entries.map((text, i) => (i ? ENTRY + text : text)).slice(1 - MOST);
  writeText(KEY, `[${[...rest, entry].join()}]`);
}
