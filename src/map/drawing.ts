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

/** A full redraw. While measuring there is one a frame at most, however often it is asked for. */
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
    // The map is hidden and this grid has no place on it yet. The legend may stand elsewhere.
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

/** When a hand begins to turn the map, both canvases have to grow: it waits for one of them a frame. */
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

/** The map as the page has moved it: it is composed anew only where it has another size, or shows something else. */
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

/** Nothing is left of the picture that it is composed of. */
export function redrawLostMap(): void {
  dropComposite();
  drawMap();
}

/** There is no grid: nothing may be left to look at, or to move along with the next one. */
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
