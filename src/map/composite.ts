/**
 * What is dear to draw on the bottom map (colours, contours, shapes, track) is composed into a picture of its own; the
 * overlays are drawn over it. While a hand moves the map, or a new picture is being composed, the last one is only moved
 * and stretched.
 */

import { app, type MapMode } from "../app/state";
import type { DepthGrid } from "../scan/grid";
import {
  type DrawingSteps,
  drawOn,
  drawSoon,
  isDrawing,
  type SteppedWork,
  untilDrawn,
} from "./drawing-steps";
import { compositeLayers } from "./layers";
import { drawLegend } from "./legend";
import { prepareModeLayer } from "./mode-layer";
import { option, optionNumber } from "./option-values";
import { rasteriseOnto } from "./raster";
import { view } from "./view";

/** The view that a picture of the map was drawn for. */
export interface DrawnView {
  /** Held loosely: an overlay that isn't drawn any more would keep a whole map and its sonar. */
  grid: WeakRef<DepthGrid>;
  scale: number;
  OX: number;
  OY: number;
  mapRotation: number;
  ratio: number;
}

/** What the picture was composed for. */
interface CompositeKey extends DrawnView {
  mode: MapMode;
}

/** The composed picture, in device pixels; null before the first one. */
export let mapComposite: HTMLCanvasElement | null = null;
export let compositeKey: CompositeKey | null = null;

/** The next picture, on its way. */
interface Composition extends SteppedWork {
  key: CompositeKey;
  /** Something has changed since it was begun. */
  isOutdated: boolean;
}

let composing: Composition | null = null;
/** The picture before: a canvas of this size is dear to make. */
let spare: HTMLCanvasElement | null = null;

/** The map as the last page left it. */
interface EarlierPicture {
  /** As large as the map's canvas, with the ground. */
  image: HTMLImageElement;
  /** Whether it shows the present grid in the present view. */
  fits(): boolean;
  /** It lies under the overlays now, and moves with the map. */
  taken(): void;
}

let earlier: EarlierPicture | null = null;

/** The first map can be used before it has been composed: until then it has this picture. */
export function offerPicture(picture: EarlierPicture | null): void {
  earlier = picture;
}

/** False when there is none of this grid. The overlays come first then: the picture below them is right already. */
function takeEarlier(grid: DepthGrid): boolean {
  const picture = earlier;
  earlier = null;
  if (grid.empty || compositeKey || !picture?.fits()) return false;
  const { width, height } = view.mapCanvas;
  mapComposite = document.createElement("canvas");
  mapComposite.width = width;
  mapComposite.height = height;
  mapComposite.getContext("2d")!.drawImage(picture.image, 0, 0, width, height);
  compositeKey = keyOf(grid);
  picture.taken();
  void composeBehind(grid, compositeKey);
  return true;
}

async function composeBehind(grid: DepthGrid, key: CompositeKey): Promise<void> {
  do await untilDrawn();
  while (isDrawing());
  if (compositeKey === key && isCurrent(key)) composeAnew(grid, key);
}

/** Factor and offset (in CSS pixels) that carry a picture to the current view. */
const movement: [factor: number, dx: number, dy: number] = [1, 0, 0];

export const isOf = (drawn: DrawnView | null, grid: DepthGrid | null) =>
  grid !== null && drawn?.grid.deref() === grid;

/** Whether the map still has this view. */
export const isCurrent = (drawn: DrawnView | null) =>
  drawn !== null &&
  isOf(drawn, app.grid) &&
  drawn.scale === view.scale &&
  drawn.OX === view.OX &&
  drawn.OY === view.OY &&
  drawn.mapRotation === view.mapRotation &&
  drawn.ratio === view.ratio;

/**
 * The picture's point under the middle of the canvas goes there. Copying by whole device pixels is sharp and fast, so a
 * stretching that nobody would see is left out. The result is used at once: the next call gives it other values.
 */
export function movementFrom({
  scale,
  OX,
  OY,
}: DrawnView): readonly [factor: number, dx: number, dy: number] {
  const { canvasW, canvasH, ratio } = view;
  const stretch = view.scale / scale;
  const unstretched = Math.abs(stretch - 1) * Math.max(canvasW, canvasH) < 0.5;
  const factor = unstretched ? 1 : stretch;
  const dx = canvasW / 2 - (OX + view.VX * scale) * factor;
  const dy = canvasH / 2 - (OY + view.VY * scale) * factor;
  movement[0] = factor;
  movement[1] = unstretched ? Math.round(dx * ratio) / ratio : dx;
  movement[2] = unstretched ? Math.round(dy * ratio) / ratio : dy;
  return movement;
}

/**
 * Draws a picture of the map, or the part of it that lies there, in device pixels, where its ground lies now. The context is
 * left in CSS pixels.
 */
export function drawMoved(
  ctx: CanvasRenderingContext2D,
  picture: HTMLCanvasElement,
  drawnFor: DrawnView,
  left = 0,
  top = 0,
  width = picture.width,
  height = picture.height,
): void {
  const { ratio } = view;
  ctx.resetTransform();
  if (!isCurrent(drawnFor)) {
    const [factor, dx, dy] = movementFrom(drawnFor);
    ctx.setTransform(factor, 0, 0, factor, dx * ratio, dy * ratio);
    // Smooth stretching takes twice as long, and a sharp picture follows at once.
    ctx.imageSmoothingEnabled = false;
  }
  ctx.drawImage(picture, left, top, width, height, left, top, width, height);
  ctx.imageSmoothingEnabled = true;
  ctx.setTransform(ratio, 0, 0, ratio, 0, 0);
}

/** The picture follows the view: a hand only moves it, anything else has it composed anew. */
export function renewComposite(grid: DepthGrid): void {
  if (view.gestureActive && movesAlong()) stopComposing();
  else if (!takeEarlier(grid)) composeAnew(grid);
}

/** Also onto the larger canvas of a map that begins to turn: the coarse map fills its corners until the hand rests. */
const movesAlong = () =>
  isOf(compositeKey, app.grid) && compositeKey?.mode === app.mapMode && compositeKey?.ratio === view.ratio;

/** Whether the picture, or the one that is being composed, is of this view and size. */
export function compositeFits(): boolean {
  const { width, height } = view.mapCanvas;
  const [key, picture] = composing ? [composing.key, composing.canvas] : [compositeKey, mapComposite];
  return isCurrent(key) && picture?.width === width && picture.height === height;
}

function stopComposing(): void {
  if (composing) spare = composing.canvas;
  composing = null;
}

function keyOf(grid: DepthGrid): CompositeKey {
  const { scale, OX, OY, mapRotation, ratio } = view;
  return { grid: new WeakRef(grid), mode: app.mapMode, scale, OX, OY, mapRotation, ratio };
}

function composeAnew(grid: DepthGrid, key = keyOf(grid)): void {
  if (composing && isOf(composing.key, grid) && composing.key.mode === app.mapMode) {
    // Whoever moves a slider sees what it does, and not only when he pauses.
    composing.isOutdated = true;
    return;
  }
  stopComposing();
  const canvas = spare ?? document.createElement("canvas");
  spare = null;
  const { width, height } = view.mapCanvas;
  const ctx = canvas.getContext("2d")!;
  // Setting a canvas's size, even to the same value, also resets its context.
  canvas.width = width;
  canvas.height = height;
  const next: Composition = {
    key,
    canvas,
    steps: inView({ ...view }, drawLayers(ctx, grid)),
    isWanted: () => composing === next,
    isOutdated: false,
  };
  composing = next;
  // Whoever asks for it has done something already, and paints the overlays now.
  drawSoon(next);
}

/** Draws for a view as it was at the beginning: a hand may move the map meanwhile. */
function* inView(seen: typeof view, steps: DrawingSteps): Generator<void> {
  for (let isDone: boolean | undefined; !isDone; ) {
    const now = { ...view };
    Object.assign(view, seen);
    try {
      isDone = steps.next().done;
    } finally {
      Object.assign(view, now);
    }
    if (!isDone) yield;
  }
}

function* drawLayers(ctx: CanvasRenderingContext2D, grid: DepthGrid): Generator<void> {
  yield* prepareModeLayer(grid);
  yield* rasteriseOnto(ctx.canvas, grid, option("optBase") === "none" ? 1 : optionNumber("optAlpha"));
  ctx.scale(view.ratio, view.ratio);
  ctx.imageSmoothingQuality = "high";
  for (const layer of compositeLayers) {
    yield;
    yield* layer.draw(ctx, grid) ?? [];
  }
}

/** Brings the picture that is being composed a step further. False while there is none of this grid to show. */
export function composeOn(grid: DepthGrid): boolean {
  while (composing && isOf(composing.key, grid) && drawOn(composing)) {
    const { canvas, key, isOutdated } = composing;
    composing = null;
    spare = mapComposite;
    mapComposite = canvas;
    compositeKey = key;
    drawLegend();
    if (isOutdated && !view.gestureActive) composeAnew(grid);
  }
  return isOf(compositeKey, grid);
}

export function dropComposite(): void {
  mapComposite = null;
  compositeKey = null;
  stopComposing();
}
