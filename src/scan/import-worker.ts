/** The page's side of the import worker: one worker per import, terminated after its last reply. */

import { errand } from "../base/errand";
import { texts } from "../texts";
import { type PackedIntake, unpackIntake } from "./packed";
import type { Early, PlainKind, ReadMessages, ReadScan, Step } from "./read-file";
import type { SonarLog } from "./records";

export interface ImportRequest {
  file: Blob;
  kind: "zip" | PlainKind;
  messages: ReadMessages;
}

export interface ImportErrand extends ImportRequest {
  /** The depths are wanted as soon as they are read. */
  isUrgent: boolean;
  /** Port to the worker that unpacks archives. */
  unpacker: MessagePort;
}

export type ImportReply =
  | { step: Step }
  | { depths: PackedIntake }
  | { none: true }
  | { err: string }
  | { scan: PackedIntake | null; son: SonarLog | null };

/** How a caller follows the reading of a file, and can abort it. */
export interface ReadingOptions {
  early?: Early;
  /** Aborts the reading. */
  signal?: AbortSignal;
  /** Gets the name of each step, in words for the user. */
  report?: (text: string) => void;
}

/** The file can't be read, in words for the user. Every other failure is the worker's own. */
export class UnreadableFile extends Error {}

/** Null when the archive holds no depths. `early` gets them while the sonar is still being read. */
export async function readInWorker(
  request: ImportRequest,
  { early, signal, report }: ReadingOptions = {},
): Promise<ReadScan | null> {
  const worker = new Worker(new URL("./import.worker.ts", import.meta.url), { type: "module" });
  const { port1, port2 } = new MessageChannel();
  const unpacker = request.kind === "zip" ? startUnpacker(port1) : null;
  // When the unpacker fails, the import worker would wait for it for ever.
  if (unpacker) unpacker.onerror = (event) => worker.onerror?.(event);
  const message: ImportErrand = { ...request, isUrgent: !!early, unpacker: port2 };
  const hear = (reply: ImportReply) => {
    if ("err" in reply) throw new UnreadableFile(reply.err);
    if ("none" in reply) return null;
    if ("scan" in reply) {
      const { scan, son } = reply;
      return { intake: scan && unpackIntake(scan), sonar: son };
    }
    if ("depths" in reply) early?.(unpackIntake(reply.depths));
    else report?.(wordsOf(reply.step));
  };
  return errand(worker, message, hear, [port2], signal).finally(() => unpacker?.terminate());
}

function wordsOf(step: Step): string {
  const { readingDepths, unpackingSonar, readingSonar } = texts.scan;
  if (step === "depths") return readingDepths;
  return step === "unpacking" ? unpackingSonar : readingSonar(step.sonar);
}

/** The page starts the unpacker. One started by the import worker would only begin once that is idle. */
function startUnpacker(reader: MessagePort): Worker {
  const unpacker = new Worker(new URL("./unpack.worker.ts", import.meta.url), { type: "module" });
  unpacker.postMessage(null, [reader]);
  return unpacker;
}
