/** Times of the background builds and of the drawing, for a console: kept only where the sonar's debug handle is published. */

export interface EchoDebug {
  /** Phases of the builds: name, and ms since the build began. */
  ph?: [string, number][];
  /** Whole builds in ms. */
  am?: number[];
  /** Most slices that a picture is made in. */
  wn?: number;
}

declare global {
  interface Window {
    QLM_ECHO?: EchoDebug;
  }
}

/** Begins to measure one build. */
export function buildClock(): { phase(name: string): void; end(): void } {
  const started = performance.now();
  const elapsed = () => performance.now() - started;
  return {
    phase(name) {
      const debug = window.QLM_ECHO;
      if (!debug) return;
      debug.ph ??= [];
      debug.ph.push([name, elapsed()]);
    },
    end() {
      const debug = window.QLM_ECHO;
      if (!debug) return;
      debug.am ??= [];
      debug.am.push(Math.round(elapsed()));
    },
  };
}

/** By name the time of a drawing in ms, and by name and "#" how often it ran; null until somebody asks. */
let totals: Record<string, number> | null = null;

export function timeDrawing(): Record<string, number> {
  totals ??= {};
  return totals;
}

export function timed<Args extends unknown[], Result>(
  name: string,
  draw: (...args: Args) => Result,
  ...args: Args
): Result {
  if (!totals) return draw(...args);
  const started = performance.now();
  try {
    return draw(...args);
  } finally {
    totals[name] = (totals[name] ?? 0) + performance.now() - started;
    totals[`${name}#`] = (totals[`${name}#`] ?? 0) + 1;
  }
}
