/**
 * The page behind the boat mode rests: nobody sees its maps and sonar pictures, and drawing them would keep STOP waiting.
 * What was asked for meanwhile is drawn once when the page is seen again.
 */

import { app } from "../app/state";
import { drawEcho, drawFishDepthChart, rebuildEcho, renderEcho } from "../echo/operations";
import { compose, drawLegend, drawMap } from "../map/operations";

const drawings = [drawMap, compose, drawLegend, renderEcho, rebuildEcho, drawEcho, drawFishDepthChart];
const missed = new Set<() => void>();

export function setUpPageBehind(): void {
  for (const draw of drawings) {
    draw.around((run) => {
      if (app.boatMode) missed.add(draw);
      else run();
    });
  }
}

export function drawMissed(): void {
  const wanted = drawings.filter((draw) => missed.has(draw));
  missed.clear();
  for (const draw of wanted) draw();
}
