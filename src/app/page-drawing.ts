/**
 * The page behind the boat mode rests: nobody sees its maps and sonar pictures, and drawing them would keep STOP waiting.
 * What was asked for meanwhile is drawn once when the page is seen again.
 */

import { breathe } from "../base/breathe";
import { news } from "../base/operation";
import { timed } from "../base/timing";
import { app } from "./state";

/** The system has taken what was drawn, usually from a tablet's app in the background. All canvases are empty. */
export const picturesLost = news();

const missed = new Set<() => void>();

/** `name` is what a console measures it under. */
export function pageDrawing(name: string, draw: () => void): () => void {
  const drawing = () => {
    if (app.boatMode) missed.add(drawing);
    else timed(name, draw);
  };
  return drawing;
}

/** One thing after the other: until then the page shows what it did. */
export async function drawMissed(): Promise<void> {
  const wanted = [...missed];
  missed.clear();
  for (const draw of wanted) {
    await breathe();
    draw();
  }
}
