/** Times of the background builds, for a console: kept only where the sonar's debug handle is published. */

interface EchoDebug {
  /** Phases of the builds: name, and ms since the build began. */
  ph?: [string, number][];
  /** Whole builds in ms. */
  am?: number[];
  /** Most slices that a picture is made in. */
  wn?: number;
  /** Time of the replay's cursor. */
  play?(): number;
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
