/**
 * Grids jobs on one background worker, and smooths their grids anew. The worker lives as long as the app; after a failure
 * the page does the work itself.
 */

import { type FinishedLayers, finished, type RawGrid } from "./finish";
import type { GridJob, GridSet } from "./grid";
import { gridsOf } from "./gridding";
import { layerBuffers } from "./packed";

type GridTask = { job: GridJob } | { grid: RawGrid; smoothing: number };

export type GridRequest = GridTask & { id: number };

export interface GridReply {
  id: number;
  g: GridSet | FinishedLayers;
}

export const GridWorker = {
  w: null as Worker | null,
  /** The worker failed or was refused; no other one is tried. */
  bad: false,
  /** The last task's number. */
  n: 0,
  /** Callbacks for the results of the pending tasks; they get null when the worker has failed. */
  cb: new Map<number, (result: GridSet | FinishedLayers | null) => void>(),

  /** Starts the worker early, while the caller still prepares its job. */
  prepare(): void {
    if (!GridWorker.w && !GridWorker.bad) start();
  },

  /** Grids a job. Without a worker the page does it, before this returns. */
  run: (job: GridJob): Promise<GridSet> =>
    ask(
      () => ({ job: copyOf(job) }),
      () => gridsOf(job),
    ),

  /** The grid as it looks with this smoothing, in metres. */
  smooth: (grid: RawGrid, smoothing: number): Promise<FinishedLayers> =>
    ask(
      () => ({ grid: rawOf(grid), smoothing }),
      () => finished(grid, smoothing),
    ),
};

/** Gives a task to the worker. Without one, `here` does the same on the page, before this returns. */
function ask<Result extends GridSet | FinishedLayers>(
  taskOf: () => GridTask,
  here: () => Result,
): Promise<Result> {
  GridWorker.prepare();
  const worker = GridWorker.w;
  if (!worker) return new Promise((resolve) => resolve(here()));
  const id = ++GridWorker.n;
  return new Promise((resolve) => {
    // The worker answers each task with its own kind of result.
    GridWorker.cb.set(id, (result) => resolve((result as Result | null) ?? here()));
    try {
      const task = taskOf();
      worker.postMessage({ ...task, id } satisfies GridRequest, layerBuffers(...Object.values(task)));
    } catch {
      fail();
    }
  });
}

const copied = (layer: Float64Array | null) => layer?.slice() ?? null;

/** A copy whose buffers can be transferred: letting `postMessage` copy the layers takes three times as long. */
const copyOf = (job: GridJob): GridJob => ({
  ...job,
  xs: job.xs.slice(),
  ys: job.ys.slice(),
  ts: job.ts.slice(),
  d: job.d.slice(),
  h: copied(job.h),
  w: copied(job.w),
  m: copied(job.m),
  e: copied(job.e),
});

const rawOf = ({ nx, ny, step, filledRaw, rawH, rawW, rawM, rawE }: RawGrid): RawGrid => ({
  ...{ nx, ny, step, filledRaw: filledRaw.slice() },
  ...{ rawH: copied(rawH), rawW: copied(rawW), rawM: copied(rawM), rawE: copied(rawE) },
});

function start(): void {
  try {
    const worker = new Worker(new URL("./grid.worker.ts", import.meta.url), { type: "module" });
    worker.onmessage = ({ data }: MessageEvent<GridReply>) => take(data.id)?.(data.g);
    worker.onmessageerror = fail;
    worker.onerror = (event) => {
      event.preventDefault();
      fail();
    };
    GridWorker.w = worker;
  } catch {
    GridWorker.bad = true;
  }
}

function take(id: number): ((result: GridSet | FinishedLayers | null) => void) | undefined {
  const callback = GridWorker.cb.get(id);
  GridWorker.cb.delete(id);
  return callback;
}

/** The pending tasks fall to the page, the oldest first. */
function fail(): void {
  GridWorker.bad = true;
  GridWorker.w?.terminate();
  GridWorker.w = null;
  for (const id of [...GridWorker.cb.keys()]) take(id)?.(null);
}
