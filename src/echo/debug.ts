/** What the sonar offers to a console, in test mode or with a parameter `dbg…`. */

import { testMode } from "../app/session";
import { app } from "../app/state";
import { compose, drawMap } from "../map/operations";
import { setPlay } from "../survey/operations";
import { drawEcho, drawEchoPane, echoSlice } from "./operations";
import { EchoCache } from "./pictures";
import { echoSig } from "./window";

export function publishEchoHandle(): void {
  const asked = [...new URLSearchParams(location.search).keys()].some((name) => name.startsWith("dbg"));
  if (!testMode() && !asked) return;
  const QLM_ECHO = { EchoCache, echoSig, S: () => app.grid, sel: () => app.sel, play: () => app.play, prof };
  Object.assign(window, { QLM_ECHO });
}

/** From now on measures the drawing: by name the time in ms, and by name and "#" the number of calls. */
function prof(): Record<string, number> {
  const totals: Record<string, number> = {};
  const measure = <Result>(name: string, run: () => Result): Result => {
    const started = performance.now();
    try {
      return run();
    } finally {
      totals[name] = (totals[name] ?? 0) + performance.now() - started;
      totals[`${name}#`] = (totals[`${name}#`] ?? 0) + 1;
    }
  };
  for (const [name, drawing] of Object.entries({ compose, drawEcho, setPlay, drawMap })) {
    drawing.around((run) => measure(name, run));
  }
  echoSlice.around((run) => measure("echoSlice", run));
  drawEchoPane.around((run, { cv, main }) => measure(`canvas:${cv.id || "?"}${main ? "(main)" : ""}`, run));
  return totals;
}
