/** The page's side of the worker that stores tiles. When there is none, the page does the work itself. */

import { errand } from "../base/errand";
import { type StoredTiles, storeTiles } from "./tile-storing";

/** What the page sends: addresses begin the work. */
export type TileOrder = readonly string[] | "stop" | "hurry";
/** Null when the worker can't store anything. */
export type TileReport = { done: number; fail: number } | { stored: StoredTiles | null };

/** How often the page checks whether the worker must stop, in ms. */
const STOP_CHECK = 100;

/** Like `storeTiles`, but in a worker: each of thousands of tiles would keep the page busy for some milliseconds. */
export const storeTilesAside: typeof storeTiles = async (addresses, progress, stop, hurry) => {
  const stored = await inWorker(addresses, progress, stop, hurry).catch((error) => {
    console.info("tile worker:", error);
    return null;
  });
  return stored ?? storeTiles(addresses, progress, stop, hurry);
};

async function inWorker(...[addresses, progress, stop, hurry]: Parameters<typeof storeTiles>) {
  const worker = new Worker(new URL("./tile.worker.ts", import.meta.url), { type: "module" });
  const order = (order: TileOrder) => worker.postMessage(order);
  const checking = setInterval(() => stop() && order("stop"), STOP_CHECK);
  const breakOff = () => order("hurry");
  hurry?.addEventListener("abort", breakOff);
  try {
    return await errand(worker, addresses, (report: TileReport) => {
      if ("stored" in report) return report.stored;
      progress(report.done, report.fail);
    });
  } finally {
    clearInterval(checking);
    hurry?.removeEventListener("abort", breakOff);
  }
}
