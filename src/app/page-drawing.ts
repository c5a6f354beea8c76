/**
 * While the boat mode covers the page, its maps and sonar pictures aren't drawn: that would keep STOP waiting. What was asked for
 * meanwhile is drawn once when the page is visible again.
 */

import { breathe } from "../base/breathe";
import { news } from "../base/operation";
import { timed } from "../base/timing";
import { app } from "./state";

/** The system has emptied all canvases, usually while a tablet's app was in the background: they must be drawn again. */
export const picturesLost = news();

const missed = new Set<() => void>();

/** `name` is the name of its time in the console. */
export function pageDrawing(name: string, draw: () => void): () => void {
  const drawing = () => {
    if (app.boatMode) missed.add(drawing);
    else timed(name, draw);
  };
  return drawing;
}

/** Draws with a pause before each drawing, so that the page keeps responding. */
export async function drawMissed(): Promise<void> {
  const wanted = [...missed];
  missed.clear();
  for (const draw of wanted) {
    await breathe();
    draw();
  }
}
