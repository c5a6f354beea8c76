/** Grids one job after another away from the page. */

import type { GridReply, GridRequest } from "./grid-worker";
import { gridsOf } from "./gridding";

self.onmessage = ({ data: { id, job } }: MessageEvent<GridRequest>) => {
  const g = gridsOf(job);
  const reply: GridReply = { id, g };
  // Two names may stand for one layer.
  const buffers = new Set<ArrayBuffer>();
  for (const value of [...Object.values(g), ...Object.values(g.finished ?? {})]) {
    if (value instanceof Float64Array) buffers.add(value.buffer as ArrayBuffer);
  }
  postMessage(reply, { transfer: [...buffers] });
};
