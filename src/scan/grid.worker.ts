/** The grid worker: grids one job after another off the main thread, and smooths grids anew. */

import { finished } from "./finish";
import type { GridReply, GridRequest } from "./grid-worker";
import { gridsOf } from "./gridding";
import { layerBuffers } from "./packed";

self.onmessage = ({ data }: MessageEvent<GridRequest>) => {
  const g = "job" in data ? gridsOf(data.job) : finished(data.grid, data.smoothing);
  const reply: GridReply = { id: data.id, g };
  postMessage(reply, { transfer: layerBuffers(g, "finished" in g ? (g.finished ?? {}) : {}) });
};
