/** The import worker's side of the unpacking worker. */

import { unpackParts, type ZipEntry, type ZipMessages } from "./zip";

export interface UnpackRequest {
  file: Blob;
  entry: ZipEntry;
  messages: ZipMessages;
}

export type UnpackReply = { part: Uint8Array<ArrayBuffer> } | { done: true } | { err: string };

/** Like `unpackParts`, beside the caller's own work. */
export const unpackBeside: typeof unpackParts = (file, entry, messages, take) => {
  if (!("Worker" in globalThis)) return unpackParts(file, entry, messages, take);
  return new Promise((resolve, reject) => {
    const worker = new Worker(new URL("./unpack.worker.ts", import.meta.url), { type: "module" });
    let hasBegun = false;
    const end = (settle: () => void) => {
      worker.terminate();
      settle();
    };
    worker.onmessage = ({ data }: MessageEvent<UnpackReply>) => {
      hasBegun = true;
      if ("part" in data) take(data.part);
      else if ("err" in data) end(() => reject(new Error(data.err)));
      else end(resolve);
    };
    worker.onerror = (event) => {
      event.preventDefault();
      end(() => {
        if (hasBegun) reject(new Error(event.message || "worker"));
        else resolve(unpackParts(file, entry, messages, take));
      });
    };
    worker.postMessage({ file, entry, messages } satisfies UnpackRequest);
  });
};
