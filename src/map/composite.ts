/**
 * The full redraw of the bottom map. What is dear to draw (colours, contours, shapes, track) is composed into a picture
 * of its own; the overlays are drawn over it. While a hand moves the map, that picture is only moved and stretched.
 */

import { app, type MapMode } from "../app/state";
import type { DepthGrid } from "../scan/grid";
import { baseMapStands, drawBaseMap } from "./base-map";
import { compositeLayers, drawRaster } from "./layers";
import { clearMap, compose, drawLegend, drawMap } from "./operations";
import { option, optionNumber } from "./options";
import { layoutMap, view } from "./view";

/** What the picture was composed for. */
interface CompositeKey {
  S: DepthGrid;
  mode: MapMode;
  scale: number;
  OX: number;
  OY: number;
  mapRotation: number;
  ratio: number;
}

/** The composed picture, in device pixels; null before the first one. */
export let mapComposite: HTMLCanvasElement | null = null;
export let compositeKey: CompositeKey | null = null;
/** Factor and offset (in CSS pixels) that carry the picture to the current view; null when it fits as it is. */
export let gestureTransform: readonly [number, number, number] | null = null;

/** Kept when the picture is dropped: a canvas of this size is dear to make. */
let picture: HTMLCanvasElement | null = null;
const movement: [number, number, number] = [1, 0, 0];

/**
 * Draws a picture of the composed view, or of the part that begins at this device pixel, where that view lies now. The
 * context is left in CSS pixels.
 */
export function drawComposed(
  ctx: CanvasRenderingContext2D,
  composed: HTMLCanvasElement,
  left = 0,
  top = 0,
): void {
  const { ratio } = view;
  ctx.resetTransform();
  if (gestureTransform) {
    const [factor, dx, dy] = gestureTransform;
    ctx.setTransform(factor, 0, 0, factor, dx * ratio, dy * ratio);
    // Smooth stretching takes twice as long, and a sharp picture follows at once.
    ctx.imageSmoothingEnabled = false;
  }
  ctx.drawImage(composed, left, top);
  ctx.imageSmoothingEnabled = true;
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
}

export function setUpComposite(): void {
  drawMap.perform(redraw);
  clearMap.perform(clear);
}

function redraw(): void {
  if (!app.grid) return;
  layoutMap();
  if (view.viewGrid !== app.grid) {
    // The map is hidden and this grid has no place on it yet. The legend may stand elsewhere.
    drawLegend();
    return;
  }
  if (view.gestureActive && movesAlong()) {
    moveComposite();
  } else {
    composeAnew(app.grid);
    drawLegend();
  }
  compose();
  if (!view.gestureActive || !baseMapStands()) drawBaseMap();
}

/** Also onto the larger canvas of a map that begins to turn: the coarse map fills its corners until the hand rests. */
const movesAlong = () =>
  compositeKey?.S === app.grid && compositeKey?.mode === app.mapMode && compositeKey?.ratio === view.ratio;

/**
 * The picture's point under the middle of the canvas goes there. Copying by whole device pixels is sharp and fast, so a
 * stretching that nobody would see is left out.
 */
function moveComposite(): void {
  const key = compositeKey!;
  const { canvasW, canvasH, ratio } = view;
  const stretch = view.scale / key.scale;
  const unstretched = Math.abs(stretch - 1) * Math.max(canvasW, canvasH) < 0.5;
  const factor = unstretched ? 1 : stretch;
  const dx = canvasW / 2 - (key.OX + view.VX * key.scale) * factor;
  const dy = canvasH / 2 - (key.OY + view.VY * key.scale) * factor;
  movement[0] = factor;
  movement[1] = unstretched ? Math.round(dx * ratio) / ratio : dx;
  movement[2] = unstretched ? Math.round(dy * ratio) / ratio : dy;
  gestureTransform = movement;
}

function composeAnew(grid: DepthGrid): void {
  gestureTransform = null;
  const { scale, OX, OY, mapRotation, ratio } = view;
  compositeKey = { S: grid, mode: app.mapMode, scale, OX, OY, mapRotation, ratio };
  const colours = drawRaster(grid, 1);
  const ctx = emptyPicture();
  const screen = view.mapCtx;
  // Whoever draws through the view's context now draws into the picture.
  view.mapCtx = ctx;
  try {
    if (colours) {
      ctx.globalAlpha = option("optBase") === "none" ? 1 : optionNumber("optAlpha");
      ctx.drawImage(colours, 0, 0, view.canvasW, view.canvasH);
      ctx.globalAlpha = 1;
    }
    for (const layer of compositeLayers) layer.draw(ctx, grid);
  } finally {
    view.mapCtx = screen;
  }
}

function emptyPicture(): CanvasRenderingContext2D {
  picture ??= document.createElement("canvas");
  mapComposite = picture;
  const { width, height } = view.mapCanvas;
  const ctx = picture.getContext("2d")!;
  // Setting a canvas's size, even to the same value, also resets its context.
  picture.width = width;
  picture.height = height;
  ctx.scale(view.ratio, view.ratio);
  ctx.imageSmoothingQuality = "high";
  return ctx;
}

/** There is no grid: nothing may be left to look at, or to move along with the next one. */
function clear(): void {
  mapComposite = null;
  compositeKey = null;
  gestureTransform = null;
  const { width, height } = view.mapCanvas;
  view.mapCtx.save();
  view.mapCtx.resetTransform();
  view.mapCtx.clearRect(0, 0, width, height);
  view.mapCtx.restore();
  drawBaseMap();
  drawLegend();
}
