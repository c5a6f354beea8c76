/** Unpacks one entry of an archive, so that whoever reads it needn't wait for the end. */

import { messageOf } from "./messages";
import type { UnpackReply, UnpackRequest } from "./unpack-worker";
import { unpackParts } from "./zip";

const answer = (reply: UnpackReply, transfer: Transferable[] = []) => postMessage(reply, { transfer });

self.onmessage = async ({ data: { file, entry, messages } }: MessageEvent<UnpackRequest>) => {
  try {
    await unpackParts(file, entry, messages, (part) => answer({ part }, [part.buffer]));
    answer({ done: true });
  } catch (error) {
    answer({ err: messageOf(error) });
  }
};
