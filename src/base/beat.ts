/**
 * Timers for whatever keeps the boat safe. A locked tablet hides the page, and the browser runs the timers of a hidden page
 * once a minute. Those of a worker go on: it wakes these here in time. Without it they are like any other.
 */

import { steadyNow } from "./clock";
import { attempt } from "./guard";

/** Calls back each number that it gets, after so many ms. */
const WORKER = "onmessage = ({ data: [id, ms] }) => setTimeout(postMessage, ms, id);";

const waiting = new Map<number, { due: number; run: () => void }>();
let last = 0;
/** Only while the page is hidden. */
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

/** Nothing is fetched for it: the boat's Wi-Fi has no internet. */
function startWorker(): Worker {
  const address = URL.createObjectURL(new Blob([WORKER], { type: "text/javascript" }));
  const started = new Worker(address);
  started.onmessage = ({ data }: MessageEvent<number>) => waiting.get(data)?.run();
  return started;
}

/** Runs something once, after so many ms. Gives what ends the waiting. */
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

/** Runs something again and again, so many ms apart. Gives what ends that. */
export function every(ms: number, run: () => void): () => void {
  const next = () => {
    end = after(ms, next);
    run();
  };
  let end = after(ms, next);
  return () => end();
}
