/**
 * What the rooms contribute to the bottom map, each with its place in the order. A layer draws in CSS pixels, reads its
 * own switch, and leaves the context as it found it.
 */

import type { DepthGrid } from "../scan/grid";

export interface MapLayer {
  place: number;
  draw(ctx: CanvasRenderingContext2D, grid: DepthGrid): void;
}

/** Drawn into the composed picture, over the mode's colours: contours 10, bottom shapes 20, track 30. */
export const compositeLayers: MapLayer[] = [];
/** Drawn anew for every frame, over the composed picture. */
export const overlays: MapLayer[] = [];

export const addCompositeLayer = (layer: MapLayer) => insert(compositeLayers, layer);
export const addOverlay = (layer: MapLayer) => insert(overlays, layer);

function insert(layers: MapLayer[], layer: MapLayer): void {
  const next = layers.findIndex(({ place }) => place > layer.place);
  layers.splice(next < 0 ? layers.length : next, 0, layer);
}

/** The colours of the current mode for the current view, `factor` times as fine as the canvas's pixels. */
export type Raster = (grid: DepthGrid, factor: number) => HTMLCanvasElement;

let raster: Raster | null = null;

export function setRaster(draw: Raster): void {
  raster = draw;
}

export const drawRaster = (grid: DepthGrid, factor: number): HTMLCanvasElement | null =>
  raster?.(grid, factor) ?? null;
