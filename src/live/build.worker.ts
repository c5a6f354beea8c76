/** Makes a scan of the running recording away from the page. */

import { layerBuffers } from "../scan/packed";
import type { BuildAnswer } from "./build-worker";
import { GrowingScan, type Growth } from "./growing-scan";

const recording = new GrowingScan();

const answer = (reply: BuildAnswer, transfer: Transferable[] = []) => postMessage(reply, { transfer });

self.onmessage = async ({ data }: MessageEvent<Growth>) => {
  try {
    const grown = await recording.make(data);
    // The layers' buffers move to the page instead of being copied, so this side can't read them
    // afterwards; without a grid, only the scan's are listed.
    answer({ grown }, layerBuffers(grown.scan, grown.grid ?? {}));
  } catch (error) {
    answer({ failure: String(error) });
  }
};
