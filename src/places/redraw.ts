/** Draws the map anew after the user has switched scans on or off: once for several switches in a row. */

import { endLoading, showLoading, yieldToPaint } from "../app/loading";
import { Live } from "../boat/live";
import { buildLiveMap } from "../live/build";
import { importing } from "../survey/import";
import { rebuildAwaited } from "../survey/rebuild";
import { texts } from "../texts";

const PAUSE = 250;

let timer = 0;

export function redrawSoon(): void {
  clearTimeout(timer);
  timer = window.setTimeout(redrawNow, PAUSE);
}

/** Whether the map doesn't show the latest switches yet. */
export const isRedrawDue = () => timer !== 0;

export function redrawNow(): Promise<void> {
  clearTimeout(timer);
  timer = 0;
  // An import that is under way has its own loading dialog, and draws the map itself: wait for it.
  return importing(async () => {
    showLoading(texts.library.drawing);
    await yieldToPaint();
    const drawn = await rebuildAwaited();
    if (Live.on) buildLiveMap(true);
    endLoading(drawn);
  });
}
