/** Downloads of whole scans, with their progress. */

import { megabytes, showLoading } from "../app/loading";

/** What `fetchWithProgress` gives: the client's own answer, or one whose body has been read already. */
export type LoadedAnswer =
  Response | { ok: true; status: number; blob(): Promise<Blob>; json(): Promise<unknown> };

/** What brings nothing for this long has failed, in ms. */
export const LONGEST_SILENCE = 20_000;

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
): Promise<LoadedAnswer> {
  const control = new AbortController();
  signal?.addEventListener("abort", () => control.abort());
  let silence = 0;
  const wait = () => {
    clearTimeout(silence);
    silence = window.setTimeout(() => control.abort(), LONGEST_SILENCE);
  };
  const cancel = () => control.abort(new Cancelled());
  const heard = (received: number, total: number) => {
    wait();
    const of = total ? ` / ${megabytes(total)}` : "";
    tell(`${label} ${megabytes(received)}${of} MB`, total ? received / total : undefined, cancel);
  };
  heard(0, 0);
  try {
    return await receive(await fetch(address, { signal: control.signal }), heard);
  } finally {
    clearTimeout(silence);
  }
}

async function receive(
  answer: Response,
  heard: (received: number, total: number) => void,
): Promise<LoadedAnswer> {
  if (!answer.ok || !answer.body) return answer;
  const total = Number(answer.headers.get("Content-Length")) || 0;
  const chunks: Uint8Array<ArrayBuffer>[] = [];
  let received = 0;
  const reader = answer.body.getReader();
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    chunks.push(part.value);
    received += part.value.length;
    heard(received, total);
  }
  const blob = new Blob(chunks);
  return {
    ok: true,
    status: answer.status,
    blob: async () => blob,
    json: async () => JSON.parse(await blob.text()),
  };
}
