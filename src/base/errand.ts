/** A worker that does one task and is then terminated. */

/**
 * `hear` gets each reply of the worker, and returns `undefined` until one brings the result. The promise fails when `hear`
 * throws, when the worker fails, and when the signal aborts.
 */
export function errand<Reply, Result>(
  worker: Worker,
  request: unknown,
  hear: (reply: Reply) => Result | undefined,
  transfer: Transferable[] = [],
  signal?: AbortSignal,
): Promise<Result> {
  // Removes the listener from a signal that lives longer, and would keep the result in memory.
  const over = new AbortController();
  return new Promise<Result>((resolve, reject) => {
    signal?.addEventListener("abort", () => reject(signal.reason), { signal: over.signal });
    worker.onmessage = ({ data }: MessageEvent<Reply>) => {
      try {
        const result = hear(data);
        if (result !== undefined) resolve(result);
      } catch (error) {
        reject(error);
      }
    };
    worker.onerror = (event) => {
      event.preventDefault();
      reject(new Error(event.message || "worker"));
    };
    worker.postMessage(request, transfer);
  }).finally(() => {
    over.abort();
    worker.terminate();
  });
}
