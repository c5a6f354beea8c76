/** Downloads of whole scans, with their progress in the loading dialog. */

import { megabytes, showLoading } from "../app/loading";

/** What `fetchWithProgress` gives: the client's own answer, or one whose body has been read already. */
export type LoadedAnswer =
  Response | { ok: true; status: number; blob(): Promise<Blob>; json(): Promise<unknown> };

/** What brings nothing for this long has failed, in ms. */
export const LONGEST_SILENCE = 20_000;

/** Downloads, with the progress in the dialog. An unsuccessful answer is returned as it came. */
export async function fetchWithProgress(
  address: string,
  label: string,
  signal?: AbortSignal,
): Promise<LoadedAnswer> {
  const control = new AbortController();
  signal?.addEventListener("abort", () => control.abort());
  let silence = 0;
  const heard = () => {
    clearTimeout(silence);
    silence = window.setTimeout(() => control.abort(), LONGEST_SILENCE);
  };
  heard();
  try {
    return await receive(await fetch(address, { signal: control.signal }), label, heard);
  } finally {
    clearTimeout(silence);
  }
}

async function receive(answer: Response, label: string, heard: () => void): Promise<LoadedAnswer> {
  if (!answer.ok || !answer.body) return answer;
  const total = Number(answer.headers.get("Content-Length")) || 0;
  const chunks: Uint8Array<ArrayBuffer>[] = [];
  let received = 0;
  const reader = answer.body.getReader();
  for (let part = await reader.read(); !part.done; part = await reader.read()) {
    heard();
    chunks.push(part.value);
    received += part.value.length;
    const of = total ? ` / ${megabytes(total)}` : "";
    showLoading(`${label} ${megabytes(received)}${of} MB`, total ? received / total : undefined);
  }
  const blob = new Blob(chunks);
  return {
    ok: true,
    status: answer.status,
    blob: async () => blob,
    json: async () => JSON.parse(await blob.text()),
  };
}
