/**
 * The sonar's background workers. A picture is made in slices of its columns: for each its worker reads just the pings that it
 * shows, so that neither the page nor a worker keeps a recording. After a failure the page does the work itself.
 */

import { cutLog, readPings, storePings } from "../scan/pings";
import type { SonarLog } from "../scan/records";
import { type Found, type Search, search } from "./detection";
import { readWater, type WaterLevels } from "./fish";
import { type PaintJob, paintPx } from "./paint";
import { makeSlice, type PictureParams, type Slice } from "./slice";
import { synthEcho } from "./synthetic";
import type { Track } from "./track";
import { pingsFor } from "./values";

type Pixels = Uint8ClampedArray<ArrayBuffer>;

/** What a worker is asked, and what it gives. */
export interface Requests {
  /** Makes a slice, which the worker keeps; null when a newer picture has been begun. */
  values: {
    asks: { picture: number; log: SonarLog; params: PictureParams; x0: number; x1: number };
    gives: Slice | null;
  };
  paint: { asks: Omit<PaintJob, "V"> & { picture: number; x0: number }; gives: Pixels | null };
  water: { asks: { log: SonarLog; track: Track }; gives: WaterLevels };
  search: { asks: { log: SonarLog; wanted: Search }; gives: Found };
  synthesise: { asks: Pick<Track, "t" | "d">; gives: SonarLog | null };
}

export interface WorkerRequest {
  id: number;
  name: keyof Requests;
  asks: unknown;
}

const MOST_WORKERS = 4;
/** A slice has about so many columns, and no more bytes of pings than a worker has memory for. */
const SLICE_COLUMNS = 500;
const SLICE_BYTES = 32_000_000;

let workers: Worker[] = [];
/** A worker has failed or couldn't start: no others are tried. */
let failed = false;
let lastId = 0;
/** Called with each answer, or with undefined when none will come. */
const waiting = new Map<number, (gives: unknown) => void>();

function start(): void {
  if (workers.length || failed) return;
  const processors = navigator.hardwareConcurrency || 4;
  for (let i = 0; i < Math.max(1, Math.min(MOST_WORKERS, processors - 2)); i++) {
    const worker = startOne();
    if (worker) workers.push(worker);
  }
}

/** Null when no worker can start. */
function startOne(): Worker | null {
  if (failed) return null;
  try {
    const worker = new Worker(new URL("./echo.worker.ts", import.meta.url), { type: "module" });
    worker.onmessage = ({ data }: MessageEvent<{ id: number; gives: unknown }>) =>
      settle(data.id, data.gives);
    worker.onmessageerror = fail;
    worker.onerror = (event) => {
      event.preventDefault();
      fail();
    };
    return worker;
  } catch {
    fail();
    return null;
  }
}

function settle(id: number, gives: unknown): void {
  const answer = waiting.get(id);
  waiting.delete(id);
  answer?.(gives);
}

function fail(): void {
  failed = true;
  for (const worker of workers) worker.terminate();
  workers = [];
  for (const id of [...waiting.keys()]) settle(id, undefined);
}

/** Undefined when there is no worker to do it, or when it failed. */
function ask<Name extends keyof Requests>(
  worker: Worker | null,
  name: Name,
  asks: Requests[Name]["asks"],
): Promise<Requests[Name]["gives"] | undefined> {
  const id = ++lastId;
  return new Promise((resolve) => {
    if (!worker || failed) {
      resolve(undefined);
      return;
    }
    waiting.set(id, (gives) => resolve(gives as Requests[Name]["gives"] | undefined));
    worker.postMessage({ id, name, asks } satisfies WorkerRequest);
  });
}

/** The worker that makes a slice also paints it, because it has the values. */
const workerFor = (slice: number) => workers[slice % workers.length] ?? null;

let lastSearch: Promise<unknown> = Promise.resolve();

/** In a worker of its own, which ends afterwards: a worker doesn't give memory back while it lives, and a recording is large. */
async function searchAway(log: SonarLog, wanted: Search): Promise<Found> {
  const worker = startOne();
  const found = await ask(worker, "search", { log, wanted });
  worker?.terminate();
  return found ?? search(await readPings(log), wanted);
}

/** A picture whose values are kept by the workers. */
export interface EchoPicture {
  slices: Slice[];
  /** Paints it in the colours of a table, slice by slice; false when a newer picture has replaced it. */
  paint(colours: Uint8Array, put: (pixels: Pixels, x0: number, width: number) => void): Promise<boolean>;
}

let lastPicture = 0;

/** All methods that read pings reject when the browser has lost the recording. */
export const EchoWorkers = {
  /** Null when a newer picture has been begun meanwhile. */
  async run(log: SonarLog, params: PictureParams): Promise<EchoPicture | null> {
    start();
    const picture = ++lastPicture;
    const { pw, ph } = params;
    const [first, end] = pingsFor(log.t, params, 0, pw);
    const bytes = (log.ends[end - 1] ?? 0) - (log.ends[first - 1] ?? 0);
    const wanted = Math.max(1, Math.round(pw / SLICE_COLUMNS), Math.ceil(bytes / SLICE_BYTES));
    const n = Math.min(wanted, window.QLM_ECHO?.wn || wanted);
    const edges = Array.from({ length: n + 1 }, (_, i) => Math.floor((pw * i) / n));
    const parts = edges.slice(1).map((x1, i) => {
      const x0 = edges[i];
      return { x0, x1, log: cutLog(log, ...pingsFor(log.t, params, x0, x1)) };
    });
    /** Values of the slices that the page had to make itself. */
    const here = new Map<number, Float32Array>();

    const made = await Promise.all(
      parts.map(async ({ x0, x1, log }, i) => {
        const slice = await ask(workerFor(i), "values", { picture, log, params, x0, x1 });
        if (slice !== undefined) return slice;
        const [own, values] = await makeSlice(log, params, x0, x1);
        here.set(x0, values);
        return own;
      }),
    );
    const slices = made.filter((slice) => slice !== null);
    if (slices.length < n || picture !== lastPicture) return null;

    return {
      slices,
      async paint(L, put) {
        const painted = await Promise.all(
          parts.map(async ({ x0, x1, log }, i) => {
            const job = { x0, pw: x1 - x0, ph, L };
            let pixels = here.has(x0) ? undefined : await ask(workerFor(i), "paint", { ...job, picture });
            if (pixels === undefined) {
              const V = here.get(x0) ?? (await makeSlice(log, params, x0, x1))[1];
              pixels = paintPx({ ...job, V });
            }
            if (pixels) put(pixels, x0, x1 - x0);
            return pixels !== null;
          }),
        );
        return painted.every(Boolean);
      },
    };
  },

  async water(log: SonarLog, track: Track): Promise<WaterLevels> {
    start();
    return (await ask(workerFor(0), "water", { log, track })) ?? readWater(log, track);
  },

  /** Looks through a whole recording. One at a time, because each needs so much memory. */
  search(log: SonarLog, wanted: Search): Promise<Found> {
    const found = lastSearch.then(() => searchAway(log, wanted));
    lastSearch = found.catch(() => {});
    return found;
  },

  async synthesise(track: Pick<Track, "t" | "d">): Promise<SonarLog | null> {
    start();
    const log = await ask(workerFor(0), "synthesise", track);
    if (log !== undefined) return log;
    const pings = synthEcho(track);
    return pings && storePings(pings);
  },
};
