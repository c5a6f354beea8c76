/** What the sonar offers to a console, in test mode or with a parameter `dbg…`. */

import { testMode } from "../app/session";
import { app } from "../app/state";
import { timeDrawing } from "../base/timing";
import { EchoCache } from "./pictures";
import { echoSig } from "./window";

export function publishEchoHandle(): void {
  const asked = [...new URLSearchParams(location.search).keys()].some((name) => name.startsWith("dbg"));
  if (!testMode() && !asked) return;
  const shown = { S: () => app.grid, sel: () => app.sel, play: () => app.play };
  Object.assign(window, { QLM_ECHO: { EchoCache, echoSig, ...shown, prof: timeDrawing } });
}
