/**
 * The slow layers of the bottom map (colours, contours, shapes, track) are composed into one cached picture; the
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
  /** A weak reference, or the cached picture of a hidden overlay would keep a whole map and its sonar in memory. */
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

/** The picture that is being composed. */
interface Composition extends SteppedWork {
  key: CompositeKey;
  /** Something has changed since it was begun. */
  isOutdated: boolean;
}

let composing: Composition | null = null;
/** The canvas of the previous picture, for reuse: one of this size is slow to allocate. */
let spare: HTMLCanvasElement | null = null;

/** A picture of the map from the last time the page was open. */
interface EarlierPicture {
  /** As large as the map's canvas, and with the base map. */
  image: HTMLImageElement;
  /** Whether it shows the present grid in the present view. */
  fits(): boolean;
  /** Called when the picture is taken: from now on it lies under the overlays, and moves with the map. */
  taken(): void;
}

let earlier: EarlierPicture | null = null;

/** Offers a picture that stands in until the first map is composed, so that the map can be used before that. */
export function offerPicture(picture: EarlierPicture | null): void {
  earlier = picture;
}

/** False without a fitting picture. With one the overlays are drawn first, and the new picture is composed after them. */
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
 * Stretches and moves a picture to the current view. Copying by whole device pixels is sharp and fast, so an invisible
 * stretch is left out. Use the result at once: the next call overwrites it.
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
 * Draws a picture of the map, or the given part of it in device pixels, where its ground lies in the current view. The
 * context is left in CSS pixels.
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

/** A gesture only moves the picture; any other change of the view composes it again. */
export function renewComposite(grid: DepthGrid): void {
  if (view.gestureActive && movesAlong()) stopComposing();
  else if (!takeEarlier(grid)) composeAnew(grid);
}

/** True also when the canvas has grown for a turn: the coarse map fills its corners until the gesture ends. */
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
    // Finish the current picture first, or the effect of a moving slider would show only when it pauses.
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
  // In the next task: the caller has used up some time already, and paints the overlays now.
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

/** Continues the picture that is being composed. False while there is no picture of this grid. */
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
