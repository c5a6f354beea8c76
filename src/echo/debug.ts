/** What the sonar offers to a console, in test mode or with a parameter `dbg…`. */

import { testMode } from "../app/session";
import { app } from "../app/state";
import { compose, drawMap } from "../map/operations";
import { EchoCache } from "./pictures";
import { timeDrawing, timed } from "./timings";
import { echoSig } from "./window";

export function publishEchoHandle(): void {
  const asked = [...new URLSearchParams(location.search).keys()].some((name) => name.startsWith("dbg"));
  if (!testMode() && !asked) return;
  const shown = { S: () => app.grid, sel: () => app.sel, play: () => app.play };
  Object.assign(window, { QLM_ECHO: { EchoCache, echoSig, ...shown, prof: timeDrawing } });
  for (const [name, drawing] of Object.entries({ compose, drawMap })) {
    drawing.around((run) => timed(name, run));
  }
}
