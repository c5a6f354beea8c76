/** Reads one export away from the page: a ZIP, or a single file of the sonar. */

import { parseBath } from "./bathymetry";
import type { ImportReply, ImportRequest } from "./import-worker";
import { packLog, packRows } from "./packed";
import { type ReadScan, readZip } from "./read-file";
import { parseSonar } from "./sonar-file";

const answer = (reply: ImportReply, transfer: Transferable[] = []) => postMessage(reply, { transfer });

self.onmessage = async ({ data }: MessageEvent<ImportRequest>) => {
  try {
    const scan = await read(new Uint8Array(await data.file.arrayBuffer()), data);
    if (!scan) {
      answer({ none: true });
      return;
    }
    const rows = packRows(scan.rows);
    const son = scan.sonar && packLog(scan.sonar);
    answer({ rows, son }, [rows.buffer, ...(son ? [son.t.buffer, son.big.buffer, son.off.buffer] : [])]);
  } catch (error) {
    answer({ err: error instanceof Error ? error.message : String(error) });
  }
};

async function read(bytes: Uint8Array, { kind, messages }: ImportRequest): Promise<ReadScan | null> {
  if (kind === "bathymetry") return { rows: parseBath(bytes, messages), sonar: null };
  if (kind === "sonar") return { rows: [], sonar: parseSonar(bytes, messages) };
  return readZip(bytes, messages, (prog) => answer({ prog }));
}
