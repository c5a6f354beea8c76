/** The import worker's side of the unpacking worker, which the page has started for it. */

import type { unpackParts, ZipEntry, ZipMessages } from "./zip";

export interface UnpackRequest {
  file: Blob;
  entry: ZipEntry;
  messages: ZipMessages;
}

export type UnpackReply = { part: Uint8Array<ArrayBuffer> } | { done: true } | { err: string };

/** Like `unpackParts`, but in the unpacking worker, while the caller works on. For one entry only. */
export const unpackBeside =
  (unpacker: MessagePort): typeof unpackParts =>
  (file, entry, messages, take) =>
    new Promise((resolve, reject) => {
      unpacker.onmessage = ({ data }: MessageEvent<UnpackReply>) => {
        if ("part" in data) take(data.part);
        else if ("done" in data) resolve();
        else reject(new Error(data.err));
      };
      unpacker.postMessage({ file, entry, messages } satisfies UnpackRequest);
    });
