/**
 * The whole map in coarse colours. While the map is moved, by the replay or a hand, it fills what the composed picture
 * doesn't reach; a sharp picture follows when the map rests.
 */

import { picturesLost } from "../app/page-drawing";
import { app } from "../app/state";
import type { DepthGrid } from "../scan/grid";
import { compositeKey, isCurrent, mapComposite, movementFrom } from "./composite";
import { drawnInSteps, isDrawing } from "./drawing-steps";
import { addOverlay } from "./layers";
import { computeModeLayer, type ModeLayer } from "./mode-layer";
import { option, optionNumber } from "./option-values";
import { paintLayer } from "./raster";
import { view } from "./view";

/** Longest side in pixels, so that painting takes only a part of a frame. A cell has at most one pixel. */
const LONGEST = 400;

export function setUpCoarseMap(): void {
  picturesLost.also(() => {
    painted = null;
  });
  addOverlay({ order: 0, draw: drawBeside });
  drawnInSteps.also(() => setTimeout(paintAhead));
}

/** Paints the coarse picture in advance: the first frame of a gesture has no time for that. */
function paintAhead(): void {
  const { grid, boatMode } = app;
  if (grid && !boatMode && !isDrawing() && isCurrent(compositeKey)) pictureOf(computeModeLayer(grid));
}

function drawBeside(ctx: CanvasRenderingContext2D, grid: DepthGrid): void {
  if (!mapComposite || !compositeKey || isCurrent(compositeKey)) return;
  const [factor, left, top] = movementFrom(compositeKey);
  const { canvasW, canvasH, OX, OY, gridW, gridH, ratio } = view;
  const width = (mapComposite.width / ratio) * factor;
  const height = (mapComposite.height / ratio) * factor;
  if (left <= 0 && top <= 0 && left + width >= canvasW && top + height >= canvasH) return;

  ctx.save();
  ctx.beginPath();
  ctx.rect(0, 0, canvasW, canvasH);
  ctx.rect(left, top, width, height);
  ctx.clip("evenodd");
  ctx.globalAlpha = option("optBase") === "none" ? 1 : optionNumber("optAlpha");
  ctx.drawImage(pictureOf(computeModeLayer(grid)), OX, OY, gridW, gridH);
  ctx.restore();
}

let picture: HTMLCanvasElement | null = null;
let painted: ModeLayer | null = null;

function pictureOf(layer: ModeLayer): HTMLCanvasElement {
  picture ??= document.createElement("canvas");
  if (layer === painted) return picture;
  painted = layer;
  const cell = Math.min(1, LONGEST / Math.max(layer.nx, layer.ny));
  picture.width = Math.max(1, Math.round(layer.nx * cell));
  picture.height = Math.max(1, Math.round(layer.ny * cell));
  const { width, height } = picture;
  const part = paintLayer(layer, { west: 0, north: 0, cell, width, height });
  if (part) {
    const pixels = new ImageData(new Uint8ClampedArray(part.pixels.buffer), part.width);
    picture.getContext("2d")!.putImageData(pixels, part.left, part.top);
  }
  return picture;
}
