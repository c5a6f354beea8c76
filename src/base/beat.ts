/**
 * Timers that keep the boat safe. A locked tablet hides the page, and browsers run the timers of a hidden page only once a
 * minute, but those of a worker in time. So a worker wakes these timers while the page is hidden; without one they are like any
 * other.
 */

import { steadyNow } from "./clock";
import { attempt } from "./guard";

/** The worker's script: posts the id of each timer back after its delay. */
const WORKER = "onmessage = ({ data: [id, ms] }) => setTimeout(postMessage, ms, id);";

const waiting = new Map<number, { due: number; run: () => void }>();
let last = 0;
/** Runs only while the page is hidden. */
let worker: Worker | null = null;

export function setUpBeat(): void {
  document.addEventListener("visibilitychange", followPage);
  followPage();
}

function followPage(): void {
  worker?.terminate();
  worker = document.hidden ? (attempt("beat", startWorker) ?? null) : null;
  for (const [id, { due }] of waiting) worker?.postMessage([id, due - steadyNow()]);
}

/** The script comes from a blob, not from the network: the boat's Wi-Fi has no internet. */
function startWorker(): Worker {
  const address = URL.createObjectURL(new Blob([WORKER], { type: "text/javascript" }));
  const started = new Worker(address);
  started.onmessage = ({ data }: MessageEvent<number>) => waiting.get(data)?.run();
  return started;
}

/** Runs `run` once, after `ms` milliseconds. Returns the function that cancels it. */
export function after(ms: number, run: () => void): () => void {
  const id = ++last;
  const end = () => {
    clearTimeout(own);
    waiting.delete(id);
  };
  const finish = () => {
    end();
    run();
  };
  const own = setTimeout(finish, ms);
  waiting.set(id, { due: steadyNow() + ms, run: finish });
  worker?.postMessage([id, ms]);
  return end;
}

/** Runs `run` every `ms` milliseconds. Returns the function that stops it. */
export function every(ms: number, run: () => void): () => void {
  const next = () => {
    end = after(ms, next);
    run();
  };
  let end = after(ms, next);
  return () => end();
}
