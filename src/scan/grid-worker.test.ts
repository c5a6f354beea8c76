import { afterEach, expect, test, vi } from "vitest";
import type { GridJob } from "./grid";
import { type GridReply, type GridRequest, GridWorker } from "./grid-worker";
import { gridsOf } from "./gridding";

const job = (depth: number): GridJob => ({
  ...{ nx: 3, ny: 3, xmin: 0, ymin: 0, step: 1 },
  ...{ xs: Float64Array.of(1), ys: Float64Array.of(1), ts: Float64Array.of(0), br: Uint8Array.of(1) },
  ...{ d: Float64Array.of(depth), h: null, w: null, m: null, e: null },
});

class FakeWorker {
  static started: FakeWorker[] = [];
  asked: GridRequest[] = [];
  onmessage: (event: { data: GridReply }) => void = () => {};
  onerror: (event: Event) => void = () => {};
  terminate = vi.fn();
  constructor() {
    FakeWorker.started.push(this);
  }
  postMessage(request: GridRequest) {
    this.asked.push(request);
  }
}

afterEach(() => {
  vi.unstubAllGlobals();
  FakeWorker.started = [];
  GridWorker.w = null;
  GridWorker.bad = false;
});

test("each caller gets the grid of his own job", async () => {
  vi.stubGlobal("Worker", FakeWorker);
  const results = [GridWorker.run(job(2)), GridWorker.run(job(3))];
  const [worker] = FakeWorker.started;
  for (const request of worker.asked.toReversed()) {
    if ("job" in request) worker.onmessage({ data: { id: request.id, g: gridsOf(request.job) } });
  }
  expect((await Promise.all(results)).map((set) => set.dl[0])).toEqual([2, 3]);
});

test("when the worker fails the page grids the pending jobs, and every later one", async () => {
  vi.stubGlobal("Worker", FakeWorker);
  const answered: number[] = [];
  const pending = [2, 3].map((depth) => GridWorker.run(job(depth)).then((set) => answered.push(set.dl[0])));
  FakeWorker.started[0].onerror(new Event("error"));
  await Promise.all(pending);
  expect(answered).toEqual([2, 3]);
  expect((await GridWorker.run(job(4))).dl[0]).toBe(4);
  expect(FakeWorker.started).toHaveLength(1);
});

test("where no worker can start the page does the work", async () => {
  vi.stubGlobal("Worker", undefined);
  expect((await GridWorker.run(job(5))).cur[4]).toBe(5);
});
