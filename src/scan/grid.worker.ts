/** Grids one job after another away from the page. */

import type { GridReply, GridRequest } from "./grid-worker";
import { gridsOf } from "./gridding";
import { layerBuffers } from "./packed";

self.onmessage = ({ data: { id, job } }: MessageEvent<GridRequest>) => {
  const g = gridsOf(job);
  const reply: GridReply = { id, g };
  postMessage(reply, { transfer: layerBuffers(g, g.finished ?? {}) });
};
