/** Grids jobs on one background worker, which lives as long as the app; after a failure the page does it itself. */

import type { GridJob, GridSet } from "./grid";
import { gridsOf } from "./gridding";
import { layerBuffers } from "./packed";

export interface GridRequest {
  id: number;
  job: GridJob;
}

export interface GridReply {
  id: number;
  g: GridSet;
}

export const GridWorker = {
  w: null as Worker | null,
  /** The worker failed or was refused; no other one is tried. */
  bad: false,
  /** The last job's number. */
  n: 0,
  /** What to do with each pending job's result; null when the worker won't deliver any. */
  cb: new Map<number, (set: GridSet | null) => void>(),

  /** The gridded job; already complete when the page had to do the work. */
  run(job: GridJob): Promise<GridSet> {
    if (!GridWorker.w && !GridWorker.bad) start();
    const worker = GridWorker.w;
    if (!worker) return gridHere(job);
    const id = ++GridWorker.n;
    return new Promise((resolve) => {
      GridWorker.cb.set(id, (set) => resolve(set ?? gridHere(job)));
      try {
        const copy = copyOf(job);
        worker.postMessage({ id, job: copy } satisfies GridRequest, layerBuffers(copy));
      } catch {
        fail();
      }
    });
  },
};

const copied = (layer: Float64Array | null) => layer?.slice() ?? null;

/** To be handed over: a message that copies the layers itself takes three times as long. */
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

/** Does the work before it returns. */
const gridHere = (job: GridJob) => new Promise<GridSet>((resolve) => resolve(gridsOf(job)));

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

function take(id: number): ((set: GridSet | null) => void) | undefined {
  const callback = GridWorker.cb.get(id);
  GridWorker.cb.delete(id);
  return callback;
}

/** The pending jobs fall to the page, the oldest first. */
function fail(): void {
  GridWorker.bad = true;
  GridWorker.w?.terminate();
  GridWorker.w = null;
  for (const id of [...GridWorker.cb.keys()]) take(id)?.(null);
}
