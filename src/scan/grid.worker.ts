/** Grids one job after another away from the page, and smooths grids anew. */

import { finished } from "./finish";
import type { GridReply, GridRequest } from "./grid-worker";
import { gridsOf } from "./gridding";
import { layerBuffers } from "./packed";

self.onmessage = ({ data }: MessageEvent<GridRequest>) => {
  const g = "job" in data ? gridsOf(data.job) : finished(data.grid, data.smoothing);
  const reply: GridReply = { id: data.id, g };
  postMessage(reply, { transfer: layerBuffers(g, "finished" in g ? (g.finished ?? {}) : {}) });
};
