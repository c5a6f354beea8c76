/**
 * The sonar's background workers. A picture is made in slices of its columns, each with just the pings that it shows, so
 * that no worker keeps a recording and no message holds the page up. After a failure the page does the work itself.
 */

import { breathe } from "../base/breathe";
import { buffersOf, cutPings, type PackedPings, pingsOf } from "../scan/pings";
import type { SonarLog } from "../scan/records";
import { type Found, type Search, search } from "./detection";
import { type PaintJob, paintPx } from "./paint";
import { synthEcho } from "./synthetic";
import type { Track } from "./track";
import { type EchoParams, echoV, pingsFor, samplesFor } from "./values";
import { type Levels, levelsOf } from "./white-point";

type Pixels = Uint8ClampedArray<ArrayBuffer>;
type SliceParams = Omit<EchoParams, "T" | "A" | "x0" | "x1"> & { x0: number; x1: number };
type Scale = Pick<SonarLog, "dec" | "bin">;

/** What a worker is asked, and what it gives. */
export interface Requests {
  /** A slice is made and kept; null when a newer picture has been begun. */
  values: { asks: SliceParams & { picture: number; pings: PackedPings }; gives: Levels | null };
  paint: { asks: Omit<PaintJob, "V"> & { picture: number; x0: number }; gives: Pixels | null };
  /** A stretch of the recording that the next search looks through. */
  record: { asks: PackedPings; gives: null };
  search: { asks: Search & { scale: Scale }; gives: Found };
  synthesise: { asks: Pick<Track, "t" | "d">; gives: PackedPings | null };
}

export interface WorkerRequest {
  id: number;
  name: keyof Requests;
  asks: unknown;
}

const MOST_WORKERS = 4;
/** A slice has about so many columns, and no more bytes of pings than are copied in a moment. */
const SLICE_COLUMNS = 500;
const SLICE_BYTES = 8_000_000;

let workers: Worker[] = [];
/** They failed or were refused; no others are tried. */
let failed = false;
let lastId = 0;
/** What to do with each answer; undefined when none will come. */
const waiting = new Map<number, (gives: unknown) => void>();

function start(): void {
  if (workers.length || failed) return;
  const processors = navigator.hardwareConcurrency || 4;
  for (let i = 0; i < Math.max(1, Math.min(MOST_WORKERS, processors - 2)); i++) {
    const worker = startOne();
    if (worker) workers.push(worker);
  }
}

/** Null when none can start. */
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

/** Undefined when there is no worker to do it. */
function ask<Name extends keyof Requests>(
  worker: Worker | null,
  name: Name,
  asks: Requests[Name]["asks"],
  transfer: Transferable[] = [],
): Promise<Requests[Name]["gives"] | undefined> {
  const id = ++lastId;
  return new Promise((resolve) => {
    if (!worker || failed) {
      resolve(undefined);
      return;
    }
    waiting.set(id, (gives) => resolve(gives as Requests[Name]["gives"] | undefined));
    worker.postMessage({ id, name, asks } satisfies WorkerRequest, transfer);
  });
}

/** Each slice of a picture has its own, which paints it too. */
const workerFor = (slice: number) => workers[slice % workers.length] ?? null;

let lastSearch: Promise<unknown> = Promise.resolve();

/** In a worker of its own: what has lain in one stays in its memory as long as it lives, and a recording is large. */
async function searchAway(log: SonarLog, wanted: Search): Promise<Found> {
  const worker = startOne();
  const scale = { dec: log.dec, bin: log.bin };
  const stretch = Math.max(1, Math.floor(SLICE_BYTES / (log.a[0]?.length || 1)));
  for (let i = 0; worker && i < log.t.length; i += stretch) {
    const pings = cutPings(log, i, Math.min(log.t.length, i + stretch));
    void ask(worker, "record", pings, buffersOf(pings));
    await breathe();
  }
  const found = await ask(worker, "search", { ...wanted, scale });
  worker?.terminate();
  return found ?? search(log, wanted);
}

/** A picture whose values lie with the workers. */
export interface EchoPicture {
  /** What the white point comes from. */
  levels: Levels[];
  /** Paints it in the colours of a table, slice by slice; false when a newer picture has taken its place. */
  paint(colours: Uint8Array, put: (pixels: Pixels, x0: number, width: number) => void): Promise<boolean>;
}

let lastPicture = 0;

export const EchoWorkers = {
  /** Null when a newer picture has been begun meanwhile. */
  async run(params: EchoParams): Promise<EchoPicture | null> {
    start();
    const picture = ++lastPicture;
    const { T, A, ...rest } = params;
    const { pw, ph } = params;
    const samples = samplesFor(params);
    const [first, end] = pingsFor(params, 0, pw);
    const bytes = (end - first) * Math.min(samples, A[first]?.length ?? 0);
    const wanted = Math.max(1, Math.round(pw / SLICE_COLUMNS), Math.ceil(bytes / SLICE_BYTES));
    const n = Math.min(wanted, window.QLM_ECHO?.wn || wanted);
    const edges = Array.from({ length: n + 1 }, (_, i) => Math.floor((pw * i) / n));
    /** What the page had to make itself. */
    const here = new Map<number, Float32Array>();

    const makeSlice = async (i: number, pings: PackedPings): Promise<Levels | null> => {
      const slice = { x0: edges[i], x1: edges[i + 1] };
      const levels = await ask(
        workerFor(i),
        "values",
        { ...rest, ...slice, picture, pings },
        buffersOf(pings),
      );
      if (levels !== undefined) return levels;
      const values = echoV({ ...params, ...slice });
      here.set(slice.x0, values);
      return levelsOf(values, { ...params, ...slice });
    };
    const slices: Promise<Levels | null>[] = [];
    for (let i = 0; i < n; i++) {
      const [from, to] = pingsFor(params, edges[i], edges[i + 1]);
      slices.push(makeSlice(i, cutPings({ t: T, a: A }, from, to, samples)));
      await breathe();
    }
    const levels = (await Promise.all(slices)).filter((slice) => slice !== null);
    if (levels.length < n || picture !== lastPicture) return null;

    return {
      levels,
      async paint(L, put) {
        const painted = await Promise.all(
          slices.map(async (_, i) => {
            const [x0, x1] = [edges[i], edges[i + 1]];
            const job = { x0, pw: x1 - x0, ph, L };
            let pixels = here.has(x0) ? undefined : await ask(workerFor(i), "paint", { ...job, picture });
            if (pixels === undefined) {
              pixels = paintPx({ ...job, V: here.get(x0) ?? echoV({ ...params, x0, x1 }) });
            }
            if (pixels) put(pixels, x0, x1 - x0);
            return pixels !== null;
          }),
        );
        return painted.every(Boolean);
      },
    };
  },

  /** Looks through a whole recording. One after another: each goes over in pieces. */
  search(log: SonarLog, wanted: Search): Promise<Found> {
    const found = lastSearch.then(() => searchAway(log, wanted));
    lastSearch = found.catch(() => {});
    return found;
  },

  async synthesise(track: Pick<Track, "t" | "d">): Promise<Pick<SonarLog, "t" | "a"> | null> {
    start();
    const pings = await ask(workerFor(0), "synthesise", track);
    if (pings === undefined) return synthEcho(track);
    return pings && { t: pings.t, a: pingsOf(pings) };
  },
};
