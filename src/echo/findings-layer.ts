/** What lies in the water and on the bottom of a sonar picture: fish, snags, and the angler's own pins. */

import { app } from "../app/state";
import { U } from "../base/units";
import { texts } from "../texts";
import type { FishTrack } from "./fish";
import { drawFishGlyph, drawSnagMark, snagHeight } from "./glyphs";
import type { PaneView } from "./pane-view";
import { rideOfPin } from "./pin-ride";
import type { SnagGroup } from "./snags";

/** How far a fish with its label reaches to the side, in pixels. */
export const FISH_REACH = 80;
/** Size of the label alone, with some space around it. */
const LABEL_WIDTH = 48;
const LABEL_HEIGHT = 15;

/** Where many fish stand together, a label that would cover another one is left out. */
export function drawFish(
  ctx: CanvasRenderingContext2D,
  view: PaneView,
  fish: readonly FishTrack[],
  withLabels = true,
): void {
  const labels: [x0: number, y0: number][] = [];
  for (const { t, d, sz } of fish) {
    const x = view.xAt(t);
    if (x < 0 || x > view.pw) continue;
    const y = view.yAt(d, view.columnAt(x));
    if (y < 0 || y > view.ph) continue;
    const left = x > view.pw - FISH_REACH;
    const from = left ? x - LABEL_WIDTH : x;
    const labelled =
      withLabels &&
      labels.every(([x0, y0]) => Math.abs(x0 - from) >= LABEL_WIDTH || Math.abs(y0 - y) >= LABEL_HEIGHT);
    if (labelled) labels.push([from, y]);
    if (x < view.left - FISH_REACH || x > view.right + FISH_REACH) continue;
    drawFishGlyph(ctx, x, y, sz, labelled ? U.d(d, 1) : "", left);
  }
}

/** Height of a fish that has left the window at its left edge. */
export function heightBeside(view: PaneView, { t, d }: FishTrack): number {
  const { colB, from, range, X } = view.state;
  if (range !== "lock" || !X) return view.yAt(d, 0);
  const column = Math.max(0, from + Math.floor((view.xAt(t) / view.pw) * colB.length));
  return view.yAt(d - X.colB[column] + colB[0], 0);
}

/** The mark stands on the snag's top. */
const ABOVE_TOP = 9;
/** Nearer to the right edge than this, the label stands on the left. */
const LABEL_SPACE = 90;

export function drawSnags(ctx: CanvasRenderingContext2D, view: PaneView, snags: readonly SnagGroup[]): void {
  for (const { t, top, h } of snags) {
    const x = view.xAt(t);
    if (x < 0 || x > view.pw) continue;
    const y = view.yAt(top, view.columnAt(x));
    if (y < -10 || y > view.ph) continue;
    const label = `${texts.echo.pane.snag} ${snagHeight(h)}`;
    drawSnagMark(ctx, x, y - ABOVE_TOP, label, x > view.pw - LABEL_SPACE);
  }
}

const AMBER = "#f59e0b";
const PIN_DASH = [5, 4];

/** Draws only the pins of this trip; each keeps its number in the list. */
export function drawPins(ctx: CanvasRenderingContext2D, view: PaneView): void {
  app.currentPins.forEach((pin, i) => {
    const ride = rideOfPin(pin);
    if (ride?.ti !== app.sel) return;
    const x = view.xAt(ride.t);
    if (x >= 0 && x <= view.pw) drawPinTick(ctx, view, x, i + 1);
  });
}

function drawPinTick(ctx: CanvasRenderingContext2D, { ph }: PaneView, x: number, number: number): void {
  ctx.save();
  ctx.beginPath();
  ctx.moveTo(x, 0);
  ctx.lineTo(x, ph);
  ctx.setLineDash(PIN_DASH);
  ctx.strokeStyle = AMBER;
  ctx.lineWidth = 1.5;
  ctx.stroke();
  ctx.beginPath();
  ctx.arc(x, ph - 14, 9, 0, 2 * Math.PI);
  ctx.fillStyle = AMBER;
  ctx.fill();
  ctx.fillStyle = "#0f0f0f";
  ctx.font = '800 10px "Inter Variable", sans-serif';
  ctx.textAlign = "center";
  ctx.textBaseline = "alphabetic";
  ctx.fillText(String(number), x, ph - 10.5);
  ctx.restore();
}
