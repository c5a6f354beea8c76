/** The page's side of the import worker: one worker an import, ended after its last word. */

import { showLoading } from "./loading";
import { type PackedIntake, type PackedSonarLog, unpackIntake, unpackLog } from "./packed";
import type { PlainKind, ReadMessages, ReadScan } from "./read-file";

export interface ImportRequest {
  file: Blob;
  kind: "zip" | PlainKind;
  messages: ReadMessages;
}

export type ImportReply =
  | { prog: string }
  | { none: true }
  | { err: string }
  | { scan: PackedIntake | null; son: PackedSonarLog | null };

/** The file can't be read, in words for the user. Every other failure is the worker's own. */
export class UnreadableFile extends Error {}

/** Null when the archive holds no depths. */
export function readInWorker(request: ImportRequest): Promise<ReadScan | null> {
  return new Promise((resolve, reject) => {
    const worker = new Worker(new URL("./import.worker.ts", import.meta.url), { type: "module" });
    const end = (settle: () => void) => {
      worker.terminate();
      settle();
    };
    worker.onmessage = ({ data }: MessageEvent<ImportReply>) => {
      if ("prog" in data) showLoading(data.prog);
      else if ("err" in data) end(() => reject(new UnreadableFile(data.err)));
      else if ("none" in data) end(() => resolve(null));
      else
        end(() =>
          resolve({ intake: data.scan && unpackIntake(data.scan), sonar: data.son && unpackLog(data.son) }),
        );
    };
    worker.onerror = (event) => {
      event.preventDefault();
      end(() => reject(new Error(event.message || "worker")));
    };
    worker.postMessage(request);
  });
}
