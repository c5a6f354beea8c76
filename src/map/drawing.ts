/** The bottom map as a whole: drawn, fitted to the page, and emptied. */

import { pageDrawing } from "../app/page-drawing";
import { app } from "../app/state";
import { Live } from "../boat/live";
import { drawBaseMap, moveBaseMap } from "./base-map";
import { compositeFits, dropComposite, renewComposite } from "./composite";
import { drawLegend } from "./legend";
import { compose } from "./overlays";
import { fitGround, layoutMap, view } from "./view";

let frame = 0;

/** A full redraw. While a recording runs there is at most one per frame. */
export const drawMap = pageDrawing("drawMap", () => {
  if (Live.on) {
    frame ||= requestAnimationFrame(draw);
    return;
  }
  cancelAnimationFrame(frame);
  draw();
});

function draw(): void {
  frame = 0;
  const { grid } = app;
  if (!grid) return;
  layoutMap();
  if (view.viewGrid !== grid) {
    // The hidden map has no layout for this grid yet, but the legend may be visible elsewhere on the page.
    drawLegend();
    return;
  }
  renewComposite(grid);
  if (view.gestureActive) {
    moveMap();
    return;
  }
  compose();
  drawBaseMap();
}

let composedWidth = 0;

/**
 * When a hand begins to turn the map, both canvases have to grow. Only one of them does so in each frame, to keep frames
 * short.
 */
function moveMap(): void {
  const { width } = view.mapCanvas;
  const groundFits = view.bgCanvas.width === width;
  if (!groundFits && composedWidth === width) {
    drawBaseMap();
    return;
  }
  compose();
  composedWidth = width;
  if (groundFits) moveBaseMap();
}

/** Fits the map to the page's new layout. It is composed again only if its size or content has changed. */
export function refitMap(): void {
  if (!app.grid) return;
  layoutMap();
  if (!compositeFits()) {
    drawMap();
    return;
  }
  fitGround();
  compose();
}

/** Call it when the browser has lost the pixels of the composed picture. */
export function redrawLostMap(): void {
  dropComposite();
  drawMap();
}

/** Empties the map of a page without a grid, and drops the composed picture, or it would move along with the next grid. */
export function clearMap(): void {
  dropComposite();
  view.viewGrid = null;
  const { width, height } = view.mapCanvas;
  view.mapCtx.save();
  view.mapCtx.resetTransform();
  view.mapCtx.clearRect(0, 0, width, height);
  view.mapCtx.restore();
  drawBaseMap();
  drawLegend();
}
