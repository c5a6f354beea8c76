/** A worker for one errand, which ends with its last word. */

/**
 * `hear` gives the result once a reply brings it, and undefined until then; what it throws ends the errand, too, and so does
 * the signal.
 */
export function errand<Reply, Result>(
  worker: Worker,
  request: unknown,
  hear: (reply: Reply) => Result | undefined,
  transfer: Transferable[] = [],
  signal?: AbortSignal,
): Promise<Result> {
  // A signal that lives longer would keep the result.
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
