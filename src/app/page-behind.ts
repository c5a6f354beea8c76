/**
 * The page behind the boat mode rests: nobody sees its maps and sonar pictures, and drawing them would keep STOP waiting.
 * What was asked for meanwhile is drawn once when the page is seen again.
 */

import { app } from "./state";

const missed = new Set<() => void>();

/** Whether this drawing has to wait for that. */
export function isBehind(draw: () => void): boolean {
  if (app.boatMode) missed.add(draw);
  return app.boatMode;
}

export function drawMissed(): void {
  const wanted = [...missed];
  missed.clear();
  for (const draw of wanted) draw();
}
