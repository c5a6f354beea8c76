/** Unpacks one entry of an archive, so that the import worker can read the first parts while the rest is being unpacked. */

import { messageOf } from "./messages";
import type { UnpackReply, UnpackRequest } from "./unpack-worker";
import { unpackParts } from "./zip";

/** The first message brings the port of the import worker, which asks and is answered there. */
self.onmessage = ({ ports: [reader] }) => {
  const answer = (reply: UnpackReply, transfer: Transferable[] = []) => reader.postMessage(reply, transfer);
  reader.onmessage = async ({ data: { file, entry, messages } }: MessageEvent<UnpackRequest>) => {
    try {
      await unpackParts(file, entry, messages, (part) => answer({ part }, [part.buffer]));
      answer({ done: true });
    } catch (error) {
      answer({ err: messageOf(error) });
    }
  };
};
