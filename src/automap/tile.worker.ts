/** Stores tiles away from the page. */

import { storeTiles } from "./tile-storing";
import type { TileOrder, TileReport } from "./tile-worker";

const answer = (report: TileReport) => postMessage(report);

/**
 * Never set back: the page starts a new worker for each list.
 */
let isStopped = false;
const hurry = new AbortController();

// Called again while a list is being stored, which is how "stop" and "hurry" reach the running
// work.
self.onmessage = async ({ data: order }: MessageEvent<TileOrder>) => {
  if (order === "stop") isStopped = true;
  else if (order === "hurry") hurry.abort();
  else {
    const progress = (done: number, fail: number) => answer({ done, fail });
    // Null makes the page store the tiles itself.
    const stored = await storeTiles(order, progress, () => isStopped, hurry.signal).catch(() => null);
    answer({ stored });
  }
};
