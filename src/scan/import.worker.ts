/** Reads one export off the main thread: a ZIP, or a single file of the sonar. */

import type { ImportErrand, ImportReply } from "./import-worker";
import { messageOf } from "./messages";
import { layerBuffers, packIntake } from "./packed";
import { readAhead } from "./read-ahead";
import { type Early, readPlain, readZip } from "./read-file";
import { unpackBeside } from "./unpack-worker";

const answer = (reply: ImportReply, transfer: Transferable[] = []) => postMessage(reply, { transfer });

self.onmessage = async ({ data }: MessageEvent<ImportErrand>) => {
  try {
    const found = await read(data);
    if (!found) {
      answer({ none: true });
      return;
    }
    const scan = found.intake && packIntake(found.intake);
    answer({ scan, son: found.sonar }, scan ? [scan.points.buffer] : []);
  } catch (error) {
    answer({ err: messageOf(error) });
  }
};

/** Started under this name by the script in the page's head: a message would only arrive once the page has been built. */
if (self.name === "ahead") void answerAhead();

async function answerAhead(): Promise<void> {
  const ahead = await readAhead().catch(() => null);
  const layers = ahead ? layerBuffers(ahead.job, ahead.set, ahead.set.finished ?? {}) : [];
  postMessage(ahead, { transfer: layers });
  close();
}

const sendEarly: Early = (intake) => {
  const depths = packIntake(intake);
  answer({ depths }, [depths.points.buffer]);
};

const read = async ({ file, kind, messages, isUrgent, unpacker }: ImportErrand) =>
  kind === "zip"
    ? readZip(
        file,
        messages,
        (step) => answer({ step }),
        unpackBeside(unpacker),
        isUrgent ? sendEarly : undefined,
      )
    : readPlain(new Uint8Array(await file.arrayBuffer()), kind, messages);
