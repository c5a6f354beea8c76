/** Downloads of whole scans, with their progress. */

import { megabytes, showLoading } from "../app/loading";
import { noticeSessionEnd } from "../app/session-end";
import { getFile } from "../base/http";

/** What brings nothing for this long has failed, in ms. */
export const LONGEST_SILENCE = 20_000;
/** Nobody reads faster, in ms. */
const TOLD_EVERY = 300;

/** The user doesn't want to wait any longer. */
export class Cancelled extends Error {}

interface Download {
  signal?: AbortSignal;
  /** Without it the loading dialog tells the progress, and offers to end it. */
  tell?: (text: string, fraction?: number, cancel?: () => void) => void;
}

/** An unsuccessful answer is returned as it came. */
export async function fetchWithProgress(
  address: string,
  label: string,
  { signal, tell = showLoading }: Download = {},
): Promise<Response> {
  const control = new AbortController();
  signal?.addEventListener("abort", () => control.abort());
  let silence = 0;
  let told = Number.NEGATIVE_INFINITY;
  const wait = () => {
    clearTimeout(silence);
    silence = window.setTimeout(() => control.abort(), LONGEST_SILENCE);
  };
  const cancel = () => control.abort(new Cancelled());
  const heard = (received: number, total: number) => {
    wait();
    if (performance.now() - told < TOLD_EVERY) return;
    told = performance.now();
    const of = total ? ` / ${megabytes(total)}` : "";
    tell(`${label} ${megabytes(received)}${of} MB`, total ? received / total : undefined, cancel);
  };
  heard(0, 0);
  try {
    const answer = await getFile(address, control.signal, heard);
    if (answer.status === 401) noticeSessionEnd();
    return answer;
  } finally {
    clearTimeout(silence);
  }
}
