/** Grids one job after another away from the page. */

import type { GridReply, GridRequest } from "./grid-worker";
import { gridsOf } from "./gridding";

self.onmessage = ({ data: { id, job } }: MessageEvent<GridRequest>) => {
  const g = gridsOf(job);
  const reply: GridReply = { id, g };
  const layers = Object.values(g) as (Float64Array<ArrayBuffer> | null)[];
  postMessage(reply, { transfer: layers.flatMap((layer) => (layer ? [layer.buffer] : [])) });
};
