/**
 * A scan that needs more memory than the device has takes the whole page down, and nobody is left to say so. What is being read
 * is noted, so that the next start can tell, and doesn't open it again by itself.
 */

import { showMessage } from "../app/message";
import { asWrittenHere, dateFromFileName } from "../base/moments";
import { asList, readJson, readText, removeKey, writeJson, writeText } from "../base/store";
import { texts } from "../texts";

/** Name of the file that is being read: it outlives only a page that ended before the user's eyes. */
const READING = "qlm-reading";
const TOO_LARGE = "qlm-toolarge";
/** Drawing the map and looking for fish take memory, too, in ms. */
const AFTERWARDS = 10_000;

let reading: string | null = null;
let ending = 0;
/** The last page ended while it read this one. */
let suspected: string | null = null;

const known = () => readJson<unknown[]>(TOO_LARGE, asList, []);

/** The app leaves such a file to the user. */
export const isTooLarge = (name: string) => name === suspected || known().includes(name);

export function setUpTooLarge(): void {
  suspected = readText(READING);
  if (suspected !== null) void report(suspected);
  document.addEventListener("visibilitychange", note);
  // Whoever closes the page, or leaves it behind others where the system ends it, hasn't run out of memory.
  window.addEventListener("pagehide", () => removeKey(READING));
}

async function report(name: string): Promise<void> {
  const pages = await navigator.locks?.query();
  if (pages?.held?.some((lock) => lock.name === READING)) {
    // It is another page of the app, and still at it.
    suspected = null;
    return;
  }
  if (reading === null) removeKey(READING);
  writeJson(TOO_LARGE, [...known(), name]);
  showMessage(texts.survey.brokeOff(asWrittenHere(dateFromFileName({ name })) || name), { refusal: true });
}

let letGo = () => {};

export async function watchReading<T>(name: string, read: () => Promise<T>): Promise<T> {
  end();
  reading = name;
  note();
  const ended = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  void navigator.locks?.request(READING, { mode: "shared" }, () => ended);
  try {
    return await read();
  } finally {
    ending = window.setTimeout(end, AFTERWARDS);
  }
}

/** It had room: also one that was too large once. */
function end(): void {
  clearTimeout(ending);
  if (reading === null) return;
  if (isTooLarge(reading)) {
    const others = known().filter((name) => name !== reading);
    writeJson(TOO_LARGE, others);
    suspected = null;
  }
  reading = null;
  note();
  letGo();
}

function note(): void {
  if (reading !== null && !document.hidden) writeText(READING, reading);
  else removeKey(READING);
}
