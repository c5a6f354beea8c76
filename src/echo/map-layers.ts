/** Fish and snags of the recorded sonar on the bottom map, where the boat passed over them. */

import { app } from "../app/state";
import { stamp } from "../base/canvas-stamp";
import { U } from "../base/units";
import { drawAtOnce } from "../map/drawing-steps";
import { SteppedDrawing } from "../map/kept-drawing";
import { addOverlay } from "../map/layers";
import { uprightAt } from "../map/markers";
import { isOn } from "../map/option-values";
import { tripLines } from "../map/trip-layer";
import { screenX, screenY, view } from "../map/view";
import type { ScanPoint } from "../scan/records";
import { detectFish, detectSnags, searches } from "./findings";
import { drawFishGlyph, drawSnagMark, snagHeight } from "./glyphs";

export function addEchoLayers(): void {
  // Below the labels of scans (12) and of the bottom's shapes (20).
  addOverlay({ order: 11, draw: drawFindings });
}

/** From this zoom on, each mark has a label with its depth or height. */
const LABELS_FROM = 3;
/** Marks this far outside the map may still show at its edge. */
const MARGIN = 20;
/** More marks are too slow to draw in every frame of a moving map. */
const MANY = 50;
/** So many marks are drawn before other work of the page gets its turn. */
const AT_ONCE = 100;
const FISH_REACH = { side: 20, above: 8, below: 8 };

const kept = new SteppedDrawing(drawMarks, undefined, tripLines);

function drawFindings(ctx: CanvasRenderingContext2D): void {
  const fish = isOn("optFish");
  const snags = isOn("optSnag");
  let count = 0;
  for (const scan of app.scans) {
    if (scan.on && fish) count += detectFish(scan).length;
    if (scan.on && snags) count += detectSnags(scan).length;
  }
  if (!count) return;
  const content = `${view.mapRotation} ${fish} ${snags} ${searches.ended}`;
  if (kept.renew(content) || count > MANY) kept.copyTo(ctx);
  else drawAtOnce(drawMarks(ctx));
}

function* drawMarks(ctx: CanvasRenderingContext2D): Generator<void> {
  const labelled = view.VZ >= LABELS_FROM;
  const scans = app.scans.filter(({ on }) => on);
  let drawn = 0;
  for (const { p, d, sz } of isOn("optFish") ? scans.flatMap(detectFish) : []) {
    if (++drawn % AT_ONCE === 0) yield;
    markAt(ctx, p, (x, y) => {
      if (labelled) drawFishGlyph(ctx, x, y, sz, U.d(d, 1));
      else stamp(ctx, x, y, `fish ${sz}`, FISH_REACH, (own) => drawFishGlyph(own, 0, 0, sz, ""));
    });
  }
  for (const { p, h } of isOn("optSnag") ? scans.flatMap(detectSnags) : []) {
    if (++drawn % AT_ONCE === 0) yield;
    markAt(ctx, p, (x, y) => drawSnagMark(ctx, x, y, labelled ? snagHeight(h) : ""));
  }
}

function markAt(ctx: CanvasRenderingContext2D, point: ScanPoint, draw: (x: number, y: number) => void): void {
  const x = screenX(point.x);
  const y = screenY(point.y);
  // The points of a scan that has just got its sonar have no position on the map before the next merge.
  if (Number.isNaN(x + y)) return;
  if (x < -MARGIN || y < -MARGIN || x > view.canvasW + MARGIN || y > view.canvasH + MARGIN) return;
  uprightAt(ctx, x, y, () => draw(x, y));
}
