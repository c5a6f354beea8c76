/** Makes a scan of the running recording away from the page. */

import { layerBuffers } from "../scan/packed";
import type { BuildAnswer, BuildMessage } from "./build-worker";
import { GrowingScan } from "./growing-scan";

const recording = new GrowingScan();

const answer = (reply: BuildAnswer, transfer: Transferable[] = []) => postMessage(reply, { transfer });

self.onmessage = ({ data }: MessageEvent<BuildMessage>) => {
  if (!("make" in data)) {
    recording.add(data);
    return;
  }
  try {
    const grown = recording.make(data.make);
    answer({ grown }, layerBuffers(grown.scan, grown.grid ?? {}));
  } catch (error) {
    answer({ failure: String(error) });
  }
};
