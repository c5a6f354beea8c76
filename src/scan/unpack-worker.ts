/** The import worker's side of the unpacking worker. */

import { errand } from "../base/errand";
import { unpackParts, type ZipEntry, type ZipMessages } from "./zip";

export interface UnpackRequest {
  file: Blob;
  entry: ZipEntry;
  messages: ZipMessages;
}

export type UnpackReply = { part: Uint8Array<ArrayBuffer> } | { done: true } | { err: string };

/** Like `unpackParts`, beside the caller's own work. When there is no worker, it's done here. */
export const unpackBeside: typeof unpackParts = async (file, entry, messages, take) => {
  let hasBegun = false;
  try {
    const worker = new Worker(new URL("./unpack.worker.ts", import.meta.url), { type: "module" });
    const request: UnpackRequest = { file, entry, messages };
    await errand(worker, request, (reply: UnpackReply) => {
      hasBegun = true;
      if ("err" in reply) throw new Error(reply.err);
      if ("done" in reply) return true;
      take(reply.part);
    });
  } catch (error) {
    if (hasBegun) throw error;
    await unpackParts(file, entry, messages, take);
  }
};
